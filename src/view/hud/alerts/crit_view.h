#pragma once

#include "engine/motion/ease.h"
#include "engine/ui/core/canvas_group.h"
#include "engine/ui/text/label.h"
#include "view/ui/widgets/followers/ui_scene_follower.h"

// Shows the damage of a critical hit.
class CritView : public Component {
public:
    Ref<CanvasGroup> canvasGroup;
    Ref<Label> Text;
    Ref<RectTransform> MovingHolder;
    float ShowingDelayMax = 0.1f, MovingDelay = 0.4f, MovingDuration = 0.5f;  // Seconds.
    float MovingDistance = 40;
    EaseKind AnimationEase = EaseKind::InQuad;

    void Init(int value, Vector3 position, Vector3 offset, float delay);

    // Shows a view for each critical hit from now on, except while the match catches up.
    static void ShowCrits(Scope& scene);

    RECORD(CritView, canvasGroup, Text, MovingHolder, ShowingDelayMax, MovingDelay, MovingDuration, MovingDistance,
           AnimationEase)

private:
    void Started() override;

    float _delay = 0;
};
