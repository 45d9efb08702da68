/*
 * Plays the sprites in a routine that restarts whenever the component is enabled.
 */
#include "meta/windows/kit/simple_animator.h"

#include "engine/base/scope.h"

void SimpleAnimator::RunAnim() {
    _running.Stop();
    // Without sprites, a repeating Animator would loop forever without reaching a wait.
    if (!sprites.empty()) _running = GetScope().Need<Routines>().Start(*this, Animator());
}

Routine SimpleAnimator::Animator() {
    do {
        for (size_t next = 0; next < sprites.size(); ++next) {
            image->SetSprite(sprites[next]);
            co_await Wait(interval);
        }
    } while (isRepeat);
}
