#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/motion/curve.h"
#include "engine/motion/ease.h"

class Tweens;
struct PlayingTween;

inline constexpr int Endless = -1;

// Each pass starts anew, or runs back and forth in turn.
enum class Loop { Restart, Yoyo };

// The place of a tween that plays. Another may have it later.
struct TweenPlace {
    TweenPlace() = default;
    explicit TweenPlace(PlayingTween& tween);
    PlayingTween* Playing() const;  // Null after the end of the one for which this was made.

private:
    PlayingTween* _tween = nullptr;
    uint32_t _generation = 0;
};

// Names something that Tweens plays: a change of a value, a delayed call or a sequence. Copies name the same.
// Safe to keep: after the end, and without a tween, calls do nothing.
class Tween {
public:
    Tween() = default;

    Tween Delay(float seconds) const;  // Once, before the first pass.
    Tween Eased(EaseKind ease) const;  // OutQuad by default.
    Tween Eased(Ease ease) const;
    Tween Eased(const Curve& curve) const;  // 0 is the start and 1 the end, on both axes.
    Tween Loops(int passes, Loop loop = Loop::Restart) const;
    Tween Unscaled(bool unscaled = true) const;  // Keeps its pace while the match is slowed.
    Tween Id(std::string id) const;              // For Tweens::Kill.

    // Callbacks add up. They may start, kill and complete tweens, this one too; one that throws is logged.
    Tween OnUpdate(std::function<void()> callback) const;
    Tween OnComplete(std::function<void()> callback) const;
    Tween OnKill(std::function<void()> callback) const;  // However it ended, but not when its target did.

    bool Active() const { return Playing(); }
    float Length() const;  // With delay and loops, in seconds.

    void Kill() const;  // The value stays where it is.

    // Jumps to the end. What is endless ends the round that it is in: a yoyo is then back at its start.
    void Complete() const;
    void CompleteSilently() const;  // Only OnKill is called.

protected:
    friend class Tweens;
    friend class TweenSequence;
    explicit Tween(PlayingTween& tween) : _place(tween) {}
    PlayingTween* Playing() const { return _place.Playing(); }

private:
    TweenPlace _place;
};

// Plays tweens one after the other or together. Set a tween up before it is added: from then on the sequence drives it
// on its own clock, and ends it. A tween that does not exist is passed over.
class TweenSequence : public Tween {
public:
    TweenSequence() = default;

    TweenSequence Append(const Tween& tween) const;  // After all others.
    TweenSequence Join(const Tween& tween) const;    // Together with the one that was added last.
    TweenSequence Insert(float seconds, const Tween& tween) const;
    TweenSequence Interval(float seconds) const;
    TweenSequence Call(std::function<void()> callback) const;  // In every pass, though not on the way back.

private:
    friend class Tweens;
    TweenSequence(Tweens& tweens, const Tween& tween) : Tween(tween), _tweens(&tweens) {}

    Tweens* _tweens = nullptr;
};
