#pragma once

#include <string>
#include <vector>

#include "engine/motion/tween.h"
#include "engine/ui/core/image.h"

// A bar for health, work and time. A strip behind it may show each change.
class ProgressBar : public Component {
public:
    Ref<Image> filled_image, advance_image;

    // Colours of the theme, at even steps from an empty to a full bar. Without any, the bar keeps its own colour.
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

    float _lastProgress = -1;  // The value that it shows or moves to.
    Gradient _gradient;
    Tween _filling, _advancing;
};

// Not used by the game yet. Moves its object's ProgressBar towards a value at a constant speed, in scaled time.
class DelayProgress : public Component {
public:
    float speed = 0.1f;  // Whole bars a second.

    void SetProgress(float value) { _targetValue = value; }
    void SetProgressNow(float value);

    RECORD(DelayProgress, speed)

private:
    void Updated() override;
    void Show(float value);

    float _lastValue = 0, _targetValue = 0;
    Ref<ProgressBar> _progressBar;
};
