/*
 * Moves a tween, or a sequence of tweens, to a given time. MoveTo turns the time into a pass and a
 * time within it, lets the motion show the eased part, moves the steps of a sequence in the same
 * way and then runs the callbacks. Complete jumps to the end, and End takes effect once, after
 * which a TweenPlace no longer finds the tween. Callbacks may end the tween while it moves, so
 * `ended` is checked again between the stages.
 */
#include "engine/motion/playing_tween.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>

#include "engine/base/guarded.h"

namespace {

constexpr std::string_view TweenFailed = "A tween failed";

// A callback that appends another to the list has it run in this same loop.
void Run(const std::list<std::function<void()>>& callbacks) {
    for (const auto& callback : callbacks) Guarded(TweenFailed, callback);
}

}  // namespace

TweenPlace::TweenPlace(PlayingTween& tween) : _tween(&tween), _generation(tween.generation) {}

PlayingTween* TweenPlace::Playing() const {
    // A different generation means that the place has passed to another tween.
    return _tween && _tween->generation == _generation && !_tween->ended ? _tween : nullptr;
}

double PlayingTween::Length() const {
    // Checked first, so that an endless tween without a duration does not become infinitely long.
    if (duration <= 0) return delay;
    return passes == Endless ? std::numeric_limits<double>::infinity() : delay + duration * passes;
}

PlayingTween::Details& PlayingTween::MakeDetails() {
    if (!details) details = std::make_unique<Details>();
    return *details;
}

void PlayingTween::Add(double start, PlayingTween* tween) {
    Details& sequence = MakeDetails();
    start = std::max(0.0, start);
    sequence.lastStart = start;
    if (!tween) return;
    tween->inSequence = true;
    tween->time = NotReached;
    duration = std::max(duration, start + tween->Length());
    // Behind the steps with the same start, so that these keep the order in which they were added.
    const auto later = std::ranges::upper_bound(sequence.steps, start, {}, &Step::start);
    sequence.steps.insert(later, {start, TweenPlace(*tween)});
}

void PlayingTween::MoveTo(double newTime, bool silent) {
    if (!target.Alive()) return End(Ending::TargetGone);
    const double oldTime = std::exchange(time, newTime);
    // Begin waits until the delay is over, so a ValueMotion reads its start value only then. Once
    // begun, an earlier time shows the start again, which is how a sequence rewinds its steps.
    if (!begun && newTime < delay) return;

    const Position position = PositionAt(newTime);
    if (motion) {
        const bool shown = Guarded(TweenFailed, [&] {
            if (!begun) motion->Begin();
            motion->Show(PartDone(position.time));
        });
        if (!shown) return End(Ending::Killed);
    }
    begun = true;
    if (!details) return;

    if (!details->steps.empty()) PlayPasses(PositionAt(oldTime), position, silent);
    if (silent) return;
    if (!ended) Run(details->onUpdate);
    // A tween in a sequence completes without ending, because the sequence may play it again.
    if (!ended && inSequence && newTime >= Length()) Run(details->onComplete);
}

PlayingTween::Position PlayingTween::PositionAt(double someTime) const {
    const double played = someTime - delay;
    if (played < duration) return {0, played < 0 ? NotReached : played};
    // The end belongs to the last pass. With delay 1, duration 2 and 3 passes, time 6 is pass 2 at
    // 1, and time 7 is pass 2 at 2 rather than pass 3 at 0.
    const bool finished = someTime >= Length();
    const int64_t pass = finished ? passes - 1 : int64_t(played / duration);
    const double inPass = finished ? duration : played - double(pass) * duration;
    return {pass, loop == Loop::Yoyo && pass % 2 == 1 ? duration - inPass : inPass};
}

float PlayingTween::PartDone(double passTime) const {
    // Makes the built-in eases end at exactly 1, even if the duration is 0.
    if (passTime >= duration && ease.target<EaseFunction*>()) return 1;
    return ease(float(std::max(0.0, passTime)), 0, 1, float(duration));
}

// Plays every pass between the two positions, even if several ended within one frame.
void PlayingTween::PlayPasses(Position from, Position to, bool silent) {
    for (; from.pass < to.pass && !ended; ++from.pass) {
        const bool back = loop == Loop::Yoyo && from.pass % 2 == 1;
        const double end = back ? NotReached : duration;
        PlaySteps(from.time, end, silent);
        from.time = end;
        if (loop == Loop::Restart) {
            // Rewinds the steps so that the next pass plays them anew. With duration 2, going from
            // 1.5 to 0.5 in the next pass plays 1.5 to 2, 2 to -1 and -1 to 0.5.
            PlaySteps(duration, NotReached, true);
            from.time = NotReached;
        }
    }
    PlaySteps(from.time, to.time, silent);
}

// Plays the steps forwards in their order, or backwards in reverse order and without callbacks.
void PlayingTween::PlaySteps(double from, double to, bool silent) {
    const bool back = to < from;
    const std::vector<Step>& steps = details->steps;
    for (size_t i = 0; i < steps.size() && !ended; ++i) {
        const auto& [start, step] = steps[back ? steps.size() - 1 - i : i];
        PlayingTween* tween = step.Playing();
        if (!tween) continue;
        const double length = tween->Length();
        // For a step that starts at 1 and lasts 2, `to` = 0.5 gives NotReached, 2.5 gives 1.5 and
        // 4 gives 2.
        const double newTime = to < start ? NotReached : to >= start + length ? length : to - start;
        // A step that is already there stays untouched, so a finished one does not repeat its
        // callbacks in each frame.
        if (newTime != tween->time) tween->MoveTo(newTime, silent || back);
    }
}

void PlayingTween::Complete(bool silent) {
    if (begun && time >= Length()) return;  // The tween's last callbacks may call Complete.
    EndRound();
    MoveTo(Length(), silent);
    // In a sequence, MoveTo has already run onComplete, and Completed would run it a second time.
    End(silent || inSequence ? Ending::Killed : Ending::Completed);
}

void PlayingTween::End(Ending ending) {
    if (ended) return;
    // Set before the callbacks, so that a nested End returns at once.
    ended = true;
    if (!details) return;
    if (ending == Ending::Completed) Run(details->onComplete);
    for (size_t i = 0; i < details->steps.size(); ++i) {
        PlayingTween* step = details->steps[i].tween.Playing();
        if (step) step->End(ending == Ending::TargetGone ? ending : Ending::Killed);
    }
    if (ending != Ending::TargetGone) Run(details->onKill);
}

// Makes an endless tween end with its current round.
void PlayingTween::EndRound() {
    // Steps end their rounds first, which makes the duration finite before the passes are counted.
    if (std::isinf(duration)) {
        duration = 0;
        for (const auto& [start, step] : details->steps) {
            PlayingTween* tween = step.Playing();
            if (!tween) continue;
            tween->EndRound();
            duration = std::max(duration, start + tween->Length());
        }
    }
    if (passes == Endless) {
        const int round = loop == Loop::Yoyo ? 2 : 1;
        // A yoyo's round is there and back: during pass 2, the count becomes (2 / 2 + 1) * 2 = 4.
        passes = int(PositionAt(time).pass / round + 1) * round;
    }
}
