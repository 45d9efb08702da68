#pragma once

#include "engine/object/component.h"
#include "sim/math/vectord.h"

// An icon over a building that can be upgraded now. A tap offers the upgrade.
class BuildingIssueIcon : public Component {
public:
    void SetBuilding(TileIndex building) { _building = building; }
    void DoUpgrade();

    HANDLERS(BuildingIssueIcon, DoUpgrade)

private:
    TileIndex _building;
};
