#pragma once

#include <cstdint>
#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/base/owner.h"
#include "engine/draw/texture.h"
#include "engine/model/model.h"
#include "sim/math/vectord.h"

class Renderer;
class Scope;

// The light that windows, lamps and fires throw around them: scene.Get<LampMap>().
class LampMap : public Owner {
public:
    explicit LampMap(Scope& scene);
    ~LampMap();

    // Replaces the tile's lamps with those of this model.
    void Light(TileIndex tile, const Model& model, const Matrix4& place);
    void PutOut(TileIndex tile);

    // Lets a fire shine for one frame, if it is night. A frame shows a few dozen fires at most.
    void Burn(Vector3 position, float strength);

    float BrightnessAt(TileIndex corner) const { return 1 - _texture->Pixel(corner.x, corner.y).r; }  // From 0 to 1.

private:
    struct Lamp {
        Vector3 position;  // Relative to the model.
        float strength = 0;
    };
    struct Source {
        const Model* model;
        Matrix4 place;
    };

    struct Fire {
        Vector3 position;
        float strength = 0;

        bool operator==(const Fire&) const = default;
    };

    static std::vector<Lamp> FindLamps(const Model& model);
    void ShowFires();
    void Paint(const Source& source, int sign);
    void Paint(Vector3 position, float strength, int sign);

    Renderer& _renderer;
    const int _width;
    std::vector<int32_t> _light;  // Integers, so that a light that goes out leaves no remainder.
    std::shared_ptr<Texture> _texture;
    std::unordered_map<const Model*, std::vector<Lamp>> _lamps;
    std::unordered_map<TileIndex, Source> _sources;
    std::vector<Fire> _fires, _shownFires;
};
