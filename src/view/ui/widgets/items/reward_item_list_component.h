#pragma once

#include <span>
#include <vector>

#include "view/ui/widgets/items/treasure_box_reward_item.h"

// Shows a cell for each reward. The object's own layout arranges the cells.
class RewardItemListComponent : public Component {
public:
    // Reuses its cells, and hides spare ones.
    void SetRewardItemList(std::vector<RewardItemData> list);
    const std::vector<RewardItemData>& ItemDataList() const { return _itemDataList; }

    // Adds cells at the end, without changing ItemDataList().
    void AddRewardItemList(std::span<const RewardItemData> list);

    void Reset();

private:
    std::vector<Ref<TreasureBoxRewardItem>> _rewardItemUIList;
    std::vector<RewardItemData> _itemDataList;
};
