#pragma once

#include <algorithm>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/type_name.h"
#include "engine/record/enumerator_json.h"
#include "engine/record/math_json.h"
#include "engine/template/fields.h"
#include "engine/template/handlers.h"
#include "engine/template/pattern.h"

// Reads the fields of a template's component. In addition to the JSON of records, it reads
//
//     links:   "title": "top/title"         a Ref to an object below the component's own, or to a component on it;
//              "view": "/"                  with a slash in front, the path begins at the top of the template
//     events:  "clicked": {"/": "Confirm"}  the handlers to call, by the path to their component's object;
//              "clicked": "Confirm"         or the nearest handler of that name, on the own object or above
//     kinds:   "corner": "top_left"         an enumerator by its name, here TopLeft, or by its number
//
// A path may leave out its first objects. Null leaves a Ref empty. If the template leaves out a component's Ref, the
// reader links that Ref to an object with the field's name. A class with `void ReadShort(JsonReader&)` may also have a
// value without braces: "Image": "panel".
class FieldReader {
public:
    FieldReader(JsonReader& json, Pattern& pattern, Component& component, const Handlers& handlers)
        : _json(json), _pattern(pattern), _component(component), _handlers(handlers) {}

    template <typename T>
    void ReadComponent(T& component);

private:
    // Fails if the JSON has a member that is not a field of T.
    template <typename T>
    void ReadMembers(T& record);
    template <typename Field, typename T>
    void ReadField(T& record);
    template <typename T>
    void Read(T& value);
    template <typename T>
    void Read(std::vector<T>& list);
    template <typename T>
    void Read(std::optional<T>& value);
    template <typename T>
    void Read(Ref<T>& link);
    template <typename T>
    void LinkToChild(Ref<T>& link, std::string_view field);
    template <typename T>
    static Ref<T> LinkTo(Object& object);
    template <typename Field, typename T, typename... Arguments>
    void ReadHandlers(const Event<Arguments...>& event);
    template <typename Field, typename T, typename... Arguments>
    bool Connect(Object& object, const std::string& name);

    static bool AtObject(JsonReader json) { return json.Skip().starts_with('{'); }
    static bool Names(std::string_view member, std::string_view field);
    static std::string_view WithoutUnderscore(std::string_view field);
    Object& FindObject(std::string_view path) const;
    void MissLink(const std::string& what) const;

    JsonReader& _json;
    Pattern& _pattern;
    Component& _component;
    const Handlers& _handlers;
    std::vector<const void*> _emptied;  // Links that are null on purpose.
};

template <typename T>
void FieldReader::ReadComponent(T& component) {
    bool isShort = false;
    if constexpr (requires { component.ReadShort(_json); }) {
        isShort = !AtObject(_json);
        if (isShort) component.ReadShort(_json);
    }
    if (!isShort) ReadMembers(component);
    if constexpr (Recorded<T>) {
        ForEachField<T>([&](auto field) {
            if constexpr (IsRef<FieldType<decltype(field), T>> && field.Mark != FieldMark::Unsaved) {
                LinkToChild(field.Of(component), field.name);
            }
        });
    }
}

template <typename T>
void FieldReader::ReadMembers(T& record) {
    std::string_view name;
    for (_json.BeginObject(); _json.NextMember(name);) {
        bool known = false;
        if constexpr (Recorded<T>) {
            ForEachField<T>([&](auto field) {
                if constexpr (field.Mark != FieldMark::Unsaved) {
                    if (known || !Names(name, field.name)) return;
                    known = true;
                    ReadField<decltype(field)>(record);
                }
            });
        }
        if (!known) _json.Fail("unknown field " + std::string(name));
    }
}

template <typename Field, typename T>
void FieldReader::ReadField(T& record) {
    if constexpr (IsEvent<FieldType<Field, T>>) {
        ReadHandlers<Field, T>(Field::Of(record));
    } else {
        Read(Field::Of(record));
    }
}

template <typename T>
void FieldReader::Read(T& value) {
    if constexpr (Recorded<T>) {
        ReadMembers(value);
    } else if constexpr (std::is_enum_v<T>) {
        ReadEnumerator(_json, value);
    } else {
        ReadValue(_json, value);
    }
}

template <typename T>
void FieldReader::Read(std::vector<T>& list) {
    list.clear();
    for (_json.BeginArray(); _json.NextElement();) {
        T element{};
        Read(element);
        list.push_back(std::move(element));
    }
}

template <typename T>
void FieldReader::Read(std::optional<T>& value) {
    if (_json.TakeNull()) return value.reset();
    if (!value) value = T{};
    Read(*value);
}

template <typename T>
void FieldReader::Read(Ref<T>& link) {
    link = {};
    if (_json.TakeNull()) return _emptied.push_back(&link);
    link = LinkTo<T>(FindObject(_json.Text()));
    if (!link) MissLink(TypeName(typeid(T)));
}

template <typename T>
void FieldReader::LinkToChild(Ref<T>& link, std::string_view field) {
    if (link || std::ranges::find(_emptied, &link) != _emptied.end()) return;
    if (const Ref<Object> child = _component.GetObject().FindWithin(WithoutUnderscore(field))) link = LinkTo<T>(*child);
}

template <typename T>
Ref<T> FieldReader::LinkTo(Object& object) {
    if constexpr (std::is_same_v<T, Object>) {
        return object;
    } else if constexpr (requires { requires std::is_same_v<decltype(T::Of(object)), T&>; }) {
        return T::Of(object);  // Adds the component if the object has none.
    } else {
        return object.Get<T>();
    }
}

template <typename Field, typename T, typename... Arguments>
void FieldReader::ReadHandlers(const Event<Arguments...>&) {
    const auto connect = [this](Object& object, const std::string& name) {
        return Connect<Field, T, Arguments...>(object, name) || Connect<Field, T>(object, name);
    };
    if (_json.AtText()) {
        const std::string name(_json.Text());
        Ref<Object> object = _component.GetObject();
        while (object && !connect(*object, name)) object = object->Parent();
        if (!object) MissLink("handler " + name);
        return;
    }
    std::string_view path;
    for (_json.BeginObject(); _json.NextMember(path);) {
        Object& object = FindObject(path);
        const std::string name(_json.Text());
        if (!connect(object, name)) MissLink("handler " + name);
    }
}

// Connects the event to the object's handler `name`. Returns false if there is no such handler.
template <typename Field, typename T, typename... Arguments>
bool FieldReader::Connect(Object& object, const std::string& name) {
    for (const Ref<Component>& target : object.GetAll<Component>()) {
        const auto* handler = _handlers.Find<Arguments...>(name, *target);
        if (!handler) continue;
        const auto connect = [handler](Component& source, Component& listener) {
            Field::Of(static_cast<T&>(source)).Listen(listener, [handler, &listener](const auto&... arguments) {
                if constexpr (sizeof...(Arguments) == 0) {
                    (*handler)(listener);
                } else {
                    (*handler)(listener, arguments...);
                }
            });
        };
        _pattern.connections.push_back({_component, target, connect});
        return true;
    }
    return false;
}
