#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/motion/curve.h"
#include "engine/motion/ease.h"

class Tweens;
struct PlayingTween;

inline constexpr int Endless = -1;

// Restart begins every pass at the start; Yoyo runs every second pass backwards.
enum class Loop { Restart, Yoyo };

// A weak reference to a playing tween.
struct TweenPlace {
    TweenPlace() = default;
    explicit TweenPlace(PlayingTween& tween);
    PlayingTween* Playing() const;  // Null after the end of that tween.

private:
    PlayingTween* _tween = nullptr;
    uint32_t _generation = 0;
};

// A handle to a change of a value, a delayed call or a sequence.
// Its methods do nothing if the tween has ended or the handle is empty.
class Tween {
public:
    Tween() = default;

    Tween Delay(float seconds) const;  // Delays only the first pass.
    Tween Eased(EaseKind ease) const;  // By default OutQuad, but Linear for Follow and Shake.
    Tween Eased(Ease ease) const;
    Tween Eased(const Curve& curve) const;  // 0 is the start and 1 the end, on both axes.
    Tween Loops(int passes, Loop loop = Loop::Restart) const;
    Tween Unscaled(bool unscaled = true) const;
    Tween Id(std::string id) const;  // For Tweens::Kill.

    // Each call adds another callback, which may even kill this tween.
    Tween OnUpdate(std::function<void()> callback) const;
    Tween OnComplete(std::function<void()> callback) const;
    Tween OnKill(std::function<void()> callback) const;  // Also called after OnComplete.

    bool Active() const { return Playing(); }
    float Length() const;  // With delay and loops, in seconds.

    void Kill() const;  // Leaves the value as it is.

    // Jumps to the end. An endless tween ends with its current round.
    void Complete() const;
    void CompleteSilently() const;  // Like Complete, but only runs the OnKill callbacks.

protected:
    friend class Tweens;
    friend class TweenSequence;
    explicit Tween(PlayingTween& tween) : _place(tween) {}
    PlayingTween* Playing() const { return _place.Playing(); }

private:
    TweenPlace _place;
};

// Plays tweens one after the other or together. Set a tween up before adding it.
// Call Unscaled on the sequence, not on its tweens.
class TweenSequence : public Tween {
public:
    TweenSequence() = default;

    TweenSequence Append(const Tween& tween) const;  // Starts after all earlier ones.
    TweenSequence Join(const Tween& tween) const;    // Starts together with the last one added.
    TweenSequence Insert(float seconds, const Tween& tween) const;
    TweenSequence Interval(float seconds) const;
    // Adds a callback that runs once in each forward pass, but not when a yoyo runs backwards.
    TweenSequence Call(std::function<void()> callback) const;

private:
    friend class Tweens;
    TweenSequence(Tweens& tweens, const Tween& tween) : Tween(tween), _tweens(&tweens) {}

    Tweens* _tweens = nullptr;
};
