#pragma once

#include <variant>

#include "engine/motion/tweens.h"
#include "engine/ui/core/image.h"

// The start or the end of a finger's movement.
struct GuideFingerTarget {
    std::variant<Vector3, Ref<Object>> place;
    float below = 0;  // The finger points this many pixels below the target.

    Vector3 GetUIPosition(Scope& scene) const;  // In pixels of the screen.
};

// A finger that presses down, moves to its goal and lets go, again and again.
class GuideMovingFinger : public Component {
public:
    GuideFingerTarget startTarget, endTarget;
    float delayTime = 0.5f, moveTime = 1, fadeTime = 0.5f;
    Ref<Image> finger;

    // Moves the finger from the child "start" to the child "end".
    void UseDefaultTarget();

    RECORD(GuideMovingFinger, delayTime, moveTime, fadeTime, finger)

private:
    void Updated() override;

    Vector3 _lastStartUIPosition, _lastEndUIPosition;
    TweenSequence _sequence;
};

class GuideTwoFingers : public Component {
public:
    float delayTime = 0.5f, moveTime = 1, fadeTime = 0.5f;
    Ref<Image> finger1, finger2;
    Ref<RectTransform> start1, end1, start2, end2;

    RECORD(GuideTwoFingers, delayTime, moveTime, fadeTime, finger1, finger2, start1, end1, start2, end2)

protected:
    void Play(Image& finger, std::vector<Vector3> way) const;
    static Vector3 At(const Ref<RectTransform>& point) { return point->GetObject().LocalPosition(); }
};

// Shows how to turn the map with two fingers.
class GuideFingerRotate : public GuideTwoFingers {
    void Started() override;

public:
    RECORD_OF_BASE(GuideFingerRotate, GuideTwoFingers)
};

class GuideFingerZoom : public GuideTwoFingers {
public:
    void ZoomIn() const;
    void ZoomOut() const;

    RECORD_OF_BASE(GuideFingerZoom, GuideTwoFingers)
};
