#include "engine/template/register_all.h"
#include "meta/meta_components.h"
#include "meta/screens/progress/battle_pass_item.h"
#include "meta/screens/progress/beginner_task_panel.h"
#include "meta/screens/progress/function_unlock_panel.h"
#include "meta/screens/progress/user_achievement_panel.h"
#include "meta/screens/progress/user_attendance_panel.h"
#include "meta/screens/progress/user_battle_pass_panel.h"
#include "meta/screens/progress/user_level_panel.h"

void RegisterProgressScreens(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<BattlePassItem, BeginnerTaskItem, BeginnerTaskPanel, BeginnerTaskTab, FunctionUnlockPanel,
                LevelPanelItem, TabAchievementItem, UIAttendanceRewardItem, UserAchievementPanel, UserAttendancePanel,
                UserBattlePassPanel, UserLevelPanel>(components, handlers);
}
