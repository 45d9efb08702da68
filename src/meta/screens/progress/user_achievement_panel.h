#pragma once

#include "engine/ui/controls/recycling_list.h"
#include "meta/screens/progress/tab_achievement_item.h"
#include "view/ui/widgets/lists/list_notice.h"
#include "view/ui/widgets/tabs/docker_button_group.h"

// What the player's matches have counted for good, a tab for each kind of thing.
class UserAchievementPanel : public EUIBasePanel {
public:
    Ref<Object> tabs;
    Ref<RecyclingList> list;
    Ref<ListNotice> notice;  // Without an account.

    // The row to claim first, to which it leads; null when there is none, or none in sight if it may not scroll.
    Ref<TabAchievementItem> FirstClaimable(bool mayScroll = true);

    RECORD_OF_BASE(UserAchievementPanel, EUIBasePanel, tabs, list, notice)

private:
    void OnAwake() override;
    void ShowAchievementListByType(AchievementType type);
    void UpdateCounts() const;
    int FindClaimableTab() const;  // -1 when there is none.

    std::vector<AchievementType> _achievementTypes;
    std::vector<AchievementData> _achievementList;
    DockerButtonGroup _dockerGroup;
};
