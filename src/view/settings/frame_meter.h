#pragma once

// Measures the frames per second, every half second.
class FrameMeter {
public:
    // Call this once a frame. True when a measurement has ended.
    bool Count(double seconds) {
        if (_frames++ == 0) _began = seconds;
        if (seconds - _began < Interval) return false;
        _fps = float((_frames - 1) / (seconds - _began));
        _began = seconds;
        _frames = 1;
        return true;
    }

    float Fps() const { return _fps; }

private:
    static constexpr double Interval = 0.5;

    double _began = 0;
    int _frames = 0;  // Includes the frame in which the measurement began.
    float _fps = 0;
};
