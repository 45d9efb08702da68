#pragma once

#include "sim/building/building_dao.h"
#include "view/objects/object_crowd.h"

class GameTimer;
class Scope;
struct MapGrid;

// The fields around a farm. The crops grow and ripen within each game day.
class Farmland {
public:
    Farmland(Scope& scene, const BuildingDao& farm);

    void Draw(ObjectCrowd& crowd, const ObjectLook& look) const;

private:
    const GameTimer& _timer;
    const MapGrid& _grid;
    const Model& _tile;
    std::vector<const Model*> _crops;  // From the sown field to the ripe one.
    std::vector<TileIndex> _tiles;
};
