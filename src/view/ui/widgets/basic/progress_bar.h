#pragma once

#include <string>
#include <vector>

#include "engine/motion/tween.h"
#include "engine/ui/core/image.h"

// A bar for health, work and time. A strip behind it may show each change: the bar grows into a gain, and a loss
// melts away.
class ProgressBar : public Component {
public:
    Ref<Image> filled_image, advance_image;

    // Colours of the theme. Those of the bar go at even steps from empty to full; if empty, it keeps its own.
    std::vector<std::string> colorGradient;
    std::string up_color, down_color;  // Pure green and red without one.

    void SetProgress(float progress);
    void DoFillAmount(float endValue, float duration);

    RECORD(ProgressBar, filled_image, advance_image, colorGradient, up_color, down_color)

private:
    void Destroyed() override;

    void ShowChange(float endValue, float duration);
    void HideChange();
    void Aim(float progress);

    float _lastProgress = -1;  // What it shows, or is on its way to.
    Gradient _gradient;
    Tween _filling, _advancing;
};

// Not used by the game yet.
// Moves the bar beside it towards a value at an even speed, on the scaled clock.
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
