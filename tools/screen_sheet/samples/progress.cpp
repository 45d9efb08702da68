#include <set>
#include <tuple>

#include "engine/template/templates.h"
#include "meta/screens/progress/function_unlock_panel.h"
#include "meta/screens/progress/user_achievement_panel.h"
#include "online/player/progress/achievement_manager.h"
#include "screen_sheet/samples/sample_lists.h"
#include "sim/data/localization.h"
#include "sim/data/tables/configurator.h"
#include "view/ui/widgets/nodes/common_icon_node.h"

namespace {

void ShowNewLevel(Object& panel) {
    const auto& texts = panel.GetScope().Need<Localization>();
    panel.Get<FunctionUnlockPanel>()->Init("new_layer", {texts.GetDifficultyTitleByDifficulty(3), "10"});
}

template <int Tab>
void OpenTab(Object& page) {
    page.FindWithin("tabs")->Child(Tab)->Get<Button>()->onClick.Raise();
}

// All kinds of things, and all that can become of an achievement.
void ShowNodes(Object& page) {
    Scope& scope = page.GetScope();
    const auto add = [&](const char* holder, const char* key) -> Object& {
        return *scope.Need<Templates>().Instantiate(key, *page.FindWithin(holder));
    };
    for (IconNode node : {MapIconNode(scope, "forest"), GameBuffIconNode(scope, 1), LeaderBuffIconNode(scope, 1),
                          SoldierIconNode(scope, "oak_warden"), HeroIconNode(scope, 1), EnemyIconNode(scope, "enemy_0"),
                          BuildingIconNode(scope, 0)})
        add("nodes", "common_icon_node").Get<CommonIconNode>()->Init(std::move(node));

    const auto* achievements = scope.Find<AchievementManager>();
    std::set<std::tuple<bool, bool, bool>> seen;
    for (int type = 0; achievements && type < 6; ++type) {
        for (const AchievementData& data :
             GetAchievementList(scope.Need<Configurator>(), *achievements, AchievementType(type))) {
            const UserAchievement* state = data.Find(*achievements);
            if (seen.insert({state, state && state->Received, IsClaimable(state, *data.Config)}).second)
                add("rows", "tab_achievement_item").Get<TabAchievementItem>()->Init(data);
        }
    }
}

void ShowTips(Object& view) { view.Get<AchievementTipsView>()->Init(SoldierIconNode(view.GetScope(), "heron_archer")); }
void ShowBuffTips(Object& view) { view.Get<AchievementTipsView>()->Init(GameBuffIconNode(view.GetScope(), 1)); }

void ShowLongTips(Object& view) {
    IconNode node = HeroIconNode(view.GetScope(), 2);
    for (int time = 0; time < 4; ++time) node.tips += "\n" + node.tips;
    view.Get<AchievementTipsView>()->Init(node);
}

}  // namespace

SampleList ProgressSamples() {
    return {
        {"achievement_panel:buildings", OpenTab<5>},
        {"achievement_panel:enemies", OpenTab<3>},
        {"achievement_tips_view", ShowTips},
        {"achievement_tips_view:buff", ShowBuffTips},
        {"achievement_tips_view:long", ShowLongTips},
        {"function_unlock_panel", ShowNewLevel},
        {"sample_nodes", ShowNodes},
    };
}
