#include "view/ui/widgets/flying/flying_icon_stream.h"

#include <utility>

#include "engine/base/scope.h"
#include "engine/random/random.h"
#include "engine/routine/routines.h"
#include "engine/screen/screen.h"
#include "engine/template/templates.h"
#include "view/ui/widgets/flying/flying_icon.h"

namespace {

Vector3 NearMiddleOfScreen(Scope& scope) {
    constexpr int Spread = 100;
    const Screen& screen = scope.Need<Screen>();
    const auto around = [&](int length) { return float(length / 2 + scope.Need<Random>().Int(-Spread, Spread)); };
    return {around(screen.Width()), around(screen.Height()), 0};
}

}  // namespace

void ShowFlyingIconScreenPosOnly(Object& holder, int count, Ref<RectTransform> target, SpriteRef icon, float delay) {
    auto& routines = holder.GetScope().Need<Routines>();
    routines.Start(holder, ShowFlyingIconScreenPosOnlyImp(holder, count, target, std::move(icon), delay));
}

Routine ShowFlyingIconScreenPosOnlyImp(Ref<Object> holder, int count, Ref<RectTransform> target, SpriteRef icon,
                                       float delay) {
    for (int released = 0; released < count && target && holder; ++released) {
        Scope& scope = holder->GetScope();
        const auto flying =
            scope.Need<Templates>().Instantiate("exp_flying_icon", *holder)->Get<FlyingIconScreenPosOnly>();
        if (icon) flying->SetIcon(icon);
        flying->Init(NearMiddleOfScreen(scope), target, {});
        co_await WaitUnscaled(delay);
    }
}
