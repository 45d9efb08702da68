#include "meta/screens/progress/user_achievement_panel.h"

#include "engine/template/templates.h"
#include "online/backend/game_client_event.h"
#include "online/player/match_player.h"
#include "online/player/progress/achievement_manager.h"
#include "sim/data/tables/configurator.h"
#include "view/ui/widgets/basic/count_badge.h"

// It begins with the first kind of which something can be claimed.
void UserAchievementPanel::OnAwake() {
    const auto* achievements = PlayerScope(GetScope()).Find<AchievementManager>();
    if (!achievements) return notice->ShowEmpty("list_no_account");
    int first = -1;
    _achievementTypes = achievements->GetAchievememtTypes();
    for (const AchievementType type : _achievementTypes) {
        Object& tab = *GetScope().Need<Templates>().Instantiate("btn_achievement_tab", *tabs);
        tab.Child("label")->Get<Label>()->SetKey("achievement_type_" + std::to_string(int(type)));
        _dockerGroup.RegisterHandle(*tab.Get<Button>());
        if (first < 0 && achievements->GetCanReceiveRewardCount(type) > 0) first = tabs->ChildCount() - 1;
    }
    _dockerGroup.OnDockerIndexChanged.Listen(
        *this, [this](int index) { ShowAchievementListByType(_achievementTypes[size_t(index)]); });
    _dockerGroup.SetCurrentSelectIndex(std::max(first, 0));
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

Ref<TabAchievementItem> UserAchievementPanel::FirstClaimable() {
    const auto* achievements = PlayerScope(GetScope()).Find<AchievementManager>();
    for (int index = 0; achievements && index < list->Count(); ++index) {
        const AchievementData& data = _achievementList[size_t(index)];
        if (!IsClaimable(data.Find(*achievements), *data.Config)) continue;
        if (!list->RowAt(index)) list->ScrollToRow(index);
        return list->RowAt(index)->Get<TabAchievementItem>();
    }
    return {};
}
