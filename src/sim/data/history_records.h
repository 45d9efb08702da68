#pragma once

#include <string>
#include <vector>

#include "engine/record/record.h"
#include "sim/core/match_setup.h"
#include "sim/core/resource_pair.h"

// The details of an entry in the player's history, stored as JSON.

struct HistoryDynamicInfo {
    struct FightUnitInfo {
        std::string key;
        int level = 0;
        RECORD(FightUnitInfo, key, level)
    };

    std::vector<ResourceKeyPair> resourceAccuList;  // All resources that the player gained.
    std::vector<FightUnitInfo> soldiers, towers;
    RECORD(HistoryDynamicInfo, resourceAccuList, soldiers, towers)
};

struct EndlessHistoryDynamicInfo {
    std::vector<EndlessBuffData> buffs;
    RECORD(EndlessHistoryDynamicInfo, buffs)
};
