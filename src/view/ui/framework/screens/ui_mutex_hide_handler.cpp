/*
 * Fades parts of the HUD in answer to events on the scene's bus. The static methods only send the
 * event; each handler compares the type with its own and keeps its own count of hides.
 */
#include "view/ui/framework/screens/ui_mutex_hide_handler.h"

#include "engine/base/scope.h"
#include "engine/motion/tweens.h"
#include "engine/ui/core/canvas_group.h"
#include "engine/ui/core/ui_tweens.h"

void UIMutexHideHandler::MutexHideUI(Scope& scene, MutexUIType type) {
    scene.Need<EventBus>().Ask<MUTEX_HIDE_UI>({type});
}

void UIMutexHideHandler::MutexShowUI(Scope& scene, MutexUIType type) {
    scene.Need<EventBus>().Ask<MUTEX_SHOW_UI>({type});
}

void UIMutexHideHandler::Created() {
    auto& events = GetScope().Need<EventBus>();
    events.Listen<MUTEX_HIDE_UI>(*this, [this](const MutexUITypeArg& hidden) {
        if (hidden.mutexType != UIType) return;
        ++_hideCount;
        Fade(false);
    });
    events.Listen<MUTEX_SHOW_UI>(*this, [this](const MutexUITypeArg& shown) {
        // After two hides, the first show leaves a count of 1 and the second fades the part in. A
        // surplus show is ignored, so it cannot cancel a later hide.
        if (shown.mutexType == UIType && _hideCount > 0 && --_hideCount == 0) Fade(true);
    });
}

void UIMutexHideHandler::Fade(bool shown) const {
    CanvasGroup& group = CanvasGroup::Of(GetObject());
    group.interactable = group.blocksRaycasts = shown;
    // Stops an unfinished fade, which would otherwise pull alpha the other way.
    GetScope().Need<Tweens>().Kill(group);
    UiTweens::Fade(group, shown ? 1 : 0, fadeTime);
}
