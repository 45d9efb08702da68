#pragma once

#include <functional>

#include "engine/motion/tween.h"
#include "engine/object/component.h"
#include "engine/record/record.h"
#include "engine/ui/core/canvas_group.h"
#include "view/ui/framework/transitions/scene_change.h"

// Covers the screen, runs a callback behind the cover, and opens when the next scene is ready.
class SceneTransitionAnimation : public Component {
public:
    Ref<CanvasGroup> RootCanvasGroup;

    // Creates a cover in front of this scene and the next one.
    static SceneTransitionAnimation& Create(Scope& scope);

    // The durations are in seconds. With a `dieDuration` of 0, the cover stays until its object is destroyed.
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
