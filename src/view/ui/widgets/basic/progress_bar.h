#pragma once

#include <string>
#include <vector>

#include "engine/motion/tween.h"
#include "engine/ui/core/image.h"

// A bar for health, work or time. With an `advance_image`, DoFillAmount shows the change in another colour.
class ProgressBar : public Component {
public:
    Ref<Image> filled_image, advance_image;

    // Colours of the theme, at even steps from an empty to a full bar. If there are none, the bar keeps its colour.
    std::vector<std::string> colorGradient;
    std::string up_color, down_color;  // By default pure green and red.

    void SetProgress(float progress);
    void DoFillAmount(float endValue, float duration);

    RECORD(ProgressBar, filled_image, advance_image, colorGradient, up_color, down_color)

private:
    void Destroyed() override;

    void ShowChange(float endValue, float duration);
    void HideChange();
    void Aim(float progress);

    float _lastProgress = -1;  // The value that the bar shows or moves towards.
    Gradient _gradient;
    Tween _filling, _advancing;
};

// Not used by the game yet. Moves its ProgressBar towards a value at a constant speed.
class DelayProgress : public Component {
public:
    float speed = 0.1f;  // In bar lengths per second.

    void SetProgress(float value) { _targetValue = value; }
    void SetProgressNow(float value);

    RECORD(DelayProgress, speed)

private:
    void Updated() override;
    void Show(float value);

    float _lastValue = 0, _targetValue = 0;
    Ref<ProgressBar> _progressBar;
};
