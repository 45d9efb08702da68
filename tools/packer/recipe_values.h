/*
 * Turns JSON into typed values by overload. Optionals, lists, maps and records take themselves
 * apart and call ReadRecipeValue for their contents, until a plain value reaches JsonForm. On the
 * way out of a failure, InRecipePlace adds the place at fields and map entries, so the text leads
 * to the faulty value.
 */
#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/record/math_json.h"
#include "packer/cells.h"
#include "packer/source_file.h"

// These functions read values in recipes and tables. They throw CellError for a wrong value or an unknown field.

void ReadRecipeValue(const rapidjson::Value& json, Vector2& vector);
void ReadRecipeValue(const rapidjson::Value& json, Vector3& vector);
// The overloads are declared before the bodies, because a call inside a template finds the one for
// a type such as std::vector<float> only if it stands above that call.
template <typename T>
void ReadRecipeValue(const rapidjson::Value& json, T& value);
template <typename T>
void ReadRecipeValue(const rapidjson::Value& json, std::optional<T>& value);
template <typename T>
void ReadRecipeValue(const rapidjson::Value& json, std::vector<T>& values);
template <typename T>
void ReadRecipeValue(const rapidjson::Value& json, std::map<std::string, T>& values);

// Calls `read` for each recipe in the file `path`. If `read` throws a CellError, reports it as a problem of the recipe.
void ForEachRecipe(const std::filesystem::path& folder, const std::filesystem::path& path, Problems& problems,
                   const std::function<void(const std::string& name, const rapidjson::Value& json)>& read);

void ExpectWithin(std::string_view field, float value, float least, float most);
void ExpectWithin(std::string_view field, Vector3 vector, float least, float most);

// Runs `work`. Adds the place, such as "part 2, ", to the text of any CellError.
template <typename Work>
void InRecipePlace(const std::string& place, Work&& work) {
    try {
        work();
    } catch (const CellError& error) {
        // The innermost place is added first and the outermost last: a wrong `x` inside `size`
        // reads "size: x: ...".
        throw CellError(place + error.what());
    }
}

template <Recorded T>
void ReadRecipeField(std::string_view name, const rapidjson::Value& json, T& record) {
    bool known = false;
    ForEachField<T>([&](auto field) {
        // This leaves only the lambda, and the visit goes on with the next field. So `known` has
        // to carry the result out.
        if (field.name != name) return;
        known = true;
        InRecipePlace(std::string(name) + ": ", [&] { ReadRecipeValue(json, field.Of(record)); });
    });
    if (!known) throw CellError(fmt::format("{}: there is no such field", name));
}

template <typename T>
void ReadRecipeValue(const rapidjson::Value& json, T& value) {
    if constexpr (Recorded<T>) {
        if (!json.IsObject()) throw CellError("write it as { ... }");
        // Fields that the JSON does not mention keep the value they had.
        for (const auto& member : json.GetObject()) ReadRecipeField(member.name.GetString(), member.value, value);
    } else {
        // JsonReader works on text, so the value is written out again. Its JsonError becomes a
        // CellError, the only kind that InRecipePlace and ForEachRecipe catch.
        const std::string text = ToText(json);
        try {
            JsonReader reader(text, text);
            JsonForm<T>::Read(reader, value);
        } catch (const JsonError& error) {
            throw CellError(error.what());
        }
    }
}

template <typename T>
void ReadRecipeValue(const rapidjson::Value& json, std::optional<T>& value) {
    // A null is not treated as "no value" here; it is read as a T.
    ReadRecipeValue(json, value.emplace());
}

template <typename T>
void ReadRecipeValue(const rapidjson::Value& json, std::vector<T>& values) {
    if (!json.IsArray()) throw CellError("write it as [ ... ]");
    values.clear();
    for (const rapidjson::Value& element : json.GetArray()) ReadRecipeValue(element, values.emplace_back());
}

template <typename T>
void ReadRecipeValue(const rapidjson::Value& json, std::map<std::string, T>& values) {
    if (!json.IsObject()) throw CellError("write it as { name: value, ... }");
    for (const auto& member : json.GetObject()) {
        const std::string name = member.name.GetString();
        // The map is not cleared, unlike a list: entries that the JSON does not name stay.
        InRecipePlace(name + ": ", [&] { ReadRecipeValue(member.value, values[name]); });
    }
}
