#pragma once

#include <array>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "engine/record/json.h"
#include "engine/record/json_forms.h"

// Returns the index of `name` in `names`. Searches from index `expected` first.
std::optional<size_t> FindMember(std::span<const std::string_view> names, std::string_view name, size_t expected,
                                 const JsonDialect& dialect);

template <typename T>
struct JsonForm {
    static_assert(Recorded<T>, "needs a RECORD or a JsonForm");

    static void Write(JsonWriter& json, const T& record) {
        if constexpr (requires(T & t) { t.OnBeforeSerialize(); }) record.OnBeforeSerialize();
        json.BeginObject();
        ForEachField<T>([&](auto field) {
            if constexpr (field.Mark == FieldMark::ByReference) {
                json.Name(field.name);
                WriteReference(json, field.Of(record));
            } else if constexpr (field.Mark != FieldMark::Unsaved) {
                const auto& value = field.Of(record);
                if constexpr (
                    requires { value.has_value(); } || requires { value.use_count(); }) {
                    if (!value && json.Dialect().leavesOutAbsent) return;
                }
                field.Mark == FieldMark::Named ? json.Name(field.name) : json.FieldName(field.name);
                WriteValue(json, value);
            }
        });
        if constexpr (requires { record.AdditionalProperties; }) {
            for (const auto& [name, value] : record.AdditionalProperties) {
                json.Name(name);
                WriteValue(json, value);
            }
        }
        json.EndObject();
    }

    static void Read(JsonReader& json, T& record) {
        size_t expected = 0;  // The index of the field to try first for the next member.
        std::string_view name;
        [[maybe_unused]] std::array<bool, HasRequired ? Readers.size() : 0> found{};
        for (json.BeginObject(); json.NextMember(name);) {
            if (const auto member = FindMember(FieldsOf<T>.names, name, expected, json.Dialect())) {
                Readers[*member](json, record);
                if constexpr (HasRequired) found[*member] = true;
                expected = *member + 1;
            } else if constexpr (requires { record.AdditionalProperties; }) {
                ReadValue(json, record.AdditionalProperties[name]);
            } else {
                json.Skip();
            }
        }
        if constexpr (HasRequired) {
            size_t member = 0;
            ForEachField<T>([&](auto field) {
                if (!found[member++] && field.Mark == FieldMark::Required) json.RefuseAbsent(field.name);
            });
        }
        if constexpr (requires { record.OnAfterDeserialize(); }) record.OnAfterDeserialize();
    }

private:
    template <typename Field>
    static void ReadMember(JsonReader& json, T& record) {
        if constexpr (Field::Mark == FieldMark::Unsaved) {
            json.Skip();
        } else if constexpr (Field::Mark == FieldMark::ByReference) {
            ReadReference(json, Field::Of(record));
        } else {
            constexpr bool IsNullRefused = Field::Mark == FieldMark::NotNull || Field::Mark == FieldMark::Required;
            if (IsNullRefused && json.TakeNull()) return json.RefuseNull();
            ReadValue(json, Field::Of(record));
        }
    }

    template <typename... Fields>
    static constexpr auto ReadersOf(const FieldList<Fields...>&) {
        return std::array<void (*)(JsonReader&, T&), sizeof...(Fields)>{ReadMember<Fields>...};
    }
    static constexpr auto Readers = ReadersOf(FieldsOf<T>);

    template <typename... Fields>
    static constexpr bool HasRequiredIn(const FieldList<Fields...>&) {
        return ((Fields::Mark == FieldMark::Required) || ...);
    }
    static constexpr bool HasRequired = HasRequiredIn(FieldsOf<T>);
};
