#pragma once

#include <string_view>

// What the players have researched: match.Need<LabController>(). Not built yet: everything is unlocked.
class LabController {
public:
    bool IsBuildingUnlocked(std::string_view /*buildingKey*/) const { return true; }

    // Whether all players have what the next level of the headquarters needs.
    bool IsAllPlayerUnlockHeadquarter() const { return true; }
};
