#include "view/ui/framework/animation/ui_text_counter.h"

#include <fmt/format.h>

#include "engine/base/scope.h"
#include "engine/motion/tweens.h"
#include "engine/ui/core/ui_tweens.h"
#include "sim/data/text_colors.h"

void UITextCounter::DoCounter(float delay, float animationTime, int from, int to, std::function<void()> onComplete) {
    if (_sequence.Active()) from += _currentCount;
    _sequence.Kill();
    const auto show = [this, rises = from >= 0](int count) {
        _currentCount = count;
        Text->SetText(Miscs::SetEnoughColor(fmt::format("{}{}", rises ? "+" : "", count), rises));
    };
    show(from);
    Text->GetObject().SetLocalScale({2, 2, 2});

    auto& tweens = GetScope().Need<Tweens>();
    _sequence = tweens.Sequence(*this)
                    .Interval(delay)
                    .Insert(0, UiTweens::Scale(Text->GetRectTransform(), 1, 0.3f).Eased(EaseKind::InOutBack))
                    .Append(tweens.Run(*this, from, to, animationTime, show).Eased(EaseKind::Linear))
                    .Unscaled();
    _sequence.OnComplete([this, onComplete = std::move(onComplete)] {
        _currentCount = 0;
        if (onComplete) onComplete();
        GetObject().Destroy();
    });
}
