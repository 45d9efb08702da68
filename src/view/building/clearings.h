#pragma once

#include <vector>

#include "sim/math/vectord.h"
#include "view/ui/widgets/followers/scene_icon_system.h"

class BuildingModel;
class GameTimer;
class LaborSystem;
class MapModel;
class Navigation;
struct NrResourceConfig;

// Shows the progress where trees or rocks are being cleared away.
class Clearings : public Component {
public:
    explicit Clearings(Scope& scene);

private:
    struct Job {
        TileIndex tile;
        SceneIconSystem::Bar bar;
    };

    void Updated() override;
    Job& Begin(TileIndex tile, const NrResourceConfig& resource);
    void End(TileIndex tile);

    const BuildingModel& _town;
    const MapModel& _land;
    const Navigation& _navigation;
    const GameTimer& _timer;
    LaborSystem& _labor;
    std::vector<Job> _jobs;
};
