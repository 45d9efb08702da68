#include "view/ui/widgets/hints/message_text.h"

#include <utility>

#include "engine/base/scope.h"
#include "engine/ui/core/ui_tweens.h"
#include "view/ui/framework/animation/ui_animation.h"

void MessageText::Started() {
    auto& tweens = GetScope().Need<Tweens>();
    CanvasGroup& group = CanvasGroup::Of(GetObject());
    group.alpha = 1;

    // From wherever the layout has put it by then.
    const auto slide = [this, slid = 0.0f](float distance) mutable {
        Object& holder = Holder->GetObject();
        holder.SetLocalPosition(holder.LocalPosition() + Vector3{distance - std::exchange(slid, distance), 0, 0});
    };
    tweens.Sequence(*this)
        .Append(UIAnimation::LerpColorImage(*BarImage, BornTime, {1, 1, 1, 1}, BarImage->GetColor(), 0))
        .Join(UIAnimation::FadeInWithScale(*Holder, BornTime, 0, {1.2f, 1, 1}, {1, 1, 1}, EaseKind::OutQuad))
        .Interval(ShowTime)
        .Append(UiTweens::Fade(group, 0, FadeTime))
        .Join(tweens.Run(*Holder, 0.0f, 100, FadeTime, slide))
        .Call([this] { GetObject().Destroy(); })
        .Unscaled();
}
