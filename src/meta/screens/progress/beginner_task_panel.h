#pragma once

#include <string>

#include "meta/screens/progress/beginner_task_item.h"
#include "meta/screens/progress/beginner_task_tab.h"
#include "view/ui/framework/screens/eui_base_view.h"
#include "view/ui/widgets/lists/list_notice.h"

// The seven days of tasks for a new player.
class BeginnerTaskPanel : public EUIBasePanel {
public:
    Ref<Object> _tabHolder, _taskHolder;
    Ref<Object> day;  // The page's content. Hidden while `notice` is shown.
    Ref<Button> _finalRewardButton;
    Ref<UIAnimation> _finalRewardAnimation;
    Ref<Label> _finalRewardTitle, _finalRewardProgressText, _finalRewardButtonText;
    Ref<Image> _finalRewardIcon;
    Ref<ProgressBar> _finalRewardProgressBar;
    Ref<Object> _finalRewardCanCompleteTab, _finalRewardReciveTab;
    Ref<ListNotice> notice;  // Shown until the tasks are known.

    void OnClickTakeFinalReward();

    RECORD_OF_BASE(BeginnerTaskPanel, EUIBasePanel, _tabHolder, _taskHolder, day, _finalRewardButton,
                   _finalRewardAnimation, _finalRewardTitle, _finalRewardProgressText, _finalRewardButtonText,
                   _finalRewardIcon, _finalRewardProgressBar, _finalRewardCanCompleteTab, _finalRewardReciveTab, notice)
    HANDLERS(BeginnerTaskPanel, OnClickTakeFinalReward)

private:
    void OnAwake() override;
    void Updated() override;

    void Refresh();
    void ShowTabList() const;
    void ShowTaskList() const;
    void ShowFinalReward() const;
    std::string ObstacleToFinalReward() const;  // Why the day's reward cannot be taken, or empty.
    void OnClickTab(int day) const;

    int _dayIndex = -1;
    bool _isDayOpen = false;  // What CheckTaskDayOpen returned at the last refresh.
};
