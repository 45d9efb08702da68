/*
 * Fades a dark cover in and out and passes taps on its two buttons to one callback. At rest the
 * cover has a scale of zero. The canvas group takes or releases input as soon as a fade starts,
 * not when it ends.
 */
#include "view/ui/framework/screens/panel_black_cover.h"

#include "engine/base/scope.h"
#include "engine/motion/tweens.h"
#include "engine/ui/core/ui_tweens.h"
#include "view/ui/framework/screens/double_tap_guard.h"

void PanelBlackCover::RefreshClickListener(std::function<void()> call) {
    closeBtnHolder->SetLocalScale(call ? Vector3{1, 1, 1} : Vector3{});
    for (const Ref<Button>& button : {blackCoverBtn, closeBtn}) {
        button->SetInteractable(bool(call), "panel_choose_first");
        button->onClick.Listen(*this, call);
    }
}

void PanelBlackCover::Show() {
    Fade(true, fadeInTime);
    GetObject().SetLocalScale({1, 1, 1});
    if (const auto guard = GetObject().Get<DoubleTapGuard>()) guard->Arm();
}

void PanelBlackCover::Hide() {
    Fade(false, fadeOutTime).OnComplete([this] { GetObject().SetLocalScale({}); });
}

void PanelBlackCover::Created() {
    canvasGroup->alpha = 0;
    canvasGroup->interactable = canvasGroup->blocksRaycasts = false;
    GetObject().SetLocalScale({});
}

Tween PanelBlackCover::Fade(bool shown, float seconds) const {
    canvasGroup->interactable = canvasGroup->blocksRaycasts = shown;
    // Without this, a new fade would compete with the old one for alpha, and the pending step of
    // Hide could set the scale to zero after a new Show.
    GetScope().Need<Tweens>().Kill(*canvasGroup);
    return UiTweens::Fade(*canvasGroup, shown ? 1 : 0, seconds);
}
