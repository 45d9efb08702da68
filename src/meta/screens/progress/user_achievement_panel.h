#pragma once

#include "engine/ui/controls/recycling_list.h"
#include "meta/screens/progress/tab_achievement_item.h"
#include "view/ui/widgets/lists/list_notice.h"
#include "view/ui/widgets/tabs/docker_button_group.h"

class UserAchievementPanel : public EUIBasePanel {
public:
    Ref<Object> tabs;
    Ref<RecyclingList> list;
    Ref<ListNotice> notice;  // Asks a signed-out player to sign in.

    // The first row that can be claimed. Null if there is none, or if it is out of view and `mayScroll` is false.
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
