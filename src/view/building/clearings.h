#pragma once

#include <vector>

#include "engine/object/component.h"
#include "sim/math/vectord.h"

class BuildingModel;
class LaborSystem;
class MapModel;
class Navigation;

// Sends a builder to where trees or rocks are being cleared away, if that takes long enough.
class Clearings : public Component {
public:
    explicit Clearings(Scope& scene);

private:
    void Updated() override;
    void Begin(TileIndex tile);
    void End(TileIndex tile);

    const BuildingModel& _town;
    const MapModel& _land;
    const Navigation& _navigation;
    LaborSystem& _labor;
    std::vector<TileIndex> _begun;
};
