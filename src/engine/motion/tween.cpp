/*
 * Works on playing tweens through handles. Each method looks its PlayingTween up anew with
 * Playing(), which gives null once the tween has ended, so the result must be checked in every
 * call and never kept. The setters return a copy of the handle, so that calls can be chained. The
 * sequence methods hand other tweens and their start times to the sequence's own PlayingTween.
 */
#include "engine/motion/tween.h"

#include "engine/motion/ease_methods.h"
#include "engine/motion/playing_tween.h"
#include "engine/motion/tweens.h"

Tween Tween::Delay(float seconds) const {
    if (PlayingTween* tween = Playing()) tween->delay = seconds;
    return *this;
}

Tween Tween::Eased(EaseKind ease) const { return Eased(Ease(FunctionOf(ease))); }

Tween Tween::Eased(Ease ease) const {
    if (PlayingTween* tween = Playing()) tween->ease = std::move(ease);
    return *this;
}

Tween Tween::Eased(const Curve& curve) const {
    // The ease gets its own copy of the curve, so the caller's may change or be destroyed while
    // the tween plays.
    return Eased(EaseMethods::FromScalingAnimationCurve(std::make_shared<Curve>(curve)));
}

Tween Tween::Loops(int passes, Loop loop) const {
    if (PlayingTween* tween = Playing()) {
        tween->passes = passes;
        tween->loop = loop;
    }
    return *this;
}

Tween Tween::Unscaled(bool unscaled) const {
    if (PlayingTween* tween = Playing()) tween->unscaled = unscaled;
    return *this;
}

Tween Tween::Id(std::string id) const {
    // Not every tween has details, so code that reads them must check for null first, as
    // Tweens::Kill does.
    if (PlayingTween* tween = Playing()) tween->MakeDetails().id = std::move(id);
    return *this;
}

Tween Tween::OnUpdate(std::function<void()> callback) const {
    if (PlayingTween* tween = Playing()) tween->MakeDetails().onUpdate.push_back(std::move(callback));
    return *this;
}

Tween Tween::OnComplete(std::function<void()> callback) const {
    if (PlayingTween* tween = Playing()) tween->MakeDetails().onComplete.push_back(std::move(callback));
    return *this;
}

Tween Tween::OnKill(std::function<void()> callback) const {
    if (PlayingTween* tween = Playing()) tween->MakeDetails().onKill.push_back(std::move(callback));
    return *this;
}

float Tween::Length() const {
    const PlayingTween* tween = Playing();
    return tween ? float(tween->Length()) : 0;
}

void Tween::Kill() const {
    // The place in memory is not freed here. Tweens::Step collects ended tweens and frees them
    // later.
    if (PlayingTween* tween = Playing()) tween->End(PlayingTween::Ending::Killed);
}

void Tween::Complete() const {
    if (PlayingTween* tween = Playing()) tween->Complete(false);
}

void Tween::CompleteSilently() const {
    if (PlayingTween* tween = Playing()) tween->Complete(true);
}

TweenSequence TweenSequence::Append(const Tween& tween) const {
    // Add receives null if the handle `tween` is empty or its tween has ended.
    if (PlayingTween* sequence = Playing()) sequence->Add(sequence->duration, tween.Playing());
    return *this;
}

TweenSequence TweenSequence::Join(const Tween& tween) const {
    if (PlayingTween* sequence = Playing()) sequence->Add(sequence->MakeDetails().lastStart, tween.Playing());
    return *this;
}

TweenSequence TweenSequence::Insert(float seconds, const Tween& tween) const {
    if (PlayingTween* sequence = Playing()) sequence->Add(seconds, tween.Playing());
    return *this;
}

TweenSequence TweenSequence::Interval(float seconds) const {
    // The gap is a tween without a motion, which changes no value and only takes up time.
    if (PlayingTween* sequence = Playing()) Append(_tweens->Play(sequence->target, nullptr, seconds));
    return *this;
}

TweenSequence TweenSequence::Call(std::function<void()> callback) const {
    if (PlayingTween* sequence = Playing()) {
        // The callback hangs on the completion of a tween of zero length, so it takes up no time
        // itself.
        Append(_tweens->Play(sequence->target, nullptr, 0).OnComplete(std::move(callback)));
    }
    return *this;
}
