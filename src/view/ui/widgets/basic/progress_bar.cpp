/*
 * Fills a bar image at once or over time, and can show the difference with a second image. Both
 * ways of setting a value end in Aim, which records the goal and picks the colour. DelayProgress
 * sits on the same object and feeds its ProgressBar a new value in each frame until the goal is
 * near.
 */
#include "view/ui/widgets/basic/progress_bar.h"

#include <algorithm>
#include <cmath>

#include "engine/base/scope.h"
#include "engine/time/frame_clock.h"
#include "engine/ui/core/ui_tweens.h"
#include "engine/ui/paint/theme.h"

namespace {

// Three colours get their keys at 0, 0.5 and 1. The lower limit of 1 for the steps keeps a single
// colour from dividing by zero.
Gradient EvenGradient(const std::vector<std::string>& colors, const Theme& theme) {
    Gradient gradient;
    const float steps = std::max(float(colors.size()) - 1, 1.0f);
    for (const std::string& color : colors)
        gradient.keys.push_back({float(gradient.keys.size()) / steps, theme.ColorOf(color)});
    return gradient;
}

}  // namespace

void ProgressBar::SetProgress(float progress) {
    // A tween left running would overwrite the new value in the next frame.
    _filling.Kill();
    _advancing.Kill();
    if (advance_image) HideChange();
    filled_image->SetFillAmount(progress);
    Aim(progress);
}

void ProgressBar::DoFillAmount(float endValue, float duration) {
    // Compares with the goal, not with the fill on show, so repeating a call does not restart a
    // running tween.
    if (endValue == _lastProgress) return;
    _filling.Kill();
    // This must come before the fill is changed, because ShowChange reads the old fill to tell a
    // rise from a fall.
    if (advance_image) ShowChange(endValue, duration);
    if (advance_image && endValue <= filled_image->FillAmount()) {
        filled_image->SetFillAmount(endValue);
    } else {
        _filling = UiTweens::Fill(*filled_image, endValue, duration);
    }
    Aim(endValue);
}

void ProgressBar::ShowChange(float endValue, float duration) {
    const bool rises = endValue > filled_image->FillAmount();
    const std::string& color = rises ? up_color : down_color;
    const Color plain = rises ? Color{0, 1, 0, 1} : Color{1, 0, 0, 1};
    advance_image->SetColor(color.empty() ? plain : GetScope().Need<Theme>().ColorOf(color));
    // From 0.5 to 0.8, this image jumps to 0.8 and the main fill catches up. From 0.8 to 0.5, the
    // main fill jumps and this image shrinks from 0.8.
    advance_image->SetFillAmount(std::max(endValue, filled_image->FillAmount()));
    _advancing.Kill();
    _advancing = UiTweens::Fill(*advance_image, endValue, duration).OnComplete([this] { HideChange(); });
}

void ProgressBar::HideChange() {
    advance_image->SetFillAmount(0);
    advance_image->SetColor({0, 0, 0, 0});
}

void ProgressBar::Aim(float progress) {
    _lastProgress = progress;
    if (colorGradient.empty()) return;
    // Built once, at first use. Later changes to colorGradient have no effect after that.
    if (_gradient.keys.empty()) _gradient = EvenGradient(colorGradient, GetScope().Need<Theme>());
    filled_image->SetColor(_gradient.At(progress));
}

void ProgressBar::Destroyed() {
    // The end of _advancing calls back into this object, so it must not outlive it.
    _filling.Kill();
    _advancing.Kill();
}

void DelayProgress::SetProgressNow(float value) {
    _targetValue = value;
    Show(value);
}

void DelayProgress::Updated() {
    constexpr float NearEnough = 0.01f;
    if (std::abs(_targetValue - _lastValue) <= NearEnough) return;
    const float step = std::max(speed * GetScope().Need<FrameClock>().DeltaTime(), 0.0f);
    // Clamping the goal to one step prevents overshoot: from 0.2 towards 0.8 with a step of 0.05,
    // it shows 0.25.
    Show(std::clamp(_targetValue, _lastValue - step, _lastValue + step));
}

void DelayProgress::Show(float value) {
    if (!_progressBar) _progressBar = GetObject().Get<ProgressBar>();
    _lastValue = value;
    _progressBar->SetProgress(value);
}
