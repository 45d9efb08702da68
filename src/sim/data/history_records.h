#pragma once

#include <string>
#include <vector>

#include "engine/record/record.h"
#include "sim/core/match_setup.h"
#include "sim/core/resource_pair.h"

// What an entry of the player's history keeps of a finished match, as JSON in its text of details.

struct HistoryDynamicInfo {
    struct FightUnitInfo {
        std::string key;
        int level = 0;
        RECORD(FightUnitInfo, key, level)
    };

    std::vector<ResourceKeyPair> resourceAccuList;  // All that the town gained.
    std::vector<FightUnitInfo> soldiers, towers;
    RECORD(HistoryDynamicInfo, resourceAccuList, soldiers, towers)
};

struct EndlessHistoryDynamicInfo {
    std::vector<EndlessBuffData> buffs;
    RECORD(EndlessHistoryDynamicInfo, buffs)
};
