#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/motion/tweens.h"
#include "engine/ui/core/canvas_group.h"
#include "engine/ui/core/image.h"

// How an element of the interface appears, disappears and responds, in unscaled time.
class UIAnimation : public Component {
public:
    float destroyDelayTime = 0;  // Seconds until a closing screen is destroyed.

    virtual void PlayBornAnimation() {}
    virtual Tween DoBornAnimation() { return {}; }
    virtual void PlayDeathAnimation() {}
    virtual Tween DoDieAnimation() { return {}; }

    virtual void PlayHideAnimation() {}
    virtual Tween DoHideAnimation() { return {}; }
    virtual void PlayShowAnimation() {}
    virtual Tween DoShowAnimation() { return {}; }

    // Each subclass decides what its interact and special animations show, for example a pulse after a click.
    virtual void PlayInteractAnimation() {}
    virtual Tween DoInteractAnimation() { return {}; }
    virtual void PlaySpecialAnimation1() {}
    virtual Tween DoSpecialAnimation1() { return {}; }
    virtual void PlaySpecialAnimation2() {}
    virtual Tween DoSpecialAnimation2() { return {}; }

    struct RectTransformModule {
        std::string note;
        Ref<RectTransform> rectTransform;
        Vector3 localScale;
        float delay = 0, duration = 0;
        EaseKind ease = EaseKind::Unset;
        RECORD(RectTransformModule, note, rectTransform, localScale, delay, duration, ease)
    };
    struct ImageModule {
        std::string note;
        Ref<Image> image;
        float alpha = 0, fillAmount = 0;
        float delay = 0, duration = 0;
        RECORD(ImageModule, note, image, alpha, fillAmount, delay, duration)
    };
    struct CanvasGroupModule {
        std::string note;
        Ref<CanvasGroup> canvasGroup;
        float alpha = 0;
        float delay = 0, duration = 0;
        RECORD(CanvasGroupModule, note, canvasGroup, alpha, delay, duration)
    };

    // These functions set the start value at once, even if there is a delay.
    static Tween FadeInImage(Graphic& image, float duration, float delay, float startAlpha, float endAlpha);
    static Tween LerpColorImage(Graphic& image, float duration, Color startColor, Color endColor, float delay);
    static Tween FadeInCanvasGroup(CanvasGroup& group, float duration, float delay, float startAlpha, float endAlpha);
    static Tween FadeInWithScale(RectTransform& element, float duration, float delay, Vector3 startScale,
                                 Vector3 endScale, EaseKind ease);

    // Hides the holder's children now and brings them back one after the other.
    TweenSequence ShowItemsSequentially(Object& itemHolder, float delay, float interval,
                                        const std::string& triggerSound = {},
                                        const std::function<void()>& onStepComplete = {});

    // Like ShowItemsSequentially, but each child plays a clip of its UIAnimator.
    TweenSequence ShowItemsSequentiallyByAnimator(Object& itemHolder, float delay, float interval,
                                                  const std::string& clipName, bool hideByDisable,
                                                  const std::string& triggerSound = {},
                                                  const std::function<void()>& onStepComplete = {});

    RECORD(UIAnimation, destroyDelayTime)

protected:
    Tweens& GetTweens() const;
    TweenSequence NewSequence() const;  // In unscaled time. Ends with this component.

private:
    void PlaySound(const std::string& key) const;
};
