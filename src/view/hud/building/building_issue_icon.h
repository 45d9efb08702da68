#pragma once

#include "engine/object/component.h"
#include "sim/math/vectord.h"

// Over a building that can be upgraded now. A tap on it leads there and asks whether to do so.
class BuildingIssueIcon : public Component {
public:
    void SetBuilding(TileIndex building) { _building = building; }
    void DoUpgrade();

    HANDLERS(BuildingIssueIcon, DoUpgrade)

private:
    TileIndex _building;
};
