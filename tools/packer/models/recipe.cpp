#include "packer/models/recipe.h"

#include "engine/record/math_json.h"
#include "packer/cells.h"

namespace {

template <typename T>
void Read(const rapidjson::Value& json, T& value) {
    const std::string text = ToText(json);
    try {
        ReadJson(text, value, text);
    } catch (const JsonError& error) {
        throw CellError(error.what());
    }
}

void Read(const rapidjson::Value& json, Words& words) {
    if (json.IsString())
        words.assign(1, json.GetString());
    else
        Read<std::vector<std::string>>(json, words);
}

void Read(const rapidjson::Value& json, Turn& turn) {
    if (json.IsNumber())
        turn.y = json.GetFloat();
    else
        Read<Vector3>(json, turn);
}

void Read(const rapidjson::Value& json, Stretch& scale) {
    if (json.IsNumber())
        scale.x = scale.y = scale.z = json.GetFloat();
    else
        Read<Vector3>(json, scale);
}

void Read(const rapidjson::Value& json, ClipRecipe& clip) {
    if (!json.IsObject()) throw CellError("write it as { \"seconds\": 1, \"part.turnY\": [0, 90], ... }");
    for (const auto& [name, value] : json.GetObject()) {
        const std::string_view field = name.GetString();
        if (field == "seconds")
            Read(value, clip.seconds);
        else if (field == "loop")
            Read(value, clip.loop);
        else
            Read(value, clip.tracks[name.GetString()]);
    }
}

template <typename T>
void Read(const rapidjson::Value& json, std::map<std::string, T>& values) {
    if (!json.IsObject()) throw CellError("write it as { name: value, ... }");
    for (const auto& [name, value] : json.GetObject()) {
        try {
            Read(value, values[name.GetString()]);
        } catch (const CellError& error) {
            throw CellError(fmt::format("{}: {}", name.GetString(), error.what()));
        }
    }
}

void Read(const rapidjson::Value& json, std::vector<PartRecipe>& parts);

void Read(const rapidjson::Value& json, PartRecipe& part) {
    if (!json.IsObject()) throw CellError("write it as { ... }");
    for (const auto& member : json.GetObject()) {
        const std::string_view name = member.name.GetString();
        bool known = false;
        ForEachField<PartRecipe>([&](auto field) {
            if (field.name != name) return;
            known = true;
            Read(member.value, field.Of(part));
        });
        if (!known) throw CellError(fmt::format("parts have no {}", name));
    }
}

void Read(const rapidjson::Value& json, std::vector<PartRecipe>& parts) {
    if (!json.IsArray()) throw CellError("write it as [ { ... }, ... ]");
    for (const rapidjson::Value& part : json.GetArray()) {
        try {
            Read(part, parts.emplace_back());
        } catch (const CellError& error) {
            throw CellError(fmt::format("part {}, {}", parts.size(), error.what()));
        }
    }
}

}  // namespace

ModelRecipe ReadModelRecipe(const rapidjson::Value& json) {
    ModelRecipe model;
    if (json.IsArray()) {
        Read(json, model.parts);
        return model;
    }
    if (!json.IsObject()) throw CellError("write it as [ { ... }, ... ]");
    for (const auto& [name, value] : json.GetObject()) {
        const std::string_view member = name.GetString();
        if (member == "parts")
            Read(value, model.parts);
        else if (member == "clips")
            Read(value, model.clips);
        else
            throw CellError(fmt::format("models have no {}", member));
    }
    return model;
}
