#pragma once

#include "engine/object/component.h"
#include "engine/random/random.h"
#include "engine/time/frame_clock.h"

// Shakes its object after a shock. Several shocks add up, but only up to a limit.
class CameraShake : public Component {
public:
    explicit CameraShake(const FrameClock& clock) : _clock(clock) {}

    // `value` is the strength of the shock, from 0 to 0.5.
    void InduceShake(float value);
    float Trauma() const { return _trauma; }

private:
    void Updated() override;

    const FrameClock& _clock;
    float _trauma = 0;
    float _seed = Random().Float(0, 1);
};
