#include "view/ui/widgets/hints/message_text.h"

#include <utility>

#include "engine/base/scope.h"
#include "engine/time/frame_clock.h"
#include "engine/ui/core/ui_tweens.h"
#include "sim/core/game_timer.h"
#include "sim/match/match_view.h"
#include "view/ui/framework/animation/ui_animation.h"
#include "view/ui/framework/screens/panel_system.h"
#include "view/ui/widgets/hints/message_view.h"

void MessageText::Started() {
    _told = GetScope().Need<MatchView>().Read<GameTimer>().CurrentTime();
    auto& tweens = GetScope().Need<Tweens>();
    CanvasGroup::Of(GetObject()).alpha = 1;
    tweens.Sequence(*this)
        .Append(UIAnimation::LerpColorImage(*BarImage, BornTime, {1, 1, 1, 1}, BarImage->GetColor(), 0))
        .Join(UIAnimation::FadeInWithScale(*Holder, BornTime, 0, {1.2f, 1, 1}, {1, 1, 1}, EaseKind::OutQuad))
        .Unscaled();
}

void MessageText::Updated() {
    if (_isLeaving) return;
    if (IsInSight()) _secondsInSight += GetScope().Need<FrameClock>().UnscaledDeltaTime();
    const bool isOld = GetScope().Need<MatchView>().Read<GameTimer>().CurrentTime() > _told + Fix(MessageView::NewsFor);
    _isLeaving = isOld || _secondsInSight >= BornTime + ShowTime;
    if (_isLeaving) SlideAway();
}

// Whether the player can see the message. Always true after the match's end.
bool MessageText::IsInSight() const {
    const auto& panels = GetScope().Need<PanelSystem>();
    return panels.GameOver || (Holder->State().opacity > 0 && !panels.Covers(*Holder));
}

void MessageText::SlideAway() {
    auto& tweens = GetScope().Need<Tweens>();
    // Moves the entry away from the place that the layout gives it.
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
