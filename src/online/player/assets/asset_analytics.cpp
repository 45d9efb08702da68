/*
 * Turns the parallel item and count lists of a reward into analytics data. Both public functions
 * walk the reward through ForEachReward, which looks up each item, and differ only in what they
 * keep: currencies alone, or each known item.
 */
#include "online/player/assets/asset_analytics.h"

#include <algorithm>

#include "sim/data/rows/account_rows.h"

namespace {

template <typename Visit>
void ForEachReward(const Configurator& tables, const GeneralReward& reward, Visit visit) {
    // If the lists differ in length, the surplus entries of the longer one are ignored.
    const size_t size = std::min(reward.ItemList.size(), reward.CountList.size());
    for (size_t i = 0; i < size; ++i) {
        // An id that isn't in the item table is skipped.
        if (const ItemConfig* item = tables.Get<ItemConfig>().At(reward.ItemList[i])) visit(*item, reward.CountList[i]);
    }
}

}  // namespace

void TrackAssetChanges(Analytics& analytics, const Configurator& tables, const std::string& reason,
                       const GeneralReward& reward) {
    ForEachReward(tables, reward, [&](const ItemConfig& item, int count) {
        if (item.type == ItemType::Currency) TrackAssetChange(analytics, {reason, item.detailed_key, count});
    });
}

std::vector<RewardEntry> RewardEntries(const Configurator& tables, const GeneralReward& reward) {
    std::vector<RewardEntry> entries;
    ForEachReward(tables, reward, [&](const ItemConfig& item, int count) {
        entries.push_back({item.detailed_key, count});
    });
    return entries;
}
