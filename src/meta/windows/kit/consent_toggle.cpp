/*
 * Guards an action behind a toggle: callers ask IsGiven and stop if it is false, while the toggle
 * itself shows the player what is missing.
 */
#include "meta/windows/kit/consent_toggle.h"

#include "engine/base/scope.h"
#include "engine/motion/tweens.h"

void ConsentToggle::Created() {
    frame->SetActive(false);
    toggle->onValueChanged.Listen(*this, [this](bool on) {
        if (on) frame->SetActive(false);
    });
}

bool ConsentToggle::IsGiven() {
    if (!GetObject().IsActive() || toggle->IsOn()) return true;
    // Repeated clicks do not restart or stack the animation while it runs.
    if (!_shake.Active()) TwinkleRedStroke();
    return false;
}

void ConsentToggle::TwinkleRedStroke() {
    constexpr int Jolts = 6, Blinks = 3;
    constexpr float JoltSeconds = 0.03f, BlinkSeconds = 0.2f;
    const Ref<RectTransform> element = shaken ? shaken : RectTransform::Of(GetObject());
    const auto place = [element] { return element->GetObject().LocalPosition(); };
    const auto put = [element](Vector3 position) { element->GetObject().SetLocalPosition(position); };
    auto& tweens = GetScope().Need<Tweens>();
    // Shakes for 6 * 0.03 = 0.18 s, then blinks 3 times for 0.4 s each, about 1.4 s in all.
    TweenSequence shake = tweens.Sequence(*this).Append(
        tweens.Shake(*this, place, put, {strength, strength, 0}, 1 / JoltSeconds, Jolts * JoltSeconds, false));
    for (int blink = 0; blink < Blinks; ++blink) {
        shake.Call([this] { frame->SetActive(false); }).Interval(BlinkSeconds);
        // Reads the toggle anew, so agreeing during the blinking keeps the frame hidden. Otherwise
        // it stays visible at the end.
        shake.Call([this] { frame->SetActive(!toggle->IsOn()); }).Interval(BlinkSeconds);
    }
    _shake = shake.Unscaled();
}
