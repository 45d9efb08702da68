#include "meta/screens/players/division_info_changed_panel.h"

#include <fmt/format.h>

#include "meta/screens/players/rank_reward_panel.h"
#include "online/player/match_player.h"
#include "online/player/players/user_division.h"
#include "sim/data/localization.h"
#include "view/resources/prefab_manager.h"
#include "view/ui/framework/screens/unasked_screens.h"

void DivisionInfoChangedPanel::Init(int changedDivisionScore, const CheckDivisionRewardResponse& rewardResponse) {
    const auto& info = PlayerScope(GetScope()).Need<UserDivision>().DivisionInfo();
    const int division = info ? info->Division : 1;
    divisionScoreChangedText->SetText(fmt::format("{:+}", changedDivisionScore));
    divisionIcon->SetSprite(GetScope().Need<PrefabManager>().GetDivisionIconSprite(division - 1));
    divisionName->SetText(GetScope().Need<Localization>().GetDivisionNameByDivision(division));
    uiAnim->PlayShowAnimation();
    if (!rewardResponse.HaveReward) return;

    // Shows the rewards once no other screen is open.
    auto& app = GetScope().Need<App>();
    app.Get<UnaskedScreens>().AddFirst([&views = app.Need<EUIViewManager>(), news = rewardResponse] {
        return views.Show<RankRewardPanel>("rank_reward_panel", news);
    });
}
