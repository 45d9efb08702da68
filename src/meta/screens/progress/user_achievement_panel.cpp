#include "meta/screens/progress/user_achievement_panel.h"

#include <algorithm>

#include "engine/template/templates.h"
#include "online/backend/game_client_event.h"
#include "online/player/match_player.h"
#include "online/player/progress/achievement_manager.h"
#include "sim/data/tables/configurator.h"
#include "view/ui/widgets/basic/count_badge.h"

void UserAchievementPanel::OnAwake() {
    const auto* achievements = PlayerScope(GetScope()).Find<AchievementManager>();
    if (!achievements) return notice->ShowEmpty("list_no_account");
    _achievementTypes = achievements->GetAchievememtTypes();
    for (const AchievementType type : _achievementTypes) {
        Object& tab = *GetScope().Need<Templates>().Instantiate("btn_achievement_tab", *tabs);
        tab.Child("label")->Get<Label>()->SetKey("achievement_type_" + std::to_string(int(type)));
        _dockerGroup.RegisterHandle(*tab.Get<Button>());
    }
    _dockerGroup.OnDockerIndexChanged.Listen(
        *this, [this](int index) { ShowAchievementListByType(_achievementTypes[size_t(index)]); });
    _dockerGroup.SetCurrentSelectIndex(std::max(FindClaimableTab(), 0));
    PlayerScope(GetScope()).Need<GameClientEvent>().OnAchievementChanged.Listen(*this, [this] {
        UpdateCounts();
        list->Refresh();
    });
    UpdateCounts();
}

void UserAchievementPanel::ShowAchievementListByType(AchievementType type) {
    Scope& player = PlayerScope(GetScope());
    _achievementList = GetAchievementList(player.Need<Configurator>(), player.Need<AchievementManager>(), type);
    list->SetRows(int(_achievementList.size()), [this](int index, Object& row) {
        row.Get<TabAchievementItem>()->Init(_achievementList[size_t(index)]);
    });
    list->ScrollToRow(0);
}

void UserAchievementPanel::UpdateCounts() const {
    const auto& achievements = PlayerScope(GetScope()).Need<AchievementManager>();
    for (int index = 0; index < tabs->ChildCount(); ++index) {
        const int count = achievements.GetCanReceiveRewardCount(_achievementTypes[size_t(index)]);
        tabs->Child(index)->GetWithin<CountBadge>()->SetCount(count);
    }
}

// The open tab if something can be claimed there, otherwise the first tab with something to claim.
int UserAchievementPanel::FindClaimableTab() const {
    const auto& achievements = PlayerScope(GetScope()).Need<AchievementManager>();
    const auto isClaimable = [&](AchievementType type) { return achievements.GetCanReceiveRewardCount(type) > 0; };
    const int open = _dockerGroup.GetCurrentSelectIndex();
    if (open >= 0 && isClaimable(_achievementTypes[size_t(open)])) return open;
    const auto first = std::ranges::find_if(_achievementTypes, isClaimable);
    return first == _achievementTypes.end() ? -1 : int(first - _achievementTypes.begin());
}

Ref<TabAchievementItem> UserAchievementPanel::FirstClaimable(bool mayScroll) {
    const auto* achievements = PlayerScope(GetScope()).Find<AchievementManager>();
    const int tab = achievements ? FindClaimableTab() : -1;
    if (tab < 0 || (!mayScroll && tab != _dockerGroup.GetCurrentSelectIndex())) return {};
    _dockerGroup.SetCurrentSelectIndex(tab);
    const auto first = std::ranges::find_if(_achievementList, [&](const AchievementData& data) {
        return IsClaimable(data.Find(*achievements), *data.Config);
    });
    if (first == _achievementList.end()) return {};
    const int index = int(first - _achievementList.begin());
    if (mayScroll && !list->RowAt(index)) list->ScrollToRow(index);
    const Ref<Object> row = list->RowAt(index);
    return row ? row->Get<TabAchievementItem>() : Ref<TabAchievementItem>();
}
