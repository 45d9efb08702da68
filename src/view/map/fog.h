#pragma once

#include "engine/app/app.h"
#include "engine/draw/texture.h"
#include "view/map/known_land.h"

// A sea of cloud over all land that nobody has seen yet, also beyond the map. Where a tile opens, it sinks away.
class Fog : public Owner {
public:
    explicit Fog(Scope& scene);

private:
    void FindThickness();
    void Sink(float seconds);
    void Draw(DrawList& list);

    const KnownLand& _known;
    const FrameClock& _clock;
    Mesh _sheet;
    Material& _material;
    std::vector<Matrix4> _places;  // Of the sheets that cover everything.

    // By corner: how thick the fog is, in red, and will be. The shader reads it from the texture.
    TileMap<Color> _thickness;
    TileMap<float> _target;
    std::shared_ptr<Texture> _texture;
    bool _changed = true, _moving = false;
};
