#pragma once

#include <map>
#include <memory>
#include <string>

#include "engine/sound/audio_device.h"

struct AudioListener;

// Sounds of one kind, whose volume is set together.
struct AudioMixerGroup {
    float volume = 1;
};

// Holds the audio device and the groups of sounds. Silent until UseDevice.
class AudioMixer {
public:
    AudioMixer(const AudioListener& listener, const TimeSource& time);

    // Call this before anything plays.
    void UseDevice(std::unique_ptr<AudioDevice> device) { _device = std::move(device); }
    AudioDevice& GetDevice() const { return *_device; }

    // Made on first use. The reference stays valid.
    AudioMixerGroup& Group(const std::string& name) { return _groups[name]; }

    // Called once a frame, after the listener has moved.
    void FollowListener();

private:
    const AudioListener& _listener;
    std::unique_ptr<AudioDevice> _device;
    std::map<std::string, AudioMixerGroup> _groups;
};
