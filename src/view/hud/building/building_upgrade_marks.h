#pragma once

#include <unordered_map>
#include <vector>

#include "engine/base/scope.h"
#include "engine/object/component.h"
#include "engine/time/beat.h"
#include "sim/core/resource_pair.h"
#include "sim/math/vectord.h"
#include "view/hud/building/building_issue_icon.h"
#include "view/ui/widgets/followers/scene_icon_system.h"

class BuildingModel;
class BuildingRequests;
class Buildings;
class FrameClock;
class GuideSystem;
class LabController;
class ResourceModel;
class UIViewSystem;

// Keeps an icon over each building that can be upgraded now; touching walls share one.
class BuildingUpgradeMarks : public Component {
public:
    explicit BuildingUpgradeMarks(Scope& scene);

private:
    void Updated() override;
    SceneIconSystem& Icons() const { return GetScope().Get<SceneIconSystem>(); }  // Only valid once the canvas exists.
    bool IsAnyPressed() const;
    bool HasAnythingChanged();
    void UpdateBuildingUpgradableShowingState();
    void SetBuildingIssueIcon(TileIndex building, bool canUpgrade);

    const FrameClock& _clock;
    const BuildingModel& _town;
    const ResourceModel& _stock;
    const LabController& _lab;
    const BuildingRequests& _requests;
    const GuideSystem& _guide;
    const UIViewSystem& _views;
    Buildings& _buildings;
    std::unordered_map<TileIndex, SceneIcon<BuildingIssueIcon>> _marks;
    Beat _looks;

    std::vector<ResourcePair> _lastStock;
    int _lastProduction = -1;
    bool _hadHallPermission = false;  // The previous result of IsAllPlayerUnlockHeadquarter.
    bool _hasDiscovered = false;      // Whether a lab item was unlocked since the marks were last updated.
};
