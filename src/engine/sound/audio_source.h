#pragma once

#include "engine/object/component.h"
#include "engine/sound/audio_device.h"

struct AudioMixerGroup;

// Plays one clip at a time, at its object's place. What is changed while it plays is heard from the end of the frame.
// It stops when its object is switched off or ends.
class AudioSource : public Component {
public:
    VoiceSettings settings;  // The position is the object's.
    const AudioMixerGroup* group = nullptr;

    // From the start, in place of what played before.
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
