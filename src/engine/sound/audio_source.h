#pragma once

#include "engine/object/component.h"
#include "engine/sound/audio_device.h"

struct AudioMixerGroup;

// Plays one clip at a time, and stops when its object is deactivated.
class AudioSource : public Component {
public:
    VoiceSettings settings;  // `position` is ignored: the object's own is used.
    const AudioMixerGroup* group = nullptr;

    void Play(const AudioClip& clip);
    void Stop();
    bool IsPlaying() const { return _voice != AudioDevice::NoVoice && _device->IsPlaying(_voice); }

private:
    void LateUpdated() override;
    void Disabled() override { Stop(); }

    VoiceSettings Mixed() const;

    AudioDevice* _device = nullptr;
    AudioDevice::Voice _voice = AudioDevice::NoVoice;
    VoiceSettings _heard;
};
