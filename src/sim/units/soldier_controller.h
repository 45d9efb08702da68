#pragma once

#include <cstdint>
#include <string_view>

#include "engine/base/scope.h"
#include "sim/units/defence_tower_dao.h"

// Leads the soldiers and keeps the towers that are in stock: match.Need<SoldierController>(). Not built yet: there is
// always another tower.
class SoldierController {
public:
    explicit SoldierController(Scope& match) : _events(match.Need<EventBus>()) {}

    // Null when the player has no such tower.
    const DefenceTowerDao* GetDefenceTowerDaoByKey(std::string_view key, int64_t playerId) const {
        return _events.Ask<GRAB_DEFENCE_TOWER_DAO_BY_KEY>({key, playerId}).result;
    }

    // True for buildings that are no towers.
    bool CheckCanBuildDefenceTower(std::string_view /*buildingKey*/, int64_t /*playerId*/) const { return true; }

    // What buffs grow with: a player's whole towers of a kind, his units that share a tag with them, and all of his.
    int GetDefenceTowerUnitCount(std::string_view /*key*/, int64_t /*playerId*/) const { return 0; }
    int GetDefenceTowerSameTagCount(std::string_view /*key*/, int64_t /*playerId*/) const { return 0; }
    int GetAllFightUnitCount(int64_t /*playerId*/) const { return 0; }

private:
    const EventBus& _events;
};
