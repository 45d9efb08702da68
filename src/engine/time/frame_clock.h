#pragma once

#include <cstdint>

// A monotonic clock, in seconds.
class TimeSource {
public:
    virtual ~TimeSource() = default;
    virtual double Seconds() const = 0;
};

class SteadyTime : public TimeSource {
public:
    double Seconds() const override;
};

// A clock that stands still until it is moved.
class ManualTime : public TimeSource {
public:
    double Seconds() const override { return _seconds; }
    void Advance(double seconds) { _seconds += seconds; }

private:
    double _seconds = 0;
};

// The clocks of the app. The match has a clock of its own.
class FrameClock {
public:
    explicit FrameClock(const TimeSource& source);

    void BeginFrame();

    // Changes the speed of Time and DeltaTime.
    void SetScale(float scale) { _scale = scale; }
    float Scale() const { return _scale; }

    double Time() const { return _time; }
    float DeltaTime() const { return _deltaTime; }
    double UnscaledTime() const { return _unscaledTime; }
    float UnscaledDeltaTime() const { return _unscaledDeltaTime; }

    // Time and UnscaledTime, rounded down to steps of 0.02 s.
    double FixedTime() const { return WholeSteps(_time); }
    double FixedUnscaledTime() const { return WholeSteps(_unscaledTime); }

    // Seconds since the start of the app. It also runs between frames and in the background.
    double RealTime() const { return _source.Seconds() - _start; }

    int64_t FrameCount() const { return _frameCount; }

    // Stops all clocks except RealTime while the app is in the background.
    void Suspend() { _suspended = true; }
    void Resume();

private:
    static double WholeSteps(double time) { return double(int64_t(time / 0.02 + 1e-6)) * 0.02; }

    const TimeSource& _source;
    double _start;
    double _lastFrame;
    double _time = 0, _unscaledTime = 0;
    float _deltaTime = 0, _unscaledDeltaTime = 0;
    float _scale = 1;
    int64_t _frameCount = 0;
    bool _suspended = false;
};
