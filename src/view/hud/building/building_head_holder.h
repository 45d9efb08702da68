#pragma once

#include <span>
#include <string>
#include <string_view>

#include "engine/ui/text/label.h"
#include "sim/core/resource_pair.h"
#include "view/ui/widgets/followers/ui_scene_follower.h"

// A few short lines over a building: what it would bring if it is only planned, or what a planned neighbour would
// change.
class BuildingHeadHolder : public Component {
public:
    static constexpr Vector2 GroundInLessons = {290, 160};  // The area below a head that a lesson's spotlight shows.

    // Each has a label.
    Ref<Object> productionIcon, buffIcon, resIcon, weatherIcon, expIcon;

    void FollowTarget(const IconAnchor& target, Vector3 offset);

    void ResetAll();

    // Shows whether the building would make more or less of the resources; if `showDetailed`, also by how many percent.
    void ShowProductionBuffIcon(Fix ratio, std::span<const std::string> resources, bool showDetailed);
    void ShowBuffIcon(const ResourceKeyPair& fromNeighbours, bool showDetailed);
    void ShowExpIcon(int count);
    void ShowResIcon(const ResourceKeyPair& gain, bool isPerDay);
    void ShowHeroBuffIcon(const ResourceKeyPair& gain, bool isPerDay);

    // Hides the head if the building cannot be built there.
    void SetCanBuildState(bool canBuild);

    void DestroySelf() { GetObject().Destroy(); }

    RECORD(BuildingHeadHolder, productionIcon, buffIcon, resIcon, weatherIcon, expIcon)

private:
    void Created() override { ResetAll(); }
    std::string AmountOf(const ResourceKeyPair& gain, bool isPerDay = false) const;
    std::string NamesOf(std::span<const std::string> resources) const;
};
