/*
 * Releases a stream of icons from around the middle of the screen, as a routine that creates one,
 * aims it at the target and waits. Each icon then flies on its own, so several can be in the air
 * if the delay is short.
 */
#include "view/ui/widgets/flying/flying_icon_stream.h"

#include <utility>

#include "engine/random/random.h"
#include "engine/routine/routines.h"
#include "engine/screen/screen.h"
#include "engine/template/templates.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/widgets/flying/flying_icon.h"

namespace {

Vector3 NearMiddleOfScreen(Scope& scope) {
    constexpr int Spread = 100;
    const Screen& screen = scope.Need<Screen>();
    // On a screen 1920 wide, x falls between about 860 and 1060.
    const auto around = [&](int length) { return float(length / 2 + scope.Need<Random>().Int(-Spread, Spread)); };
    return {around(screen.Width()), around(screen.Height()), 0};
}

}  // namespace

void ShowFlyingIconScreenPosOnly(Scope& scope, int count, Ref<RectTransform> target, SpriteRef icon, float delay) {
    auto& views = scope.Need<EUIViewManager>();
    scope.Need<Routines>().Start(views, ShowFlyingIconScreenPosOnlyImp(views, count, target, std::move(icon), delay));
}

Routine ShowFlyingIconScreenPosOnlyImp(EUIViewManager& views, int count, Ref<RectTransform> target, SpriteRef icon,
                                       float delay) {
    // The target is checked again after each wait, so the stream ends early once it is gone.
    for (int released = 0; released < count && target; ++released) {
        Object& holder = views.PanelHolder();
        Scope& scope = holder.GetScope();
        const auto flying =
            scope.Need<Templates>().Instantiate("exp_flying_icon", holder)->Get<FlyingIconScreenPosOnly>();
        if (icon) flying->SetIcon(icon);
        flying->Init(NearMiddleOfScreen(scope), target, {});
        // Unscaled, so the stream keeps its pace while game time is slowed or stopped.
        co_await WaitUnscaled(delay);
    }
}
