#pragma once

#include "engine/app/app.h"
#include "engine/draw/texture.h"
#include "view/map/known_land.h"

// Clouds over all unexplored land and beyond the map. They sink away where a tile opens.
class Fog : public Owner {
public:
    explicit Fog(Scope& scene);

private:
    void Open(TileIndex tile);
    void Sink(float seconds);
    void PlaceSheets();
    bool IsClear(TileIndex sheet) const;
    void Draw(DrawList& list);

    const KnownLand& _known;
    const FrameClock& _clock;
    Mesh _sheet;
    Material& _material;
    std::vector<Matrix4> _places;

    // The fog's present and final thickness at each tile's lower left corner.
    TileMap<float> _thickness, _target;
    std::vector<TileIndex> _sinking;  // Corners that have not reached their final thickness.
    std::shared_ptr<Texture> _texture;
};
