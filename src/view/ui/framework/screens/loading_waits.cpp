/*
 * Merges overlapping waits into one loading window under one parent. Begin and End change the
 * list, and Refresh then drops expired waits and shows or hides the window to suit the rest.
 */
#include "view/ui/framework/screens/loading_waits.h"

#include <algorithm>
#include <iterator>

#include "engine/time/frame_clock.h"
#include "online/platform/kit/common_ui_util.h"

LoadingWaits::LoadingWaits(Scope& app) : _windows(app.Get<CommonUiUtil>()), _clock(app.Need<FrameClock>()) {}

void LoadingWaits::Begin(const OwnerRef& waiter, float seconds, Object& parent) {
    if (!_parent) _waits.clear();  // The old scene is gone, and its loading window too.
    // Only one parent is remembered, so the window under the previous one must be hidden before it
    // is replaced.
    if (_parent && _parent != Ref(parent)) _windows.HideLoadingWindow(_parent);
    _parent = parent;
    _waits.push_back({waiter, _clock.UnscaledTime() + seconds});
    Refresh();
}

void LoadingWaits::End(const OwnerRef& waiter) {
    const auto latest = std::ranges::find(_waits.rbegin(), _waits.rend(), waiter, &Wait::waiter);
    // The base of a reverse iterator lies one element further on, so it takes a step to erase the
    // match itself.
    if (latest != _waits.rend()) _waits.erase(std::next(latest).base());
    Refresh();
}

bool LoadingWaits::IsAnyLeft() const {
    return _parent &&
           std::ranges::any_of(_waits, [now = _clock.UnscaledTime()](const Wait& wait) { return wait.endTime > now; });
}

void LoadingWaits::Refresh() {
    const double now = _clock.UnscaledTime();
    std::erase_if(_waits, [&](const Wait& wait) { return wait.endTime <= now; });
    if (_waits.empty() || !_parent) return _windows.HideLoadingWindow(_parent);
    // The longest wait decides: at time 10, waits that end at 12 and 15 ask for 5 seconds.
    _windows.ShowLoadingWindow({_parent, float(std::ranges::max(_waits, {}, &Wait::endTime).endTime - now)});
}
