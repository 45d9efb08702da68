#include "meta/screens/players/rank_reward_panel.h"

#include <algorithm>

#include "engine/base/scope.h"
#include "engine/template/templates.h"
#include "online/player/match_player.h"
#include "online/player/players/user_division.h"
#include "sim/data/localization.h"

void RankRewardUnit::Init(std::string_view title, const std::string& argument, const GeneralReward& generalReward) {
    const auto& [items, counts] = std::tie(generalReward.ItemList, generalReward.CountList);
    TitleText->SetKey(title, {argument});
    std::vector<RewardItemData> rewards;
    for (size_t place = 0; place < std::min(items.size(), counts.size()); ++place)
        rewards.push_back({items[place], counts[place]});
    RewardShowComponent->SetRewardItemList(std::move(rewards));
}

void RankRewardPanel::Init(const CheckDivisionRewardResponse& rewardResponse) {
    const auto& division = PlayerScope(GetScope()).Need<UserDivision>().DivisionInfo();
    Add(rewardResponse.DivisionReward, "首次到达{0}组！",
        GetScope().Need<Localization>().GetDivisionNameByDivision(division ? division->Division : 1));
    Add(rewardResponse.RankReward, "段位分组第{0}名！", std::to_string(rewardResponse.LastDivisionRank + 1));
    Add(rewardResponse.EndlessReward, "无尽模式第{0}名！", std::to_string(rewardResponse.LastEndlessRank + 1));
}

void RankRewardPanel::Add(const std::optional<GeneralReward>& reward, std::string_view title,
                          const std::string& argument) {
    if (!reward) return;
    GetScope()
        .Need<Templates>()
        .Instantiate("rank_reward_unit", *ContentHolder)
        ->Get<RankRewardUnit>()
        ->Init(title, argument, *reward);
}
