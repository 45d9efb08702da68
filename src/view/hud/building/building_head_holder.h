#pragma once

#include <span>
#include <string>
#include <string_view>

#include "engine/ui/text/label.h"
#include "sim/core/resource_pair.h"
#include "view/ui/widgets/followers/ui_scene_follower.h"

// A few short lines over a building: what one that is about to be placed would bring, or change for this one.
class BuildingHeadHolder : public Component {
public:
    static constexpr Vector2 GroundInLessons = {290, 160};  // The GuideMark::ground of a head.

    // Each has a label.
    Ref<Object> productionIcon, buffIcon, resIcon, weatherIcon, expIcon;

    // Also moves it on.
    void FollowTarget(const IconAnchor& target, Vector3 offset);

    void ResetAll();

    // By how much the resources would grow or shrink. The details are for the building that is being placed.
    void ShowProductionBuffIcon(Fix ratio, std::span<const std::string> resources, bool showDetailed);
    void ShowBuffIcon(const ResourceKeyPair& fromNeighbours, bool showDetailed);
    void ShowExpIcon(int count);
    void ShowResIcon(const ResourceKeyPair& gain, bool isPerDay);
    void ShowHeroBuffIcon(const ResourceKeyPair& gain, bool isPerDay);

    // Where nothing can be built it shows nothing.
    void SetCanBuildState(bool canBuild);

    void DestroySelf() { GetObject().Destroy(); }

    RECORD(BuildingHeadHolder, productionIcon, buffIcon, resIcon, weatherIcon, expIcon)

private:
    void Created() override { ResetAll(); }
    std::string AmountOf(const ResourceKeyPair& gain, bool isPerDay = false) const;
    std::string NamesOf(std::span<const std::string> resources) const;
};
