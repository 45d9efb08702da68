#pragma once

#include <functional>
#include <memory>
#include <mutex>
#include <string>

#include "engine/record/json.h"

// The JSON of a record at one moment. Copies share the text.
class SavedText {
public:
    SavedText() : SavedText(std::string()) {}
    explicit SavedText(std::string text) : _shared(std::make_shared<Shared>()) { _shared->text = std::move(text); }

    // Copies the record, but writes its JSON only when it is first needed. If the record depends on data outside it,
    // writes the JSON at once.
    template <typename Record>
    static SavedText Of(const Record& record);

    const std::string& Get() const {
        std::call_once(_shared->isWritten, [this] {
            if (_shared->write) _shared->text = _shared->write();
            _shared->write = nullptr;
        });
        return _shared->text;
    }
    bool operator==(const SavedText& other) const { return _shared == other._shared || Get() == other.Get(); }

private:
    struct Shared {
        std::once_flag isWritten;
        std::function<std::string()> write;
        std::string text;
    };
    std::shared_ptr<Shared> _shared;
};

template <>
struct JsonForm<SavedText> {
    static void Write(JsonWriter& json, const SavedText& text) { json.Text(text.Get()); }
    static void Read(JsonReader& json, SavedText& text) { text = SavedText(std::string(json.Text())); }
};

// Whether a copy of the record is independent of the original.
template <typename T>
struct IsItsOwnCopy : std::true_type {};
template <typename T>
struct IsItsOwnCopy<std::shared_ptr<T>> : std::false_type {};
template <template <typename...> typename Container, typename... Parts>
struct IsItsOwnCopy<Container<Parts...>> : std::conjunction<IsItsOwnCopy<Parts>...> {};
template <typename Record, typename T, T Record::*Member, FieldMark Mark>
struct IsItsOwnCopy<Field<Member, Mark>> : std::bool_constant<Mark == FieldMark::Unsaved || IsItsOwnCopy<T>::value> {};
template <Recorded T>
struct IsItsOwnCopy<T> : IsItsOwnCopy<std::remove_const_t<decltype(FieldsOf<T>)>> {};
// False for records with OnBeforeSerialize, because it may read data outside the record.
template <Recorded T>
requires requires(const T& record) { record.OnBeforeSerialize(); }
struct IsItsOwnCopy<T> : std::false_type {};

template <typename Record>
SavedText SavedText::Of(const Record& record) {
    if constexpr (!IsItsOwnCopy<Record>::value) return SavedText(WriteJson(record));
    SavedText text;
    text._shared->write = [record] { return WriteJson(record); };
    return text;
}
