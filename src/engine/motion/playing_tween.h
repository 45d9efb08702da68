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

// How a tween runs. Code that uses tweens needs only tweens.h.
struct PlayingTween {
    // A sequence has not come to the tween yet, or has gone back behind it.
    static constexpr double NotReached = -1;

    struct Step {
        double start;
        TweenPlace tween;
    };

    // What few tweens have. Callbacks stand in lists because one that runs may add another.
    struct Details {
        std::string id;
        std::list<std::function<void()>> onUpdate, onComplete, onKill;
        std::vector<Step> steps;  // Of a sequence, in the order of their starts.
        double lastStart = 0;
    };

    OwnerRef target;
    std::unique_ptr<Motion> motion;  // Null in a sequence or a delayed call.
    Ease ease;
    double delay = 0, duration = 0;  // The duration of one pass.
    double time = 0;                 // Since the start, the delay included.
    int passes = 1;
    Loop loop = Loop::Restart;
    bool unscaled = false;
    bool inSequence = false;
    bool begun = false;
    bool ended = false;
    uint32_t generation = 0;  // Counts the tweens that had this place.
    int64_t startFrame = 0;
    std::unique_ptr<Details> details;

    double Length() const;
    Details& MakeDetails();
    void Add(double start, PlayingTween* tween);  // Null stands for one that has ended.

    enum class Ending { Completed, Killed, TargetGone };

    void MoveTo(double newTime, bool silent = false);
    void Complete(bool silent);
    void End(Ending ending);

private:
    struct Position {
        int64_t pass;
        double time;  // Within the pass; it falls while a yoyo runs back.
    };
    Position PositionAt(double someTime) const;
    float PartDone(double passTime) const;
    void PlayPasses(Position from, Position to, bool silent);
    void PlaySteps(double from, double to, bool silent);
    void EndRound();
};
