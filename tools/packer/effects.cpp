#include "packer/effects.h"

#include <algorithm>

#include "engine/draw/particle_effects.h"
#include "packer/recipe_values.h"

// Reads a pair of numbers, or a single number: 2 means [2, 2].
static void ReadRecipeValue(const rapidjson::Value& json, ParticleEffect::Range& range) {
    Vector2 ends;
    if (json.IsNumber())
        ends.x = ends.y = json.GetFloat();
    else
        ReadRecipeValue(json, ends);
    if (ends.x > ends.y) throw CellError("the lower number comes first");
    range = {ends.x, ends.y};
}

template <typename Key>
static void ExpectRisingTimes(const std::vector<Key>& keys) {
    const bool rises = std::ranges::adjacent_find(keys, std::greater_equal<>(), &Key::time) == keys.end();
    if (keys.empty() || !rises || keys.front().time < 0 || keys.back().time > 1)
        throw CellError("the times rise from 0, a particle's birth, to 1, its end");
}

// Reads a curve of straight lines between points, such as [[0, 1], [1, 0.5]].
static void ReadRecipeValue(const rapidjson::Value& json, Curve& curve) {
    std::vector<Vector2> points;
    ReadRecipeValue(json, points);
    curve = Curve::Straight(points);
    ExpectRisingTimes(curve.keys);
}

// Reads an entry such as [0.5, "#FFB84A"].
static void ReadRecipeValue(const rapidjson::Value& json, GradientKey& key) {
    if (!json.IsArray() || json.Size() != 2) throw CellError("write it as [[time, colour], ...]");
    ReadRecipeValue(json[0], key.time);
    ReadRecipeValue(json[1], key.color);
}

static void ReadRecipeValue(const rapidjson::Value& json, Gradient& gradient) {
    ReadRecipeValue(json, gradient.keys);
    ExpectRisingTimes(gradient.keys);
}

namespace {

constexpr float Instant = 0.001f;
constexpr float LongestEffect = 60;    // In seconds.
constexpr float MostParticles = 1000;  // Per burst, or per second.

void ExpectRangeWithin(std::string_view field, ParticleEffect::Range range, float least, float most) {
    for (const float end : {range.low, range.high}) ExpectWithin(field, end, least, most);
}

void CheckLayerNumbers(const ParticleLayer& layer) {
    ExpectWithin("duration", layer.duration, Instant, LongestEffect);
    ExpectRangeWithin("ratePerSecond", layer.ratePerSecond, 0, MostParticles);
    for (const ParticleEffect::Burst& burst : layer.bursts) {
        ExpectRangeWithin("bursts: count", burst.count, 0, MostParticles);
        if (burst.time < 0 || burst.time >= layer.duration) throw CellError("bursts: time: lies outside the duration");
    }
    ExpectWithin("radius", layer.radius, 0, 100);
    ExpectWithin("spread", layer.spread, 0, 180);
    ExpectRangeWithin("startSpeed", layer.startSpeed, -100, 100);
    ExpectRangeWithin("startSize", layer.startSize, 0.001f, 20);
    ExpectRangeWithin("lifetime", layer.lifetime, Instant, LongestEffect);
    ExpectWithin("gravity", layer.gravity, -100, 100);
    for (const CurveKey& key : layer.sizeOverLife.keys) ExpectWithin("sizeOverLife", key.value, 0, 20);
}

// Ends a layer of bursts right after the last one. Until a layer has ended, it can't be played again.
void EndWithLastBurst(ParticleLayer& layer) {
    if (layer.looping || layer.ratePerSecond.high > 0) return;
    if (layer.bursts.empty()) throw CellError("nothing comes without bursts or a ratePerSecond");
    layer.duration = std::ranges::max(layer.bursts, {}, &ParticleEffect::Burst::time).time + Instant;
}

class EffectReader {
public:
    explicit EffectReader(const std::set<std::string>& models) : _models(models) {}

    void AddSharedLayer(const std::string& name, const rapidjson::Value& json) { _shared[name] = ReadLayer(json); }

