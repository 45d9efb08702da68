#include "engine/sound/audio_source.h"

#include <algorithm>

#include "engine/base/scope.h"
#include "engine/object/object.h"
#include "engine/sound/audio_mixer.h"

void AudioSource::Play(const AudioClip& clip) {
    Stop();
    _device = &GetScope().Need<AudioMixer>().GetDevice();
    _heard = Mixed();
    _voice = _device->Start(clip, _heard);
}

void AudioSource::Stop() {
    if (_voice != AudioDevice::NoVoice) _device->Stop(_voice);
    _voice = AudioDevice::NoVoice;
}

void AudioSource::LateUpdated() {
    if (!IsPlaying()) return Stop();
    if (const VoiceSettings mixed = Mixed(); mixed != _heard) _device->Change(_voice, _heard = mixed);
}

VoiceSettings AudioSource::Mixed() const {
    constexpr float LowestPitch = 0.01f;
    VoiceSettings mixed = settings;
    mixed.volume = std::clamp(settings.volume, 0.0f, 1.0f) * (group ? group->volume : 1);
    mixed.pitch = std::max(settings.pitch, LowestPitch);
    mixed.position = GetObject().Position();
    return mixed;
}
