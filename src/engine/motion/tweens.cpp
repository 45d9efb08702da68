/*
 * Creates tweens, moves them in each frame and recycles their memory. Play takes a place from a
 * pool, fills it and adds it to the list of its turn; the other methods that start tweens build on
 * it. Step moves the tweens in all lists, gathers the ended ones in _ended and frees their places
 * last. Kill and Complete first collect handles and then act on them, because callbacks may change
 * the lists in the meantime.
 */
#include "engine/motion/tweens.h"

#include <algorithm>
#include <random>

#include "engine/base/scope.h"
#include "engine/motion/playing_tween.h"
#include "engine/time/frame_clock.h"

namespace {

constexpr size_t BlockSize = 256;

class PathMotion final : public Motion {
public:
    PathMotion(Tweens::Vector3Getter get, Tweens::Vector3Setter set, std::vector<Vector3> points, PathShape shape)
        : _get(std::move(get)), _set(std::move(set)), _points(std::move(points)), _shape(shape) {}

    void Begin() override {
        // The path starts at the value found now, not at the one from the time of the call to
        // Follow. This must run only once, since each call puts another point in front.
        _points.insert(_points.begin(), _get());
        _path = Path(_points, _shape);
    }
    void Show(float part) override { _set(_path.At(part)); }

private:
    Tweens::Vector3Getter _get;
    Tweens::Vector3Setter _set;
    std::vector<Vector3> _points;
    PathShape _shape;
    Path _path;
};

class ShakeMotion final : public Motion {
public:
    ShakeMotion(Tweens::Vector3Getter get, Tweens::Vector3Setter set, std::vector<Vector3> offsets)
        : _get(std::move(get)), _set(std::move(set)), _offsets(std::move(offsets)) {}

    void Begin() override { _rest = _get(); }
    void Show(float part) override {
        // The clamp keeps an ease that overshoots inside the list. With 5 offsets, a part of 0.6
        // gives 2.4, which is 0.4 of the way from offset 2 to offset 3. At part 1, both indices
        // are 4.
        const float at = std::clamp(part, 0.0f, 1.0f) * float(_offsets.size() - 1);
        const size_t last = size_t(at), next = std::min(last + 1, _offsets.size() - 1);
        _set(_rest + Lerp(_offsets[last], _offsets[next], at - float(last)));
    }

private:
    Tweens::Vector3Getter _get;
    Tweens::Vector3Setter _set;
    std::vector<Vector3> _offsets;  // At equal intervals of time. The first and the last are zero.
    Vector3 _rest;
};

}  // namespace

template <typename Matches>
std::vector<Tween> Tweens::Find(const Matches& matches) const {
    std::vector<Tween> found;
    for (const auto& tweens : _turns) {
        for (PlayingTween* tween : tweens) {
            // A tween that has ended stays in its list until the next Step, so it must be skipped
            // here.
            if (!tween->ended && matches(*tween)) found.push_back(Tween(*tween));
        }
    }
    return found;
}

std::vector<Tween> Tweens::Of(const OwnerRef& target) const {
    return Find([&](const PlayingTween& tween) { return tween.target == target; });
}

Tweens::Tweens(const Scope& scope) : _clock(scope.Need<FrameClock>()) {}
Tweens::~Tweens() = default;

Tween Tweens::Follow(const Owner& target, Vector3Getter get, Vector3Setter set, std::vector<Vector3> points,
                     float seconds, PathShape shape) {
    auto motion = std::make_unique<PathMotion>(std::move(get), std::move(set), std::move(points), shape);
    return Play(target, std::move(motion), seconds).Eased(EaseKind::Linear);
}

Tween Tweens::Shake(const Owner& target, Vector3Getter get, Vector3Setter set, Vector3 strength, float jolts,
                    float seconds, bool fading) {
    // The seed counts the shakes, so each one gets its own pattern, and the patterns come in the
    // same order for every new Tweens.
    std::mt19937 random(_shakes++);
    std::uniform_real_distribution<float> any(-1, 1);
    // At least one jolt, even for a very short time. 10 jolts a second for 0.5 seconds give 5
    // offsets between the two zeros, scaled by 1, 0.8, 0.6, 0.4 and 0.2 if fading.
    const int count = std::max(1, int(jolts * seconds));
    std::vector<Vector3> offsets = {{}};
    Vector3 direction;
    for (int i = 0; i < count; ++i) {
        // Each jolt goes roughly against the last one.
        direction = Normalized(Vector3{any(random), any(random), any(random)} - direction);
        offsets.push_back(Scale(direction, strength) * (fading ? 1 - float(i) / float(count) : 1));
    }
    offsets.push_back({});
    auto motion = std::make_unique<ShakeMotion>(std::move(get), std::move(set), std::move(offsets));
    return Play(target, std::move(motion), seconds).Eased(EaseKind::Linear);
}

