#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/base/owner.h"
#include "engine/motion/motion.h"
#include "engine/motion/path.h"
#include "engine/motion/tween.h"

class FrameClock;
class Scope;

// Animates values on the screen. A tween's target is the owner of the value. When the target is destroyed, the tween
// ends without callbacks. Tweens of the same value do not stop each other.
//
//     tweens.To(*this, _alpha, 0, 0.3f).Delay(1).Eased(EaseKind::OutCubic).Unscaled().OnComplete([this] { Close(); });
class Tweens {
public:
    explicit Tweens(const Scope& scope);
    ~Tweens();
    Tweens(const Tweens&) = delete;
    Tweens& operator=(const Tweens&) = delete;

    // Changes a value to `end`, from its value when the tween first runs. Rotations turn the shorter way.
    template <typename T>
    Tween To(const Owner& target, T& value, std::type_identity_t<T> end, float seconds);
    template <typename Getter, typename Setter, typename T = std::decay_t<std::invoke_result_t<Getter&>>>
    Tween To(const Owner& target, Getter get, Setter set, std::type_identity_t<T> end, float seconds);

    // Calls `set` in each frame with a value on the way from `from` to `to`. Integers are rounded.
    template <typename T, typename Setter>
    Tween Run(const Owner& target, T from, std::type_identity_t<T> to, float seconds, Setter set);

    using Vector3Getter = std::function<Vector3()>;
    using Vector3Setter = std::function<void(Vector3)>;

    // Moves a value from where it is through all points, at constant speed unless an ease is set.
    Tween Follow(const Owner& target, Vector3Getter get, Vector3Setter set, std::vector<Vector3> points, float seconds,
                 PathShape shape = PathShape::Straight);

    // Shakes a value by up to `strength`, `jolts` times a second, and restores it at the end.
    Tween Shake(const Owner& target, Vector3Getter get, Vector3Setter set, Vector3 strength, float jolts, float seconds,
                bool fading = true);

    Tween After(const Owner& owner, float seconds, std::function<void()> callback);

    // An empty sequence, which must be filled in the same frame.
    TweenSequence Sequence(const Owner& owner);

    // Kill and Complete also end delayed calls, and tweens in sequences.
    void Kill(const Owner& target);
    void Complete(const Owner& target);
    void Kill(std::string_view id);

    // Runs a frame: first the values, then the delayed calls, then the clips.
    void Step();

    // Plays any Motion. `turn` says when in a frame Step runs it.
    enum Turn { Values, Calls, Clips, TurnCount };
    Tween Play(const OwnerRef& target, std::unique_ptr<Motion> motion, float seconds, Turn turn = Values);

private:
    template <typename Matches>
    std::vector<Tween> Find(const Matches& matches) const;
    std::vector<Tween> Of(const OwnerRef& target) const;
    void Step(std::vector<PlayingTween*>& tweens);
    PlayingTween& TakePlace();
    void FreeEnded();

    const FrameClock& _clock;
    std::vector<std::unique_ptr<PlayingTween[]>> _blocks;  // Blocks never move in memory.
    std::vector<PlayingTween*> _free, _ended;
    std::array<std::vector<PlayingTween*>, TurnCount> _turns;
    uint32_t _shakes = 0;
};

template <typename T>
Tween Tweens::To(const Owner& target, T& value, std::type_identity_t<T> end, float seconds) {
    const auto get = [&value] { return value; };
    const auto set = [&value](T now) { value = now; };
    return To(target, get, set, end, seconds);
}

template <typename Getter, typename Setter, typename T>
Tween Tweens::To(const Owner& target, Getter get, Setter set, std::type_identity_t<T> end, float seconds) {
    using Change = ValueMotion<T, Getter, Setter>;
    return Play(target, std::make_unique<Change>(std::move(get), std::move(set), end), seconds);
}

template <typename T, typename Setter>
Tween Tweens::Run(const Owner& target, T from, std::type_identity_t<T> to, float seconds, Setter set) {
    const auto get = [from] { return from; };
    return To(target, get, std::move(set), to, seconds);
}
