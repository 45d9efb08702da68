#include "meta/screens/progress/function_unlock_panel.h"
#include "screen_sheet/samples/sample_lists.h"
#include "sim/data/localization.h"
#include "view/ui/widgets/nodes/common_icon_node.h"

namespace {

void ShowNewLevel(Object& panel) {
    const auto& texts = panel.GetScope().Need<Localization>();
    panel.Get<FunctionUnlockPanel>()->Init("new_layer", {texts.GetDifficultyTitleByDifficulty(3), "10"});
}

void ShowTips(Object& view) { view.Get<AchievementTipsView>()->Init(SoldierIconNode(view.GetScope(), "heron_archer")); }

}  // namespace

SampleList ProgressSamples() {
    return {
        {"achievement_tips_view", ShowTips},
        {"common_icon_node",
         [](Object& tile) { tile.Get<CommonIconNode>()->Init(EnemyIconNode(tile.GetScope(), "enemy_0")); }},
        {"function_unlock_panel", ShowNewLevel},
    };
}
