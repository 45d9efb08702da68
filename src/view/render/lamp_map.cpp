/*
 * Keeps a sum of light for each corner of the map's tiles and mirrors it as darkness in a texture
 * that all shaders can read. Lamps of a tile are painted once when lit and painted again with the
 * opposite sign when put out. Fires are collected during a frame, and the draw event repaints only
 * those that differ from the frame before. Both ways end in the same painting step, which must
 * subtract exactly what it added.
 */
#include "view/render/lamp_map.h"

#include <algorithm>
#include <cmath>

#include "engine/app/app.h"
#include "engine/screen/renderer.h"
#include "sim/map/map_grid.h"
#include "sim/match/match_view.h"

namespace {

constexpr float LampReach = 2.8f;    // In tiles.
constexpr float WindowThrow = 0.5f;  // A glowing face lights the ground most at this distance.
constexpr float LampSpacing = 0.9f;  // A light this near to a lamp becomes part of that lamp.
constexpr float BrightArea = 0.12f;  // The glowing area of a lamp with strength 1.
constexpr size_t MostFires = 48;
constexpr float StepsOfLight = 1024;  // `_light` stores a light of strength 1 as this integer.

// The texture stores darkness instead of light. A missing texture reads as white, and so gives no light.
Rgba DarknessFor(int32_t light) {
    // Lights add up in the exponent, so more light brings the pixel nearer to 0 without ever
    // overflowing. No light gives 255, strength 1 gives 94 and strength 2 gives 35.
    const auto darkness = uint8_t(std::lround(255 * std::exp(-float(light) / StepsOfLight)));
    return {darkness, darkness, darkness, 255};
}

}  // namespace

LampMap::LampMap(Scope& scene)
    : _renderer(scene.Need<Renderer>()),
      _width(scene.Need<MatchView>().Read<MapGrid>().Width() + 1),
      _light(size_t(_width * _width)),
      _texture(std::make_shared<Texture>(_width, _width, TextureOptions{TextureFilter::Smooth})) {
    _texture->SetPatch(0, 0, _width, std::vector(_light.size(), DarknessFor(0)));
    _renderer.globals.Set("_LampMap", _texture);
    for (std::vector<Fire>* fires : {&_fires, &_shownFires}) fires->reserve(MostFires);
    scene.Need<EventBus>().Listen<ON_DRAW>(*this, [this](DrawList&) { ShowFires(); });
}

// The renderer's globals hold a share of the texture, so the entry is emptied here or shaders
// would go on reading the old light.
LampMap::~LampMap() { _renderer.globals.Set("_LampMap", std::shared_ptr<const Texture>()); }

void LampMap::Light(TileIndex tile, const Model& model, const Matrix4& place) {
    // The old source must be subtracted before its entry is overwritten; otherwise its light would
    // stay in the sums for good.
    PutOut(tile);
    // Lamps are found once for each model and kept by its address, so a model must stay alive and
    // unchanged while a tile uses it.
    if (!_lamps.contains(&model)) _lamps[&model] = FindLamps(model);
    Paint(_sources[tile] = {&model, place}, 1);
}

void LampMap::PutOut(TileIndex tile) {
    // Extracting removes the entry and hands it over, so its light is subtracted only once. A tile
    // without a source is left alone.
    if (const auto source = _sources.extract(tile)) Paint(source.mapped(), -1);
}

void LampMap::Burn(Vector3 position, float strength) {
    if (_fires.size() < MostFires) _fires.push_back({position, strength});
}

void LampMap::ShowFires() {
    // Without darkness the new list is emptied, and the loop then takes away the fires still shown
    // from the last frame.
    if (_renderer.globals.Number("Darkness") == 0) _fires.clear();
    // Fires are compared by index. If the first of three goes out, the other two move up and all
    // three places are repainted, with the same result.
    for (size_t i = 0; i < std::max(_fires.size(), _shownFires.size()); ++i) {
        const Fire last = i < _shownFires.size() ? _shownFires[i] : Fire(),
                   now = i < _fires.size() ? _fires[i] : Fire();
        if (now == last) continue;
        if (last.strength > 0) Paint(last.position, last.strength, -1);
        if (now.strength > 0) Paint(now.position, now.strength, 1);
    }
    // The fires just painted become the ones to compare with next time. Swapping keeps the
    // reserved memory of both lists.
    std::swap(_fires, _shownFires);
    _fires.clear();
}

std::vector<LampMap::Lamp> LampMap::FindLamps(const Model& model) {
    std::vector<Lamp> lamps;
    const auto add = [&](Vector3 position, float strength) {
        const auto isNear = [&](const Lamp& lamp) { return Distance(lamp.position, position) < LampSpacing; };
        const auto near = std::ranges::find_if(lamps, isNear);
        if (near == lamps.end()) return lamps.push_back({position, strength});
        near->strength += strength;
        // The strength is already the new sum here, so the position becomes an average weighted by
        // strength: a lamp of 1 that absorbs a light of 3 moves 3/4 of the way.
        near->position = Lerp(near->position, position, strength / near->strength);
    };
    const std::vector<Matrix4> places = ModelPose(model).Places();
    for (size_t part = 0; part < model.parts.size(); ++part) {
        const auto& [vertices, indices] = model.parts[part].mesh.Data();
        for (size_t i = 0; i < indices.size(); i += 3) {
            const Vertex &a = vertices[indices[i]], &b = vertices[indices[i + 1]], &c = vertices[indices[i + 2]];
            // Half the length of the cross product is the triangle's area, and the first corner's
            // uv.x scales it. Faces with 0 there give no light.
            const float glowingArea = a.uv.x * Length(Cross(b.position - a.position, c.position - a.position)) / 2;
            if (glowingArea <= 0) continue;
            const Vector3 lit = places[part].Point((a.position + b.position + c.position) / 3 + a.normal * WindowThrow);
            add({lit.x, 0, lit.z}, glowingArea / BrightArea);
        }
    }
    return lamps;
}

void LampMap::Paint(const Source& source, int sign) {
    // The root tames large windows: strength 1 stays 1, and from 2.25 on the result is held at
    // 1.5.
    for (const auto& [position, strength] : _lamps.at(source.model))
        Paint(source.place.Point(position), std::min(std::sqrt(strength), 1.5f), sign);
}

void LampMap::Paint(Vector3 position, float strength, int sign) {
    const Vector2 middle = {position.x + 0.5f, position.z + 0.5f};  // In pixels of the texture.
    // Limits the loops to pixels of the texture within reach. A middle at 3.5 covers pixels 1 to
    // 6.
    const auto first = [](float at) { return std::max(int(std::ceil(at - LampReach)), 0); };
    const auto last = [this](float at) { return std::min(int(at + LampReach), _width - 1); };
    for (int y = first(middle.y); y <= last(middle.y); ++y) {
        for (int x = first(middle.x); x <= last(middle.x); ++x) {
            const float nearness = std::max(1 - Length(Vector2{float(x), float(y)} - middle) / LampReach, 0.0f);
            int32_t& light = _light[size_t(x + y * _width)];
            // The amount is cut to an integer before the sign is applied, so removing a light
            // takes away exactly what adding it gave. Strength 1 adds 1024 at the middle and about
            // 256 at half the reach.
            light += sign * int32_t(StepsOfLight * strength * nearness * nearness);
            const Rgba pixel = DarknessFor(light);
            _texture->SetPatch(x, y, 1, {&pixel, 1});
        }
    }
}
