#include "view/battle/large_enemies/boss_show_time_view.h"

#include <fmt/format.h>

#include "engine/base/scope.h"
#include "engine/motion/tweens.h"
#include "engine/ui/core/canvas_group.h"
#include "engine/ui/core/ui_tweens.h"

void BossShowTimeView::Show(std::string_view bossKey, float seconds) {
    constexpr float AppearSeconds = 0.1f, VanishSeconds = 0.15f;
    BossAlertText->SetKey(fmt::format("boss_alert_{}", bossKey));
    BossToastText->SetKey(fmt::format("boss_toast_{}", bossKey));
    CanvasGroup& group = CanvasGroup::Of(GetObject());
    group.alpha = 0;
    UiTweens::Fade(group, 1, AppearSeconds);
    UiTweens::Fade(group, 0, VanishSeconds).Delay(seconds).OnComplete([this] { GetObject().Destroy(); });
}
