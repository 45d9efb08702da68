#include "view/panels/choices/level_up_tab_animation.h"

#include "engine/text/numbers.h"
#include "engine/ui/core/ui_tweens.h"

namespace {

constexpr float TabSeconds = 0.15f;
constexpr Vector3 WholeTab = {1, 1, 1}, FoldedTab = {0, 1, 1};

}  // namespace

// Scales the tab instead of resizing it: in a narrower box, the texts would wrap differently.
void LevelUpTabAnimation::PlayBornAnimation() {
    GetTweens().Kill(*container);
    if (Miscs::Approximately(startSizeDelta, Vector2{1, 1})) return;
    FadeInWithScale(*container, TabSeconds, 0, {startSizeDelta.x, startSizeDelta.y, 1}, WholeTab, EaseKind::OutSine);
}

void LevelUpTabAnimation::PlaySpecialAnimation1() {
    UnfoldMark(true);
    Spring(1.5f);
}

void LevelUpTabAnimation::PlaySpecialAnimation2() {
    GetTweens().Complete(*container);
    UnfoldMark(false);
}

void LevelUpTabAnimation::PlayInteractAnimation() {
    UiTweens::Fade(*confirmTab, 0, TabSeconds).Eased(EaseKind::InCubic);
    FadeInWithScale(confirmTab->GetRectTransform(), TabSeconds, 0, confirmStartScale, confirmEndScale,
                    EaseKind::OutCubic);
    Spring(0.8f);
}

void LevelUpTabAnimation::UnfoldMark(bool shown) const {
    GetTweens().Kill(*selectedTab);
    FadeInWithScale(*selectedTab, TabSeconds, 0, shown ? FoldedTab : WholeTab, shown ? WholeTab : FoldedTab,
                    EaseKind::OutCubic);
}

void LevelUpTabAnimation::Spring(float startScale) const {
    GetTweens().Complete(*container);
    FadeInWithScale(*container, TabSeconds, 0, Vector3{1, 1, 1} * startScale, WholeTab, EaseKind::OutCubic);
}
