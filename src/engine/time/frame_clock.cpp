/*
 * Measures the time between frames and adds it up, scaled and unscaled; BeginFrame has to run once
 * per frame.
 */
#include "engine/time/frame_clock.h"

#include <algorithm>
#include <chrono>

double SteadyTime::Seconds() const {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

FrameClock::FrameClock(const TimeSource& source) : _source(source), _start(source.Seconds()), _lastFrame(_start) {}

void FrameClock::BeginFrame() {
    const double now = _source.Seconds();
    // A frame never counts as negative time, and a suspended one counts as zero.
    _unscaledDeltaTime = _suspended ? 0 : float(std::max(0.0, now - _lastFrame));
    _deltaTime = _unscaledDeltaTime * _scale;
    _lastFrame = now;
    _unscaledTime += _unscaledDeltaTime;
    _time += _deltaTime;
    ++_frameCount;
}

void FrameClock::Resume() {
    _suspended = false;
    // Without this, the next frame would include the time spent suspended.
    _lastFrame = _source.Seconds();
}
