#pragma once

#include "engine/app/app.h"
#include "engine/draw/texture.h"
#include "view/map/known_land.h"

// A sea of cloud over all land that nobody has seen yet, also beyond the map. Where a tile opens, it sinks away.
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
    std::vector<Matrix4> _places;  // Of the sheets that cover all but the clear land.

    // How thick the fog is and will be, by corner: the one to the lower left of a tile has its index. The shader reads
    // it from the texture's red.
    TileMap<float> _thickness, _target;
    std::vector<TileIndex> _sinking;  // Where the two differ.
    std::shared_ptr<Texture> _texture;
};
