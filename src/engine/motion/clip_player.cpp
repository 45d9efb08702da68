/*
 * Plays clips by writing the values of their curves into named fields. The constructor pairs each
 * track with the setter of its field. After that the list of clips stays as it is, because the
 * current clip, the flags and the running tweens point into it. Play leads to Restart, which shows
 * the first pose and lets Start hand a Run to the tweens; the tween then drives Run, which sets
 * the fields. Flags also go through Start, but each has a tween of its own.
 */
#include "engine/motion/clip_player.h"

#include <algorithm>
#include <cmath>

#include "engine/base/log.h"
#include "engine/motion/tweens.h"

class ClipPlayer::Run final : public Motion {
public:
    Run(const ClipPlayer& player, const BoundClip& bound, float from) : _player(player), _bound(bound), _from(from) {}

    void Begin() override {
        if (_player._onStarted) _player._onStarted(_bound.clip.name);
    }

    void Show(float part) override {
        // A loop wraps around, while a single clip covers only what is left. From 0.75 at part
        // 0.5, a loop shows 0.25 and a single clip 0.875.
        const bool loop = _bound.clip.loop;
        _bound.Show(loop ? std::fmod(_from + part, 1.0f) : Lerp(_from, 1.0f, part));
    }

private:
    const ClipPlayer& _player;
    const BoundClip& _bound;
    float _from;
};

ClipPlayer::ClipPlayer(Tweens& tweens, const std::vector<Clip>& clips,
                       const std::function<FieldSetter(const std::string& field)>& findField)
    : _tweens(tweens) {
    for (const Clip& clip : clips) {
        BoundClip& bound = _clips.emplace_back(BoundClip{clip, {}});
        for (const ClipTrack& track : clip.tracks) {
            // Stored even if empty, so that setters and tracks keep the same indexes. Show skips
            // the empty ones.
            bound.setters.push_back(findField(track.field));
            if (!bound.setters.back()) LogWarning("Clip {} moves {}, which does not exist.", clip.name, track.field);
        }
    }
}

void ClipPlayer::BoundClip::Show(float time) const {
    for (size_t i = 0; i < setters.size(); ++i) {
        if (setters[i]) setters[i](clip.tracks[i].curve.At(time));
    }
}

const ClipPlayer::BoundClip* ClipPlayer::Find(std::string_view clip) const {
    const auto found =
        std::ranges::find(_clips, clip, [](const BoundClip& bound) { return std::string_view(bound.clip.name); });
    return found == _clips.end() ? nullptr : &*found;
}

float ClipPlayer::Length(std::string_view clip) const {
    const BoundClip* bound = Find(clip);
    return bound ? bound->clip.length : 0;
}

void ClipPlayer::Play(std::string_view clip, float speed) {
    if (!IsIn(clip) || !_playing.Active()) Restart(clip, 0, speed);
}

void ClipPlayer::Restart(std::string_view clip, float from, float speed) {
    const BoundClip* bound = Find(clip);
    // Comes before Stop, so an unknown name leaves the running clip alone.
    if (!bound) return;
    Stop();
    _current = bound;
    bound->Show(from);  // At once, because the tween only begins in the next frame.
    _playing = Start(*bound, from, speed);
}

void ClipPlayer::Stop() {
    _playing.Kill();
    _current = nullptr;
}

void ClipPlayer::SetFlag(std::string_view flag, bool set) {
    const BoundClip* bound = Find(flag);
    // A flag whose clip has finished stays in the map, so it must be cleared before it can play
    // again.
    if (!bound || _flags.contains(bound) == set) return;
    if (set) {
        _flags[bound] = Start(*bound, 0, 1);
    } else {
        _flags[bound].Kill();
        _flags.erase(bound);
        bound->Show(0);
    }
}

Tween ClipPlayer::Start(const BoundClip& bound, float from, float speed) {
    const Clip& clip = bound.clip;
    // A pass of a loop takes the whole length, wherever it starts. A single clip of 2 seconds from
    // 0.25 takes 2 * 0.75 = 1.5 at speed 1.
    const float seconds = clip.length / speed * (clip.loop ? 1 : 1 - from);
    const Tween run = _tweens.Play(*this, std::make_unique<Run>(*this, bound, from), seconds, Tweens::Clips);
    run.Eased(EaseKind::Linear).Loops(clip.loop ? Endless : 1).Unscaled(clip.unscaled);
    return run.OnComplete([this, &clip] {
        if (_onFinished) _onFinished(clip.name);
    });
}
