#include "meta/screens/progress/function_unlock_panel.h"
#include "screen_sheet/samples/sample_lists.h"
#include "sim/data/localization.h"

namespace {

void ShowNewLevel(Object& panel) {
    const auto& texts = panel.GetScope().Need<Localization>();
    panel.Get<FunctionUnlockPanel>()->Init("new_layer", {texts.GetDifficultyTitleByDifficulty(3), "10"});
}

}  // namespace

SampleList ProgressSamples() {
    return {
        {"function_unlock_panel", ShowNewLevel},
    };
}
