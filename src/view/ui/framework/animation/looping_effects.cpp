/*
 * Runs effects that repeat for as long as their component lives. The text, the fade and the
 * flip-book work out their state each frame from the clock's total time, so no error builds up and
 * effects with equal periods keep in step. UIFadeToggle instead builds one looping tween sequence
 * when it starts.
 */
#include "view/ui/framework/animation/looping_effects.h"

#include <cmath>

#include "engine/base/log.h"
#include "engine/base/scope.h"
#include "engine/motion/tweens.h"
#include "engine/time/frame_clock.h"
#include "engine/ui/core/ui_tweens.h"
#include "engine/ui/paint/sprites.h"

namespace {

// The time since the game's start, in periods of `seconds`.
double PeriodsPassed(const Component& effect, float seconds) {
    // A period of zero or less gives 0, which holds an effect at its first state and avoids the
    // division.
    return seconds > 0 ? effect.GetScope().Need<FrameClock>().UnscaledTime() / seconds : 0;
}

// Goes from 0 to 1 in `seconds`, and back in the same time.
float PingPongPhase(const Component& effect, float seconds) {
    // With a period of 1 second, the phase is 0.5 at 0.5 seconds, 1 at 1 second and 0.5 again at
    // 1.5.
    return float(1 - std::abs(std::fmod(PeriodsPassed(effect, seconds), 2) - 1));
}

}  // namespace

void UIBreathingText::Started() {
    _text = GetObject().Get<Graphic>();
    if (!_text) return;
    _startScale = GetObject().LocalScale();
    _startAlpha = _text->Alpha();
    // Keeps the text invisible until the first update. The original alpha must be stored before
    // this.
    _text->SetAlpha(0);
}

void UIBreathingText::Updated() {
    if (!_text) return;
    const float phase = PingPongPhase(*this, duration);
    GetObject().SetLocalScale(_startScale * Lerp(1.0f, targetScale, phase));
    _text->SetAlpha(Lerp(_startAlpha, targetAlpha, phase));
}

void UIFade::Created() {
    _group = GetObject().Get<CanvasGroup>();
    _image = GetObject().Get<Image>();
    if (!_group && !_image) return LogWarning("没有找到任何可用的组件");
    // With neither component, the method has already returned, and Show then does nothing.
    _startAlpha = _group ? _group->alpha : _image->Alpha();
}

void UIFade::SetActive(bool isActive) {
    _active = isActive;
    if (!isActive) Show(_startAlpha);
}

void UIFade::Updated() {
    if (_active) Show(Lerp(_startAlpha, targetAlpha, PingPongPhase(*this, duration)));
}

void UIFade::Show(float alpha) const {
    if (_group) {
        _group->alpha = alpha;
    } else if (_image) {
        _image->SetAlpha(alpha);
    }
}

void UIFadeToggle::Started() {
    CanvasA->alpha = 1;
    CanvasB->alpha = 0;
    const TweenSequence turns = GetScope().Need<Tweens>().Sequence(*this);
    turns.Interval(StayDurationA)
        .Append(UiTweens::Fade(*CanvasA, 0, FadeDuration))
        .Join(UiTweens::Fade(*CanvasB, 1, FadeDuration));
    turns.Interval(StayDurationB)
        .Append(UiTweens::Fade(*CanvasA, 1, FadeDuration))
        .Join(UiTweens::Fade(*CanvasB, 0, FadeDuration));
    // The second half ends with the alphas set at the start, so the loop has no jump. By default a
    // round takes 1 + 0.3 + 1.5 + 0.3 = 3.1 seconds.
    turns.Loops(Endless).Unscaled();
}

void UIFrameAnimation::Started() {
    if (frames.size() <= 1) LogWarning("{}正在使用帧动画脚本，但指定的关键帧数量小于等于1", GetObject().name);
    _image = GetObject().Get<Image>();
    for (const std::string& frame : frames) _sprites.push_back(GetScope().Need<Sprites>().Get(frame));
}

void UIFrameAnimation::Updated() {
    // With three sprites at 0.1 seconds each, 0.75 seconds gives 7 whole periods, and 7 % 3 = 1
    // picks the second sprite.
    if (_image && !_sprites.empty())
        _image->SetSprite(_sprites[size_t(PeriodsPassed(*this, frameRate)) % _sprites.size()]);
}
