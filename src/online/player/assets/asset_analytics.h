/*
 * Defines the records that describe asset changes and rewards to analytics, and the functions that
 * fill them from a reward and the item table.
 */
#pragma once

#include <string>
#include <vector>

#include "online/backend/asset_messages.h"
#include "online/platform/kit/log/analytics.h"
#include "sim/data/tables/configurator.h"

struct AssetChange {
    std::string reason, asset_key;
    int change_amount = 0;
    RECORD(AssetChange, reason, asset_key, change_amount)
};

struct RewardEntry {
    std::string key;
    int count = 0;
    RECORD(RewardEntry, key, count)
};

inline void TrackAssetChange(Analytics& analytics, const AssetChange& change) {
    analytics.Track("asset_change", change);
}

// Tracks a separate change for each currency in the reward.
void TrackAssetChanges(Analytics& analytics, const Configurator& tables, const std::string& reason,
                       const GeneralReward& reward);

// Keeps the order of the reward and includes items of all types. An item listed twice gives two
// entries, since counts aren't summed.
std::vector<RewardEntry> RewardEntries(const Configurator& tables, const GeneralReward& reward);