    // Reads a list of layers, or { "layers": [...], "scaler": {...} }.
    LayeredEffect ReadEffect(const std::string& key, const rapidjson::Value& json) const {
        if (!json.IsObject()) return {.key = key, .layers = ReadLayers(json)};
        LayeredEffect effect{.key = key};
        for (const auto& [name, value] : json.GetObject()) {
            const std::string_view member = name.GetString();
            if (member == "layers")
                effect.layers = ReadLayers(value);
            else if (member == "scaler")
                ReadScaler(value, effect);
            else
                throw CellError(fmt::format("effects have no {}", member));
        }
        if (effect.layers.empty()) throw CellError("layers: is missing");
        return effect;
    }

private:
    static void ReadScaler(const rapidjson::Value& json, LayeredEffect& effect) {
        effect.scaler = {};
        ReadRecipeField("scaler", json, effect);
        ExpectWithin("basic_scale", effect.scaler.basic_scale, 0.01f, 100);
        ExpectWithin("scale_slope_total", effect.scaler.scale_slope_total, 0, 1);
        ExpectWithin("scale_slope_y", effect.scaler.scale_slope_y, 0, 1);
    }

    std::vector<ParticleLayer> ReadLayers(const rapidjson::Value& json) const {
        if (!json.IsArray() || json.Empty()) throw CellError("write it as [ { ... }, ... ]");
        std::vector<ParticleLayer> layers;
        for (const rapidjson::Value& element : json.GetArray()) {
            InRecipePlace(fmt::format("layer {}, ", layers.size() + 1), [&] {
                ParticleLayer& layer = layers.emplace_back(ReadLayer(element));
                if (layer.model.empty() && layer.sprite.empty()) throw CellError("model: is missing");
                EndWithLastBurst(layer);
                CheckLayerNumbers(layer);
            });
        }
        return layers;
    }

    ParticleLayer ReadLayer(const rapidjson::Value& json) const {
        if (!json.IsObject()) throw CellError("write it as { ... }");
        ParticleLayer layer = json.HasMember("use") ? SharedLayer(json["use"]) : ParticleLayer();
        for (const auto& [name, value] : json.GetObject()) {
            const std::string_view field = name.GetString();
            if (field != "use") ReadRecipeField(field, value, layer);
        }
        if (!layer.model.empty() && !_models.contains(layer.model))
            throw CellError(fmt::format("model: there is no model called {}", layer.model));
        return layer;
    }

    const ParticleLayer& SharedLayer(const rapidjson::Value& name) const {
        const auto found = _shared.find(name.IsString() ? name.GetString() : "");
        if (found == _shared.end()) throw CellError(fmt::format("use: layers.json has no {}", ToText(name)));
        return found->second;
    }

    const std::set<std::string>& _models;
    std::map<std::string, ParticleLayer> _shared;
};

}  // namespace

void PackEffects(const std::filesystem::path& source, const std::set<std::string>& models,
                 const std::filesystem::path& file, Problems& problems) {
    EffectReader reader(models);
    const std::filesystem::path shared = source / "layers.json";
    const size_t before = problems.Lines().size();
    if (std::filesystem::exists(shared)) {
        ForEachRecipe(source, shared, problems, [&](const std::string& name, const rapidjson::Value& json) {
            if (problems.Lines().size() == before) reader.AddSharedLayer(name, json);
        });
    }
    // Stops here, because each effect that uses a broken layer would report it as missing.
    if (problems.Lines().size() > before) return;

    std::vector<LayeredEffect> effects;
    for (const std::filesystem::path& path : JsonFilesIn(source)) {
        if (path == shared) continue;
        ForEachRecipe(source, path, problems, [&](const std::string& key, const rapidjson::Value& json) {
            if (std::ranges::count(effects, key, &LayeredEffect::key) > 0) throw CellError("the name stands twice");
            effects.push_back(reader.ReadEffect(key, json));
        });
    }
    WriteParticleEffects(file, effects);
}
