#pragma once

#include "engine/math/quaternion.h"
#include "engine/object/component.h"
#include "engine/record/record.h"
#include "engine/ui/core/canvas_group.h"
#include "view/ui/framework/transitions/scene_change.h"

// Takes its object along into the next scene, and destroys it there a little later.
class TransitionAnim : public Component {
public:
    float lifetime_after_transition = 0;  // Seconds.

    RECORD(TransitionAnim, lifetime_after_transition)

protected:
    void Started() override;
    void Updated() override;

    virtual void TransitionComplete() {}  // Called when the next scene has begun.
    virtual void LoadComplete();          // Called a moment after TransitionComplete.

private:
    SceneChange _change;
};

// Not used by the game yet. Takes an element along into the next scene, where it fades.
class UITransitionAnim : public TransitionAnim {
public:
    Ref<CanvasGroup> canvas;
    float delay_time = 0, fade_duration = 0;

    RECORD_OF_BASE(UITransitionAnim, TransitionAnim, canvas, delay_time, fade_duration)

private:
    void LoadComplete() override;
};

// Not used by the game yet. Takes a thing of the world along into the next scene.
class SceneObjectTransitionAnim : public TransitionAnim {
public:
    bool need_restore_transform_after = false;

    RECORD_OF_BASE(SceneObjectTransitionAnim, TransitionAnim, need_restore_transform_after)

private:
    void Started() override;
    void TransitionComplete() override;

    Vector3 _relativePosition;
    Quaternion _relativeRotation;
};
