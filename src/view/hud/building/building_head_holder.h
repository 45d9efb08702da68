#pragma once

#include <span>
#include <string>
#include <string_view>

#include "engine/ui/text/label.h"
#include "sim/core/resource_pair.h"
#include "view/ui/widgets/followers/ui_scene_follower.h"

// Lines of text over a building. They show the effects of a planned building.
class BuildingHeadHolder : public Component {
public:
    // A lesson's spotlight shows the text and an area of this size below it, in canvas units.
    static constexpr Vector2 GroundInLessons = {290, 160};

    // Each object is a line of text and contains a Label.
    Ref<Object> productionIcon, buffIcon, resIcon, weatherIcon, expIcon;

    void FollowTarget(const IconAnchor& target, Vector3 offset);

    void ResetAll();

    // Shows whether `ratio` raises or lowers the production; with `showDetailed`, by how much.
    void ShowProductionBuffIcon(Fix ratio, std::span<const std::string> resources, bool showDetailed);
    void ShowBuffIcon(const ResourceKeyPair& fromNeighbours, bool showDetailed);
    void ShowExpIcon(int count);
    void ShowResIcon(const ResourceKeyPair& gain, bool isPerDay);
    void ShowHeroBuffIcon(const ResourceKeyPair& gain, bool isPerDay);

    // Shows the text over the building only if `canBuild` is true.
    void SetCanBuildState(bool canBuild);

    void DestroySelf() { GetObject().Destroy(); }

    RECORD(BuildingHeadHolder, productionIcon, buffIcon, resIcon, weatherIcon, expIcon)

private:
    void Created() override { ResetAll(); }
    std::string AmountOf(const ResourceKeyPair& gain, bool isPerDay = false) const;
    std::string NamesOf(std::span<const std::string> resources) const;
};
