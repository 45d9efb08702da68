#pragma once

#include <optional>
#include <unordered_map>
#include <vector>

#include "engine/motion/tween.h"
#include "engine/object/object.h"
#include "engine/random/random.h"
#include "engine/sound/audio_source.h"

class FrameClock;
class Tweens;
struct AudioProperties;

// Makes, fades and ends the sources of sounds. Fades go on during a pause.
class SoundSources {
public:
    explicit SoundSources(Object& holder);

    // The source comes from a pool, to which it must be returned.
    AudioSource& PlayOnce(const AudioProperties& sound, std::optional<Vector3> position = {}, float volume = 1);
    void Return(AudioSource& source);
    void FadeAndReturn(AudioSource& source, float seconds);

    AudioSource& PlayLoop(const AudioProperties& sound, std::optional<Vector3> position, float volume);
    void FadeAndDestroy(AudioSource& source, float seconds, EaseKind ease);

    // With 0 seconds or less there is no fade, and the tween is empty.
    Tween Fade(AudioSource& source, float volume, float seconds, EaseKind ease);

private:
    struct LastPitchInfo {
        float LastPitch = 0;
        double LastPitchTime = 0;
    };

    AudioSource& MakeSource() { return *_holder.AddChild("")->Add<AudioSource>(); }
    float NextPitch(const AudioProperties& sound);

    Object& _holder;
    const FrameClock& _clock;
    Tweens& _tweens;
    Random _random;
    std::vector<Ref<AudioSource>> _audioSourceBuffer;  // Idle sources, the longest idle first.
    std::unordered_map<const AudioProperties*, LastPitchInfo> _pitchValueDic;
};
