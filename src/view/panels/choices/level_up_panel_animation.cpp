#include "view/panels/choices/level_up_panel_animation.h"

#include "engine/ui/core/ui_tweens.h"

namespace {

constexpr Color Unseen = {0, 0, 0, 0};

}  // namespace

void LevelUpPanelAnimation::PlayBornAnimation() {
    SimplePanelAnimation::PlayBornAnimation();
    if (levelUpPanelModule.p1CanvasGroup) levelUpPanelModule.p1CanvasGroup->alpha = 0;
    levelUpPanelModule.itemCanvasGroup->alpha = 0;
    roleModule.roleImage->SetColor(Unseen);

    const TweenSequence opening = NewSequence().Interval(bornBasicModule.delay);
    if (openningModule.active) {
        const auto& [active, card, content, fade, stay] = openningModule;
        card->alpha = content->alpha = 0;
        opening.Append(UiTweens::Fade(*card, 1, fade)).Interval(stay);
        opening.Append(UiTweens::Fade(*card, 0, fade)).Join(UiTweens::Fade(*content, 1, fade));
    }
    opening.OnComplete([this] {
        _isBornComplete = true;
        if (_isShowWanted) ShowCards();
    });
}

void LevelUpPanelAnimation::PlayShowAnimation() {
    _isShowWanted = true;
    if (_isBornComplete) ShowCards();
}

void LevelUpPanelAnimation::ShowCards() {
    const LevelUpPanelModule& panel = levelUpPanelModule;
    panel.itemCanvasGroup->alpha = 1;
    const TweenSequence show = NewSequence();
    show.Append(ShowItemsSequentiallyByAnimator(*panel.itemHolder, 0, 0.1f, "Born", false));
    if (panel.paidCanvasGroup) show.Join(UiTweens::Fade(*panel.paidCanvasGroup, 0, panel.p1FadeInDuration));
    if (panel.p1CanvasGroup) show.Join(UiTweens::Fade(*panel.p1CanvasGroup, 1, panel.p1FadeInDuration));

    RectTransform& role = roleModule.roleImage->GetRectTransform();
    const Vector2 rest = role.AnchoredPosition();
    role.SetAnchoredPosition(rest - Vector2{roleModule.moveDistance, 0});
    show.Join(LerpColorImage(*roleModule.roleImage, roleModule.duration, Unseen, Color{}, 0)).Join(MoveRole(rest.x));
}

void LevelUpPanelAnimation::PlaySpecialAnimation1() {
    const LevelUpPanelModule& panel = levelUpPanelModule;
    if (panel.p1CanvasGroup) {
        GetTweens().Kill(*panel.p1CanvasGroup);
        panel.p1CanvasGroup->blocksRaycasts = true;
        FadeInCanvasGroup(*panel.p1CanvasGroup, panel.p1FadeInDuration, 0, 0, 1);
    }
    if (panel.p2CanvasGroup) TurnPage(*panel.p2CanvasGroup, false, panel.p2FadeOutDuration);
}

void LevelUpPanelAnimation::PlaySpecialAnimation2() {
    const LevelUpPanelModule& panel = levelUpPanelModule;
    if (panel.p2CanvasGroup) TurnPage(*panel.p2CanvasGroup, true, panel.p2FadeInDuration);
    if (panel.p1CanvasGroup) {
        GetTweens().Kill(*panel.p1CanvasGroup);
        panel.p1CanvasGroup->blocksRaycasts = false;
        FadeInCanvasGroup(*panel.p1CanvasGroup, panel.p1FadeOutDuration, 0, 1, 0);
    }
}

void LevelUpPanelAnimation::TurnPage(CanvasGroup& page, bool shown, float seconds) const {
    constexpr Vector3 Open = {1, 1, 1}, Folded = {1, 0.8f, 1};
    GetTweens().Kill(page);
    GetTweens().Kill(page.GetRectTransform());
    page.blocksRaycasts = shown;
    FadeInCanvasGroup(page, seconds, 0, shown ? 0 : 1, shown ? 1 : 0);
    FadeInWithScale(page.GetRectTransform(), seconds, 0, shown ? Folded : Open, shown ? Open : Folded,
                    EaseKind::OutCubic);
}

void LevelUpPanelAnimation::PlayInteractAnimation() {
    const LevelUpPanelModule& panel = levelUpPanelModule;
    const TweenSequence leave = NewSequence();
    leave.Append(MoveRole(-roleModule.moveDistance))
        .Join(UiTweens::Tint(*roleModule.roleImage, Unseen, roleModule.duration))
        .Join(UiTweens::Fade(*panel.titleCanvasGroup, 0, panel.confirmDuration));
    if (panel.p2CanvasGroup) {
        CanvasGroup& page = *panel.p2CanvasGroup;
        GetTweens().Kill(page);
        GetTweens().Kill(page.GetRectTransform());
        page.interactable = false;
        leave.Join(FadeInWithScale(page.GetRectTransform(), panel.confirmDuration, 0, {1, 1, 1}, {0.8f, 0.8f, 0.8f},
                                   EaseKind::OutCubic));
        leave.Join(FadeInCanvasGroup(page, panel.confirmDuration, 0, 1, 0));
    }
    panel.confirmParticle->Play();
    destroyDelayTime += panel.deathDelay;
    deathBasicModule.delay += panel.deathDelay;
}

Tween LevelUpPanelAnimation::MoveRole(float x) const {
    RectTransform& role = roleModule.roleImage->GetRectTransform();
    return UiTweens::MoveAnchored(role, {x, role.AnchoredPosition().y}, roleModule.duration).Eased(EaseKind::OutCubic);
}
