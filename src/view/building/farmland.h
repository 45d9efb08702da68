#pragma once

#include "engine/model/model_crowd.h"
#include "sim/building/building_dao.h"

class Scope;

// The fields around a farm. What grows there ripens in a game day, in which it is brought in.
class Farmland {
public:
    Farmland(Scope& scene, const BuildingDao& farm);

    void Draw(ModelCrowd& crowd) const;

private:
    Scope& _scene;
    const Model& _tile;
    std::vector<const Model*> _crops;  // From the sown field to the ripe one.
    std::vector<TileIndex> _tiles;
};
