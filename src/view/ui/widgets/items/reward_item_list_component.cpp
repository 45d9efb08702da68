#include "view/ui/widgets/items/reward_item_list_component.h"

#include <utility>

#include "engine/base/scope.h"
#include "engine/template/templates.h"

void RewardItemListComponent::SetRewardItemList(std::vector<RewardItemData> list) {
    _itemDataList = std::move(list);
    const size_t cells = _rewardItemUIList.size(), rewards = _itemDataList.size();
    for (size_t place = 0; place < cells; ++place) {
        _rewardItemUIList[place]->GetObject().SetActive(place < rewards);
        if (place < rewards) _rewardItemUIList[place]->Init(_itemDataList[place]);
    }
    if (rewards > cells) AddRewardItemList(std::span(_itemDataList).subspan(cells));
}

void RewardItemListComponent::AddRewardItemList(std::span<const RewardItemData> list) {
    for (const RewardItemData& reward : list) {
        const Ref<Object> cell = GetScope().Need<Templates>().Instantiate("treasure_box_reward_item", GetObject());
        _rewardItemUIList.emplace_back(cell->Get<TreasureBoxRewardItem>())->Init(reward);
    }
}

void RewardItemListComponent::Reset() {
    GetObject().DestroyChildren();
    _rewardItemUIList.clear();
    _itemDataList.clear();
}
