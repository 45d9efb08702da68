/*
 * Turns pointer presses into a pair of reports: true after the hold time, false at the release.
 * With 1.5 s, letting go after 1 s reports nothing.
 */
#include "meta/windows/kit/long_touch.h"

#include <utility>

#include "engine/base/scope.h"
#include "engine/motion/tweens.h"

bool LongTouch::Takes(PointerEvent event, const PointerData&) const {
    return event == PointerEvent::Down || event == PointerEvent::Up;
}

void LongTouch::OnPointer(PointerEvent event, const PointerData&) {
    LetGo();
    if (event != PointerEvent::Down) return;
    const auto report = [this] {
        _longTouched = true;
        onLongTouch.Raise(true);
    };
    if (touchSeconds <= 0) return report();
    _touching = GetScope().Need<Tweens>().After(*this, touchSeconds, report).Unscaled();
}

void LongTouch::LetGo() {
    _touching.Kill();
    // Clears the flag before raising, so a listener that disables this component causes no second
    // report.
    if (std::exchange(_longTouched, false)) onLongTouch.Raise(false);
}
