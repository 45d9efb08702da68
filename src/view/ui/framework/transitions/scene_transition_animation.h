#pragma once

#include <functional>

#include "engine/motion/tween.h"
#include "engine/object/component.h"
#include "engine/record/record.h"
#include "engine/ui/core/canvas_group.h"
#include "view/ui/framework/transitions/scene_change.h"

// A cover that closes over the screen, lets something happen behind it, and opens when the next scene stands. In a
// match the view draws back meanwhile.
class SceneTransitionAnimation : public Component {
public:
    Ref<CanvasGroup> RootCanvasGroup;

    // In front of everything, also of the next scene.
    static SceneTransitionAnimation& Create(Scope& scope);

    // With a `dieDuration` of 0 it stays closed, and ends with its scene.
    void Init(float bornDuration, float dieDuration, std::function<void()> onBornComplete,
              std::function<void()> onDestroy = {});

    RECORD(SceneTransitionAnimation, RootCanvasGroup)

private:
    void Updated() override;
    void DrawViewBack(float seconds);
    void Open();

    std::function<void()> _onDestroy;
    float _dieDuration = 0;
    SceneChange _change;
};
