#pragma once

#include <cstdint>
#include <functional>
#include <list>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/owner.h"
#include "engine/motion/ease.h"
#include "engine/motion/motion.h"
#include "engine/motion/tween.h"

// The state of a tween, for the code that plays it. Other code needs only tweens.h.
struct PlayingTween {
    // The time of a tween before its sequence reaches it.
    static constexpr double NotReached = -1;

    struct Step {
        double start;
        TweenPlace tween;
    };

    // Only made for tweens that need it.
    struct Details {
        std::string id;
        // Lists, because a running callback may add another.
        std::list<std::function<void()>> onUpdate, onComplete, onKill;
        std::vector<Step> steps;  // The tweens of a sequence, in the order of their starts.
        double lastStart = 0;
    };

    OwnerRef target;
    std::unique_ptr<Motion> motion;  // Null for a sequence, an interval or a delayed call.
    Ease ease;
    double delay = 0, duration = 0;  // The duration of one pass.
    double time = 0;                 // Since the start, including the delay.
    int passes = 1;
    Loop loop = Loop::Restart;
    bool unscaled = false;
    bool inSequence = false;
    bool begun = false;
    bool ended = false;
    uint32_t generation = 0;  // The number of tweens that had this place before.
    int64_t startFrame = 0;
    std::unique_ptr<Details> details;

    double Length() const;
    Details& MakeDetails();
    void Add(double start, PlayingTween* tween);  // A null `tween` only sets `lastStart`.

    enum class Ending { Completed, Killed, TargetGone };

    void MoveTo(double newTime, bool silent = false);
    void Complete(bool silent);
    void End(Ending ending);

private:
    struct Position {
        int64_t pass;
        double time;  // Within the pass. Decreases while a yoyo runs back.
    };
    Position PositionAt(double someTime) const;
    float PartDone(double passTime) const;
    void PlayPasses(Position from, Position to, bool silent);
    void PlaySteps(double from, double to, bool silent);
    void EndRound();
};
