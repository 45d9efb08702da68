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

// Joins the sources, the listener and the device. The app has one, which is silent until it is given speakers.
class AudioMixer {
public:
    AudioMixer(const AudioListener& listener, const TimeSource& time);

    // Before anything plays.
    void UseDevice(std::unique_ptr<AudioDevice> device) { _device = std::move(device); }
    AudioDevice& GetDevice() const { return *_device; }

    // Made on first use; it stays where it is.
    AudioMixerGroup& Group(const std::string& name) { return _groups[name]; }

    // Once a frame, when the listener has moved.
    void FollowListener();

private:
    const AudioListener& _listener;
    std::unique_ptr<AudioDevice> _device;
    std::map<std::string, AudioMixerGroup> _groups;
};
