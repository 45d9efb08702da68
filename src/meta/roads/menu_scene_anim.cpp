/*
 * Starts the fades of both scenes. Each Created sets the start value first, because its tween is
 * given only a target and a duration.
 */
#include "meta/roads/menu_scene_anim.h"

#include "engine/ui/core/ui_tweens.h"

void MenuSceneAnim::Created() {
    constexpr float BrightenSeconds = 0.3f;
    imgBlackCover->SetColor({0, 0, 0, 1});
    UiTweens::Tint(*imgBlackCover, {0, 0, 0, 0}, BrightenSeconds);
}

void MenuSceneAnim::CloseAnim() {
    UiBlocker->SetActive(true);
    UiTweens::Fade(*canvasGroup, 0, transitionDuration);
}

void LoadingSceneAnim::Created() {
    canvasGroup->alpha = 0;
    UiTweens::Fade(*canvasGroup, 1, duration);
}
