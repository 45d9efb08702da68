#include "engine/sound/audio_mixer.h"

#include "engine/sound/audio_listener_util.h"

AudioMixer::AudioMixer(const AudioListener& listener, const TimeSource& time)
    : _listener(listener), _device(std::make_unique<NullAudioDevice>(time)) {}

void AudioMixer::FollowListener() {
    if (const Object* ears = _listener.listener.TryGet()) {
        _device->SetListener(ears->Position(), ears->Forward(), ears->Up(), _listener.volume);
    } else {
        _device->SetListener({}, {0, 0, 1}, {0, 1, 0}, _listener.volume);
    }
}
