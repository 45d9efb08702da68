#include "engine/sound/audio_device.h"

#include <algorithm>

#include "engine/sound/audio_clip.h"
#include "engine/time/frame_clock.h"

AudioDevice::Voice NullAudioDevice::Start(const AudioClip& clip, const VoiceSettings& settings) {
    const size_t place = size_t(std::ranges::find(_voices, false, &SilentVoice::taken) - _voices.begin());
    if (place == _voices.size()) _voices.emplace_back();
    _voices[place] = {true, settings.loop, settings.pitch, _time.Seconds() + clip.Seconds() / settings.pitch};
    return Voice(place + 1);
}

void NullAudioDevice::Change(Voice voice, const VoiceSettings& settings) {
    SilentVoice& changed = _voices[voice - 1];
    const double now = _time.Seconds();
    changed = {true, settings.loop, settings.pitch, now + (changed.end - now) * changed.pitch / settings.pitch};
}

bool NullAudioDevice::IsPlaying(Voice voice) const {
    return _voices[voice - 1].loop || _time.Seconds() < _voices[voice - 1].end;
}
