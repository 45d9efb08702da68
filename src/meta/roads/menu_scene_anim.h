/*
 * Declares the components that fade the menu and the loading scene, with durations that can be set
 * in their records.
 */
#pragma once

#include "engine/motion/tween.h"
#include "engine/ui/core/canvas_group.h"
#include "engine/ui/core/image.h"

// Fades the menu in from black, and out before a match.
class MenuSceneAnim : public Component {
public:
    Ref<Image> imgBlackCover;
    Ref<CanvasGroup> canvasGroup;
    Ref<Object> UiBlocker;
    float transitionDuration = 0.3f;

    void CloseAnim();
    // MatchRoads waits this long after CloseAnim, so the next scene opens when the fade has ended.
    float GetTransitionDelayTime() const { return transitionDuration; }

    RECORD(MenuSceneAnim, imgBlackCover, canvasGroup, UiBlocker, transitionDuration)

private:
    void Created() override;
};

// Fades its scene in from transparent.
class LoadingSceneAnim : public Component {
public:
    Ref<CanvasGroup> canvasGroup;
    float duration = 0.5f;

    RECORD(LoadingSceneAnim, canvasGroup, duration)

private:
    void Created() override;
};
