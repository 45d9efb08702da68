#pragma once

#include <functional>

#include "engine/motion/ease.h"
#include "engine/ui/core/image.h"

// The icon of a gain: it pops out of its source and flies into its counter, in unscaled time.
class FlyingIconBase : public Component {
public:
    Ref<RectTransform> flying_rect;  // The child that shows the icon.
    float drop_time = 0.35f, drop_distance = 56;
    EaseKind drop_ease = EaseKind::OutCubic;
    float flying_speed = 1000;  // Pixels a second.
    float flying_time_min = 0.3f, flying_time_max = 1;
    EaseKind flying_ease = EaseKind::InQuad;
    float end_scale = 1.2f, end_time = 0.2f;  // The target jumps to this scale, and shrinks back in this time.

    RECORD(FlyingIconBase, flying_rect, drop_time, drop_distance, drop_ease, flying_speed, flying_time_min,
           flying_time_max, flying_ease, end_scale, end_time)

protected:
    void AimAt(Ref<RectTransform> target, Vector3 endOffset);

private:
    virtual void OnTakeOff() {}
    virtual void OnArrival() = 0;

    void Created() override;
    void Started() override;
    void Fly();
    void Arrive();

    Ref<RectTransform> _endTrans;
    Vector3 _endOffset;
    Vector3 _fullScale;
};

// A flying icon that starts over a point of the world.
class FlyingIcon : public FlyingIconBase {
public:
    void Init(Ref<RectTransform> target, Vector3 startWorldPosition, Vector3 startOffset, Vector3 endOffset);

private:
    void OnTakeOff() override;
    void OnArrival() override;
};

class FlyingIconScreenPosOnly : public FlyingIconBase {
public:
    Ref<Image> IconImage;
    std::function<void()> OnComplete;

    void Init(Vector3 startScreenPosition, Ref<RectTransform> target, Vector3 endOffset);
    void SetIcon(SpriteRef icon);

    RECORD_OF_BASE(FlyingIconScreenPosOnly, FlyingIconBase, IconImage)

private:
    void OnArrival() override;
};
