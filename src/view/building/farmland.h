#pragma once

#include "sim/building/building_dao.h"
#include "view/units/model_crowd.h"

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