Tween Tweens::After(const Owner& owner, float seconds, std::function<void()> callback) {
    // The delay is the duration of a tween without a motion, and the callback runs on its
    // completion.
    return Play(owner, nullptr, seconds, Calls).OnComplete(std::move(callback));
}

TweenSequence Tweens::Sequence(const Owner& owner) { return {*this, Play(owner, nullptr, 0)}; }

Tween Tweens::Play(const OwnerRef& target, std::unique_ptr<Motion> motion, float seconds, Turn turn) {
    PlayingTween& tween = TakePlace();
    tween.target = target;
    tween.motion = std::move(motion);
    tween.ease = FunctionOf(EaseKind::Unset);
    tween.duration = seconds;
    tween.startFrame = _clock.FrameCount();
    _turns[turn].push_back(&tween);
    return Tween(tween);
}

void Tweens::Kill(const Owner& target) {
    for (const Tween& tween : Of(target)) tween.Kill();
}

void Tweens::Complete(const Owner& target) {
    for (const Tween& tween : Of(target)) tween.Complete();
}

void Tweens::Kill(std::string_view id) {
    const auto named = [id](const PlayingTween& tween) { return tween.details && tween.details->id == id; };
    for (const Tween& tween : Find(named)) tween.Kill();
}

void Tweens::Step() {
    for (auto& tweens : _turns) Step(tweens);
    FreeEnded();
}

void Tweens::Step(std::vector<PlayingTween*>& tweens) {
    const size_t count = tweens.size();  // Callbacks may add tweens.
    size_t kept = 0;
    for (size_t i = 0; i < count; ++i) {
        // Refers to the place in the pool, not to the list's element, so it stays valid when a
        // callback adds a tween and the list is reallocated.
        PlayingTween& tween = *tweens[i];
        // Tweens in a sequence are not moved here but stay listed, so that Find still sees them. A
        // tween started in this frame waits for the next one. Without that, a sequence could
        // complete at length 0 before it is filled.
        if (!tween.ended && !tween.inSequence && tween.startFrame != _clock.FrameCount()) {
            tween.MoveTo(tween.time + (tween.unscaled ? _clock.UnscaledDeltaTime() : _clock.DeltaTime()));
            if (tween.time >= tween.Length()) tween.End(PlayingTween::Ending::Completed);
        }
        // Also catches tweens that were killed since the last Step. One that a callback ends after
        // the loop has passed it is collected in the next Step.
        if (tween.ended) {
            _ended.push_back(&tween);
        } else {
            tweens[kept++] = &tween;
        }
    }
    // Removes only the gap between the kept tweens and those that callbacks added. With 4 at
    // first, 3 kept and 2 added, element 3 goes and the new ones move up.
    tweens.erase(tweens.begin() + kept, tweens.begin() + count);
}

PlayingTween& Tweens::TakePlace() {
    if (_free.empty()) {
        const auto& block = _blocks.emplace_back(std::make_unique<PlayingTween[]>(BlockSize));
        // Filled from the end, so that back() hands out the places of a block in ascending order.
        for (size_t i = BlockSize; i-- > 0;) _free.push_back(&block[i]);
    }
    PlayingTween* place = _free.back();
    _free.pop_back();
    return *place;
}

void Tweens::FreeEnded() {
    while (!_ended.empty()) {
        PlayingTween* place = _ended.back();
        _ended.pop_back();
        PlayingTween old;
        // Until the swap, `old` is the fresh content for the place. Its higher generation tells
        // the next tween here from the one that earlier handles refer to.
        old.generation = place->generation + 1;
        std::swap(*place, old);
        _free.push_back(place);
        // `old` is destroyed here. Destructors of its callbacks may start or kill tweens.
    }
}
