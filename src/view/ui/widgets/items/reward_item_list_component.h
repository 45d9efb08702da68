#pragma once

#include <span>
#include <vector>

#include "view/ui/widgets/items/treasure_box_reward_item.h"

// A cell for each reward, arranged by the layout of its object.
class RewardItemListComponent : public Component {
public:
    // Uses the cells that it has, and switches spare ones off.
    void SetRewardItemList(std::vector<RewardItemData> list);
    const std::vector<RewardItemData>& ItemDataList() const { return _itemDataList; }

    // New cells behind the others. They are no part of the list that was set.
    void AddRewardItemList(std::span<const RewardItemData> list);

    void Reset();

private:
    std::vector<Ref<TreasureBoxRewardItem>> _rewardItemUIList;
    std::vector<RewardItemData> _itemDataList;
};
