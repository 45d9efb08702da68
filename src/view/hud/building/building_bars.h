#pragma once

#include <unordered_map>

#include "engine/base/scope.h"
#include "engine/object/component.h"
#include "engine/time/beat.h"
#include "sim/math/vectord.h"
#include "view/ui/widgets/followers/scene_icon_system.h"

class Building;
class BuildingController;
class BuildingHealthController;
class BuildingModel;
class Buildings;
class BuildingSelection;
class FrameClock;
struct BuildingDao;
struct MatchSetup;

// Shows progress and health bars over the buildings.
class BuildingBars : public Component {
public:
    explicit BuildingBars(Scope& scene);

private:
    using Bars = std::unordered_map<TileIndex, SceneIconSystem::Bar>;

    void Updated() override;
    SceneIconSystem& Icons() const { return GetScope().Get<SceneIconSystem>(); }  // Only valid once the canvas exists.
    void FollowWork(const Building& building, const BuildingDao& record);
    void FollowHealth(const Building& building, const BuildingDao& record);
    bool ShowsHealth(const BuildingDao& record) const;
    void Hide(Bars& bars, TileIndex building);

    const FrameClock& _clock;
    const BuildingModel& _town;
    const BuildingController& _work;
    const BuildingHealthController& _health;
    const MatchSetup& _setup;
    Buildings& _buildings;
    const BuildingSelection& _selection;
    Bars _workBars, _healthBars;
    Beat _looks, _looksAtHealth;
    const Building* _lastSelected = nullptr;  // Do not dereference: the building may be gone.
};
