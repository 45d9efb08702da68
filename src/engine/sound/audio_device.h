#pragma once

#include <cstdint>
#include <vector>

#include "engine/math/vector.h"

class TimeSource;
struct AudioClip;

struct VoiceSettings {
    float volume = 1;
    float pitch = 1;  // A factor on the clip's speed.
    bool loop = false;

    // A spatial sound fades linearly to silence between the two distances from the listener.
    bool spatial = false;
    Vector3 position;
    float minDistance = 1, maxDistance = 80;

    bool operator==(const VoiceSettings&) const = default;
};

// Plays clips. A playing clip is a voice, whose number is valid until Stop.
class AudioDevice {
public:
    using Voice = uint32_t;
    static constexpr Voice NoVoice = 0;

    virtual ~AudioDevice() = default;

    // Returns NoVoice if all voices are in use. A paused device may also refuse sounds that end by themselves.
    virtual Voice Start(const AudioClip& clip, const VoiceSettings& settings) = 0;
    virtual void Change(Voice voice, const VoiceSettings& settings) = 0;
    virtual bool IsPlaying(Voice voice) const = 0;
    virtual void Stop(Voice voice) = 0;

    // `volume` is a factor on all sounds.
    virtual void SetListener(Vector3 /*position*/, Vector3 /*forward*/, Vector3 /*up*/, float /*volume*/) {}
    virtual void SetPaused(bool) {}
};

// A silent device, on which each clip still plays for its full length.
class NullAudioDevice : public AudioDevice {
public:
    explicit NullAudioDevice(const TimeSource& time) : _time(time) {}

    Voice Start(const AudioClip& clip, const VoiceSettings& settings) override;
    void Change(Voice voice, const VoiceSettings& settings) override;
    bool IsPlaying(Voice voice) const override;
    void Stop(Voice voice) override { _voices[voice - 1].taken = false; }

private:
    struct SilentVoice {
        bool taken = false, loop = false;
        float pitch = 1;
        double end = 0;
    };

    const TimeSource& _time;
    std::vector<SilentVoice> _voices;  // Voice n is at index n - 1.
};
