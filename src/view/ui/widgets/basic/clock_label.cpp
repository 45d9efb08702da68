#include "view/ui/widgets/basic/clock_label.h"

#include "engine/base/scope.h"
#include "engine/time/frame_clock.h"

void ClockLabel::Follow(std::function<std::string()> text) {
    _text = std::move(text);
    _lastUpdate = GetScope().Need<FrameClock>().RealTime();
    GetObject().Get<Label>()->SetText(_text());
}

void ClockLabel::Updated() {
    const double now = GetScope().Need<FrameClock>().RealTime();
    if (!_text || now < _lastUpdate + 1) return;
    _lastUpdate = now;
    GetObject().Get<Label>()->SetText(_text());
}
