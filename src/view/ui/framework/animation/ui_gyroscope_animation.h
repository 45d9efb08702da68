#pragma once

#include "engine/motion/curve.h"
#include "engine/object/component.h"

// Not used by the game yet. Shifts and tilts its element as the player turns his device.
class UIGyroscopeAnimation : public Component {
public:
    float MaxHoritonzalStrength = 40, MaxVerticalStrength = 30;  // More turning has no effect.
    float MoveDistance = 20, RotationAngle = 0;
    Curve AnimationCurve = Curve::Straight({{0, 0}, {1, 1}});

    RECORD(UIGyroscopeAnimation, MaxHoritonzalStrength, MaxVerticalStrength, MoveDistance, RotationAngle,
           AnimationCurve)

private:
    void Updated() override;

    Vector2 Turning() const;
    void Accumulate(Vector2 turning);
    float Shaped(float turned, float strength) const;

    Vector2 _turned;
    float _returnRate = 0;
    Vector3 _lastOffset, _lastAngles;
};
