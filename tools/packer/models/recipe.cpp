#include "packer/models/recipe.h"

#include "packer/recipe_values.h"

static void ReadRecipeValue(const rapidjson::Value& json, Words& words) {
    if (json.IsString())
        words.assign(1, json.GetString());
    else
        ReadRecipeValue(json, static_cast<std::vector<std::string>&>(words));
}

static void ReadRecipeValue(const rapidjson::Value& json, Turn& turn) {
    if (json.IsNumber())
        turn.y = json.GetFloat();
    else
        ReadRecipeValue(json, static_cast<Vector3&>(turn));
}

static void ReadRecipeValue(const rapidjson::Value& json, Stretch& scale) {
    if (json.IsNumber())
        scale.x = scale.y = scale.z = json.GetFloat();
    else
        ReadRecipeValue(json, static_cast<Vector3&>(scale));
}

static void ReadRecipeValue(const rapidjson::Value& json, ClipRecipe& clip) {
    if (!json.IsObject()) throw CellError("write it as { \"seconds\": 1, \"part.turnY\": [0, 90], ... }");
    for (const auto& [name, value] : json.GetObject()) {
        const std::string_view field = name.GetString();
        if (field == "seconds")
            ReadRecipeValue(value, clip.seconds);
        else if (field == "loop")
            ReadRecipeValue(value, clip.loop);
        else if (field == "events")
            ReadRecipeValue(value, clip.events);
        else
            ReadRecipeValue(value, clip.tracks[name.GetString()]);
    }
    ExpectWithin("seconds", clip.seconds, 0.05f, 120);
    for (const ClipEvent& event : clip.events) ExpectWithin("time", event.time, 0, 1);
}

static void CheckShape(const PartRecipe& part) {
    if (part.box) ExpectWithin("box", *part.box, 0, 2 * ModelReach);
    if (part.roof) ExpectWithin("roof", *part.roof, 0, 2 * ModelReach);
    if (part.ball) ExpectWithin("ball", *part.ball, 0, 2 * ModelReach);
    for (const float top : {part.top.x, part.top.y}) ExpectWithin("top", top, 0, 10);
    ExpectWithin("peak", part.peak, 0, ModelReach);
    ExpectWithin("bevel", part.bevel, 0, ModelReach);
    ExpectWithin("inset", part.inset, 0, ModelReach);
    ExpectWithin("flare", part.flare, -1, 1);
    ExpectWithin("rows", float(part.rows), 1, 32);
    ExpectWithin("thick", part.thick, 0, ModelReach);
    ExpectWithin("depth", part.depth, 0, ModelReach);
    ExpectWithin("sides", float(part.sides), 3, 64);
    ExpectWithin("rough", part.rough, 0, 1);
    ExpectWithin("soft", part.soft, 0, 1);
    ExpectWithin("glow", part.glow, 0, 1);
    ExpectWithin("sway", part.sway, 0, 10);
}

static void CheckPlace(const PartRecipe& part) {
    ExpectWithin("at", part.at, -ModelReach, ModelReach);
    ExpectWithin("turn", part.turn, -360, 360);
    ExpectWithin("scale", part.scale, -100, 100);
    if (part.scale.x * part.scale.y * part.scale.z == 0) throw CellError("scale: 0 leaves nothing");
    ExpectWithin("copies", float(part.copies), 1, 64);
    ExpectWithin("step", part.step, -ModelReach, ModelReach);
    ExpectWithin("ring", float(part.ring), 1, 64);
    ExpectWithin("vary", part.vary, 0, 1);
    if (part.mirror.find_first_not_of("xz") != std::string::npos)
        throw CellError(fmt::format("mirror: should be x, z or xz, not {}", part.mirror));
}

static void ReadRecipeValue(const rapidjson::Value& json, std::vector<PartRecipe>& parts) {
    if (!json.IsArray()) throw CellError("write it as [ { ... }, ... ]");
    for (const rapidjson::Value& element : json.GetArray()) {
        PartRecipe& part = parts.emplace_back();
        InRecipePlace(fmt::format("part {}, ", parts.size()), [&] {
            ReadRecipeValue(element, part);
            CheckShape(part);
            CheckPlace(part);
        });
    }
}

ModelRecipe ReadModelRecipe(const rapidjson::Value& json) {
    ModelRecipe model;
    if (!json.IsObject()) {
        ReadRecipeValue(json, model.parts);
        return model;
    }
    for (const auto& [name, value] : json.GetObject()) {
        const std::string_view member = name.GetString();
        if (member == "parts")
            ReadRecipeValue(value, model.parts);
        else if (member == "clips")
            ReadRecipeValue(value, model.clips);
        else
            throw CellError(fmt::format("a model has only parts and clips, not {}", member));
    }
    return model;
}
