#pragma once

#include <functional>

#include "engine/draw/mesh.h"
#include "engine/object/component.h"
#include "engine/record/record.h"
#include "sim/math/vectord.h"

// Not used by the game yet. Gives the MeshFilter of its object one flat sheet for all the water of the match's map and
// the land that touches it. The corners of that land are black, those of open water white.
class WaterMeshGenerator : public Component {
public:
    int outline_width = 3;  // The width of the water around the map, in tiles.
    RECORD(WaterMeshGenerator, outline_width)

    // `isWater` is asked only about tiles of the map.
    MeshData Build(int mapWidth, const std::function<bool(TileIndex)>& isWater) const;

private:
    void Created() override;
};
