#pragma once

#include <string_view>

#include "engine/event/event_bus.h"
#include "sim/data/building_rows.h"

// One kind of tower of one player. All his towers of the kind share its level.
struct DefenceTowerDao {
    int level = 0;
    const DefenceTowerConfig* config = nullptr;

    bool IsMaxLevel() const { return level >= config->MaxLevel() - 1; }
};

// For whoever keeps the towers in stock to answer. Without an answer a tower is of its first level.
struct GrabDefenceTowerDaoByKeyArg {
    std::string_view key;
    int64_t playerId = 0;
    const DefenceTowerDao* result = nullptr;
};
struct GRAB_DEFENCE_TOWER_DAO_BY_KEY : EventWith<GrabDefenceTowerDaoByKeyArg> {};

// Some player's towers of a kind have another level now.
struct DefenceTowerLevelChangedArg {
    std::string_view key;
};
struct ON_DEFENCE_TOWER_LEVEL_CHANGED : EventWith<DefenceTowerLevelChangedArg> {};
