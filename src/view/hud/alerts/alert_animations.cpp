#include "view/hud/alerts/alert_animations.h"

#include "engine/base/log.h"
#include "engine/ui/core/ui_tweens.h"

void EnemyAttackAlterPanelAnimation::PlayBornAnimation() {
    if (particle) GetTweens().After(*this, showDelay, [this] { particle->Play(); }).Unscaled();
    bg->GetObject().SetLocalScale({0, 1, 1});
    UiTweens::Scale(*bg, 1, showDuration).Delay(showDelay).Eased(EaseKind::OutCubic);
    FadeInImage(*text, showDuration, showDelay + fontBornDelay, 0, 1);
    FadeInWithScale(RectTransform::Of(text->GetObject()), showDuration, showDelay + fontBornDelay, fontBornScale,
                    {1, 1, 1}, EaseKind::InOutBack);
}

void EnemyAttackAlterPanelAnimation::PlayDeathAnimation() { UiTweens::Fade(*canvas, 0, dieDuration); }

void EnemyAttackHintAnimation::Stop() const {
    GetTweens().Kill(*whiteCover);
    GetTweens().Complete(RectTransform::Of(whiteCover->GetObject()));
}

void EnemyAttackHintAnimation::PlayBornAnimation() {
    Stop();
    whiteCover->SetColor({});
    UiTweens::Tint(*whiteCover, {0, 0, 0, 0}, bornDuration).Eased(EaseKind::InCubic);
    whiteCover->GetObject().SetLocalScale({2, 2, 2});
    UiTweens::Scale(RectTransform::Of(whiteCover->GetObject()), 1, bornDuration).Eased(EaseKind::OutCubic);
}

void EnemyAttackHintAnimation::Pulse(Color color, float interval) const {
    Stop();
    whiteCover->SetColor({0, 0, 0, 0});
    UiTweens::Tint(*whiteCover, color, interval).Eased(EaseKind::OutCubic).Loops(Endless, Loop::Yoyo);
}

Tween SignalIconAnimation::DoBornAnimation() {
    IconHolder->GetObject().SetLocalScale({3, 3, 3});
    return NewSequence().Append(UiTweens::Scale(*IconHolder, 1, 0.3f).Eased(EaseKind::OutCubic));
}

SeriousPromoptionItemAnimation::Tweening SeriousPromoptionItemAnimation::Flash(const IssueNodeModule& module) const {
    if (!coverImg) {
        LogWarning("动画脚本存在空引用，请检查 {}", GetObject().name);
        return {};
    }
    RectTransform& rectangle = RectTransform::Of(coverImg->GetObject());
    GetTweens().Complete(*coverImg);
    GetTweens().Complete(rectangle);
    const Vector3 scale = rectangle.GetObject().LocalScale();
    rectangle.GetObject().SetLocalScale(module.localScale);
    coverImg->SetColor(module.color);
    return {UiTweens::Scale(rectangle, scale, module.scaleDuration).Eased(module.ease),
            UiTweens::Fade(*coverImg, 0, module.fadeDuration).Delay(module.scaleDuration)};
}

void SeriousPromoptionItemAnimation::PlaySpecialAnimation1() {
    if (!_show.scale.Active() && !_show.color.Active()) Flash(blinkModule);
}
