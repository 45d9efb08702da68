#pragma once

#include "engine/ui/text/label.h"
#include "online/backend/division_messages.h"
#include "view/ui/framework/screens/eui_base_view.h"
#include "view/ui/widgets/items/reward_item_list_component.h"

class RankRewardUnit : public Component {
public:
    Ref<Label> TitleText;
    Ref<RewardItemListComponent> RewardShowComponent;

    void Init(std::string_view title, const std::string& argument, const GeneralReward& generalReward);

    RECORD(RankRewardUnit, TitleText, RewardShowComponent)
};

// Shows the rewards of a past ranking period. The player has received them already.
class RankRewardPanel : public EUIBasePanel {
public:
    Ref<Object> ContentHolder;

    void Init(const CheckDivisionRewardResponse& rewardResponse);

    RECORD_OF_BASE(RankRewardPanel, EUIBasePanel, ContentHolder)

private:
    void Add(const std::optional<GeneralReward>& reward, std::string_view title, const std::string& argument);
};
