/*
 * Shows a loading window under a parent and finds it again by its name, so repeated calls share
 * one window per parent and key. Each call restarts the countdown, which ends in Hide. Spinner and
 * countdown use unscaled time and keep running while the match is paused.
 */
#include "view/ui/framework/screens/ui_loading.h"

#include "engine/base/scope.h"
#include "engine/motion/tweens.h"
#include "engine/template/templates.h"
#include "engine/time/frame_clock.h"
#include "engine/ui/core/canvas_group.h"
#include "engine/ui/core/ui_tweens.h"

namespace {

constexpr float LoadingFadeSeconds = 0.15f, SpinnerDegreesPerSecond = -300;

}  // namespace

void UILoading::ShowLoadingWindow(Object& parent, float destroyTime, const char* key) {
    Ref<Object> window = parent.Child(key);
    if (!window) {
        window = parent.GetScope().Need<Templates>().Instantiate(key, parent);
        window->name = key;
        window->Get<UILoading>()->Appear();
    }
    window->Get<UILoading>()->CountDown(destroyTime);
}

void UILoading::HideLoadingWindow(Object& parent, const char* key) {
    if (const Ref<Object> window = parent.Child(key)) window->Get<UILoading>()->Hide();
}

void UILoading::Updated() {
    // At 300 degrees per second, a full turn takes 1.2 seconds.
    spinner->TurnAround(spinner->Position(), {0, 0, 1},
                        SpinnerDegreesPerSecond * GetScope().Need<FrameClock>().UnscaledDeltaTime());
}

void UILoading::Appear() {
    CanvasGroup& group = CanvasGroup::Of(GetObject());
    group.alpha = 0;
    UiTweens::Fade(group, 1, LoadingFadeSeconds).Delay(showLatency);
}

void UILoading::CountDown(float seconds) {
    // The old countdown ends even if the new time is negative. A call with 5 and then one with -1
    // leaves the window open until it is hidden explicitly.
    _countdown.Kill();
    if (seconds < 0) return;
    _countdown = GetScope().Need<Tweens>().After(*this, seconds, [this] { Hide(); }).Unscaled();
}

// Clears the name, so that ShowLoadingWindow does not find this window while it is being destroyed.
void UILoading::Hide() {
    GetObject().name.clear();
    GetObject().Destroy();
}
