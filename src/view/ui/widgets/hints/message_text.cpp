#include "view/ui/widgets/hints/message_text.h"

#include <utility>

#include "engine/base/scope.h"
#include "engine/time/frame_clock.h"
#include "engine/ui/core/ui_tweens.h"
#include "view/ui/framework/animation/ui_animation.h"
#include "view/ui/framework/screens/panel_system.h"

void MessageText::Started() {
    auto& tweens = GetScope().Need<Tweens>();
    CanvasGroup::Of(GetObject()).alpha = 1;
    tweens.Sequence(*this)
        .Append(UIAnimation::LerpColorImage(*BarImage, BornTime, {1, 1, 1, 1}, BarImage->GetColor(), 0))
        .Join(UIAnimation::FadeInWithScale(*Holder, BornTime, 0, {1.2f, 1, 1}, {1, 1, 1}, EaseKind::OutQuad))
        .Unscaled();
}

// Below a panel nobody reads it, and one may open at any moment.
void MessageText::Updated() {
    const auto* panels = GetScope().Find<PanelSystem>();
    const float stay = BornTime + ShowTime;
    if (_secondsInSight >= stay || (panels && panels->CurrentHasPanelShow())) return;
    _secondsInSight += GetScope().Need<FrameClock>().UnscaledDeltaTime();
    if (_secondsInSight >= stay) SlideAway();
}

void MessageText::SlideAway() {
    auto& tweens = GetScope().Need<Tweens>();
    // From wherever the layout has put it by then.
    const auto slide = [this, slid = 0.0f](float distance) mutable {
        Object& holder = Holder->GetObject();
        holder.SetLocalPosition(holder.LocalPosition() + Vector3{distance - std::exchange(slid, distance), 0, 0});
    };
    tweens.Sequence(*this)
        .Append(UiTweens::Fade(CanvasGroup::Of(GetObject()), 0, FadeTime))
        .Join(tweens.Run(*Holder, 0.0f, 100, FadeTime, slide))
        .Call([this] { GetObject().Destroy(); })
        .Unscaled();
}
