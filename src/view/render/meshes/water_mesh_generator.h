#pragma once

#include <functional>

#include "engine/draw/mesh.h"
#include "engine/object/component.h"
#include "engine/record/record.h"
#include "sim/math/vectord.h"

// Not used by the game yet. Gives its MeshFilter one flat sheet for all water of the map.
class WaterMeshGenerator : public Component {
public:
    int outline_width = 3;  // The width of the water around the map, in tiles.
    RECORD(WaterMeshGenerator, outline_width)

    // `isWater` is asked only about tiles of the map.
    MeshData Build(int mapWidth, const std::function<bool(TileIndex)>& isWater) const;

private:
    void Created() override;
};
