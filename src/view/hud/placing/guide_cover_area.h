#pragma once

#include "engine/object/component.h"
#include "engine/record/math_json.h"
#include "view/hud/placing/ground_tiles.h"

// Marks the tiles on which a lesson wants a building.
class GuideCoverArea : public Component {
public:
    Color tileColor, lineColor;
    RECORD(GuideCoverArea, tileColor, lineColor)

    void SetPlaceHolder(TileIndex tile, int width);

    // Not used by the game yet. Draws three sides of a square that is `width` tiles wide.
    void SetWidth(int width);

private:
    void Created() override;

    GroundTiles _tiles;
    Mesh _line;
    Material _lineMaterial{"line", Blend::Mixed};
};
