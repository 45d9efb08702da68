#include "view/ui/framework/animation/ui_animation.h"

#include <algorithm>

#include "engine/base/scope.h"
#include "engine/text/strings.h"
#include "engine/ui/core/ui_tweens.h"
#include "view/sound/audio_manager.h"
#include "view/ui/framework/animation/ui_animator.h"

Tween UIAnimation::FadeInImage(Graphic& image, float duration, float delay, float startAlpha, float endAlpha) {
    image.SetAlpha(startAlpha);
    return UiTweens::Fade(image, endAlpha, duration).Delay(delay);
}

Tween UIAnimation::LerpColorImage(Graphic& image, float duration, Color startColor, Color endColor, float delay) {
    image.SetColor(startColor);
    return UiTweens::Tint(image, endColor, duration).Delay(delay);
}

Tween UIAnimation::FadeInCanvasGroup(CanvasGroup& group, float duration, float delay, float startAlpha,
                                     float endAlpha) {
    group.alpha = startAlpha;
    return UiTweens::Fade(group, endAlpha, duration).Delay(delay);
}

Tween UIAnimation::FadeInWithScale(RectTransform& element, float duration, float delay, Vector3 startScale,
                                   Vector3 endScale, EaseKind ease) {
    element.GetObject().SetLocalScale(startScale);
    return UiTweens::Scale(element, endScale, duration).Eased(ease).Delay(delay);
}

TweenSequence UIAnimation::ShowItemsSequentially(Object& itemHolder, float delay, float interval,
                                                 const std::string& triggerSound,
                                                 const std::function<void()>& onStepComplete) {
    const TweenSequence sequence = NewSequence().Interval(delay);
    for (const Ref<Object>& item : itemHolder.Children()) {
        item->SetActive(false);
        if (item->SiblingIndex() > 0) sequence.Interval(interval);
        sequence.Call([this, item, triggerSound, onStepComplete] {
            if (!item) return;
            item->SetActive(true);
            if (onStepComplete) onStepComplete();
            if (const Ref<UIAnimation> animation = item->Get<UIAnimation>()) animation->PlayBornAnimation();
            PlaySound(triggerSound);
        });
    }
    return sequence;
}

TweenSequence UIAnimation::ShowItemsSequentiallyByAnimator(Object& itemHolder, float delay, float interval,
                                                           const std::string& clipName, bool hideByDisable,
                                                           const std::string& triggerSound,
                                                           const std::function<void()>& onStepComplete) {
    const auto show = [hideByDisable](Object& item, bool shown) {
        hideByDisable ? item.SetActive(shown) : item.SetLocalScale(Vector3{1, 1, 1} * shown);
    };
    const TweenSequence sequence = NewSequence().Interval(delay);
    float tail = 0;
    for (const Ref<Object>& item : itemHolder.Children()) {
        show(*item, false);
        const Ref<UIAnimator> animator = item->Get<UIAnimator>();
        tail = std::max(animator ? animator->GetAnimationClipLength(clipName) : 0, tail - interval);
        if (item->SiblingIndex() > 0) sequence.Interval(interval);
        sequence.Call([this, show, item, animator, clipName, triggerSound, onStepComplete] {
            if (!item) return;
            show(*item, true);
            if (animator) animator->Play(clipName);
            PlaySound(triggerSound);
            if (onStepComplete) onStepComplete();
        });
    }
    return sequence.Interval(tail);
}

Tweens& UIAnimation::GetTweens() const { return GetScope().Need<Tweens>(); }

TweenSequence UIAnimation::NewSequence() const {
    const TweenSequence sequence = GetTweens().Sequence(*this);
    sequence.Unscaled();
    return sequence;
}

void UIAnimation::PlaySound(const std::string& key) const {
    if (!Miscs::IsNullOrEmpty(key)) GetScope().Need<AudioManager>().Play(key);
}
