#pragma once

#include <string>
#include <vector>

#include "engine/ui/core/canvas_group.h"
#include "engine/ui/core/image.h"

// Endless effects. They run in unscaled time.

class UIBreathingText : public Component {
public:
    float duration = 1, targetScale = 0.6f, targetAlpha = 0.6f;

    RECORD(UIBreathingText, duration, targetScale, targetAlpha)

private:
    void Started() override;
    void Updated() override;

    Ref<Graphic> _text;
    Vector3 _startScale;
    float _startAlpha = 1;
};

// Pulses the opacity of the object's CanvasGroup, or of its Image if there is no CanvasGroup.
class UIFade : public Component {
public:
    float duration = 1, targetAlpha = 0;

    // False stops the pulsing and restores the original opacity.
    void SetActive(bool isActive);

    RECORD(UIFade, duration, targetAlpha)

private:
    void Created() override;
    void Updated() override;
    void Show(float alpha) const;

    Ref<CanvasGroup> _group;
    Ref<Image> _image;
    float _startAlpha = 1;
    bool _active = true;
};

// Not used by the game yet. Shows two groups in turn.
class UIFadeToggle : public Component {
public:
    Ref<CanvasGroup> CanvasA, CanvasB;
    float FadeDuration = 0.3f, StayDurationA = 1, StayDurationB = 1.5f;

    RECORD(UIFadeToggle, CanvasA, CanvasB, FadeDuration, StayDurationA, StayDurationB)

private:
    void Started() override;
};

// Not used by the game yet. A flip-book of sprites.
class UIFrameAnimation : public Component {
public:
    std::vector<std::string> frames;
    float frameRate = 0.1f;  // Seconds a frame.

    RECORD(UIFrameAnimation, frames, frameRate)

private:
    void Started() override;
    void Updated() override;

    Ref<Image> _image;
    std::vector<SpriteRef> _sprites;
};
