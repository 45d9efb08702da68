#pragma once

#include <cstdint>
#include <string_view>

// Leads the soldiers and keeps the towers that are in stock: match.Get<SoldierController>(). Not built yet: there is
// always another tower.
class SoldierController {
public:
    // True for buildings that are no towers.
    bool CanBuildDefenceTower(std::string_view /*buildingKey*/, int64_t /*playerId*/) const { return true; }
};
