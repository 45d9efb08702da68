#include "engine/screen/quick_taps.h"

#include <algorithm>

std::optional<Input> EndQuickTaps(Input& input) {
    const auto isTap = [](const Touch& touch) { return touch.phase == TouchPhase::Began && touch.lifted; };
    const bool mouseTaps = input.mousePressed && input.mouseLifted;
    if (!mouseTaps && std::ranges::none_of(input.touches, isTap)) return {};
    Input ends = input;
    ends.BeginFrame();
    if (mouseTaps) input.mouseHeld = input.mouseLifted = false;
    for (Touch& touch : input.touches) {
        if (isTap(touch)) touch.phase = TouchPhase::Ended;
    }
    return ends;
}
