/*
 * Runs the audio sources of one-off sounds and loops as children of a holder object. PlayOnce
 * takes a source from a pool, and the caller gives it back through Return or FadeAndReturn. A loop
 * gets a source of its own, which FadeAndDestroy ends. Both kinds begin in StartSource, and fades
 * are tweens of the volume in the source's settings.
 */
#include "view/sound/sound_sources.h"

#include "engine/base/scope.h"
#include "engine/motion/tweens.h"
#include "engine/time/frame_clock.h"
#include "view/sound/sound_index.h"

namespace {

constexpr float IncrementalPitchStart = 0.9f, IncrementalPitchInterval = 0.05f;
constexpr double IncrementalPitchForgetDuration = 0.5;

AudioSource& StartSource(AudioSource& source, const AudioProperties& sound, std::optional<Vector3> position,
                         const VoiceSettings& settings) {
    source.GetObject().name = sound.Key;
    source.GetObject().SetPosition(position.value_or(Vector3()));
    // Replaces all settings, so that a pooled source keeps no volume or pitch of its last sound.
    // The spatial flag must therefore be set afterwards.
    source.settings = settings;
    source.settings.spatial = position.has_value();
    source.group = sound.Group;
    // A sound without a clip still takes up a source, but starts nothing on it.
    if (sound.Clip) source.Play(*sound.Clip);
    return source;
}

}  // namespace

SoundSources::SoundSources(Object& holder)
    : _holder(holder), _clock(holder.GetScope().Need<FrameClock>()), _tweens(holder.GetScope().Need<Tweens>()) {}

AudioSource& SoundSources::PlayOnce(const AudioProperties& sound, std::optional<Vector3> position, float volume) {
    if (_audioSourceBuffer.empty()) _audioSourceBuffer.emplace_back(MakeSource());
    AudioSource& source = *_audioSourceBuffer.front();
    _audioSourceBuffer.erase(_audioSourceBuffer.begin());
    return StartSource(source, sound, position, {.volume = volume, .pitch = NextPitch(sound)});
}

void SoundSources::Return(AudioSource& source) {
    source.GetObject().name = "buffered";
    source.Stop();
    _audioSourceBuffer.emplace_back(source);
}

void SoundSources::FadeAndReturn(AudioSource& source, float seconds) {
    if (seconds <= 0) return Return(source);
    // The source joins the pool only when the fade is complete, so PlayOnce cannot hand it out
    // while it is still fading.
    Fade(source, 0, seconds, EaseKind::Linear).OnComplete([this, &source] { Return(source); });
}

AudioSource& SoundSources::PlayLoop(const AudioProperties& sound, std::optional<Vector3> position, float volume) {
    return StartSource(MakeSource(), sound, position, {.volume = volume, .loop = true});
}

void SoundSources::FadeAndDestroy(AudioSource& source, float seconds, EaseKind ease) {
    if (seconds <= 0) return source.GetObject().DestroyNow();
    Fade(source, 0, seconds, ease).OnComplete([&source] { source.GetObject().Destroy(); });
}

Tween SoundSources::Fade(AudioSource& source, float volume, float seconds, EaseKind ease) {
    // Ends an earlier fade first, since two tweens would both write the volume.
    source.EndOwned();
    if (seconds > 0) return _tweens.To(source, source.settings.volume, volume, seconds).Eased(ease).Unscaled();
    source.settings.volume = volume;
    return {};
}

float SoundSources::NextPitch(const AudioProperties& sound) {
    if (sound.Pitch == PitchType::Still) return 1;
    if (sound.Pitch == PitchType::Random) return _random.Float(0.9f, 1.1f);
    const double now = _clock.RealTime();
    const auto [known, isFirst] = _pitchValueDic.try_emplace(&sound);
    LastPitchInfo& last = known->second;
    // Quick repeats give pitches of 0.9, 0.95, 1.0 and so on, and a gap of more than half a second
    // goes back to 0.9. The time is stored on each call, so the gap counts from the latest play.
    const bool beginsAnew = isFirst || now - last.LastPitchTime > IncrementalPitchForgetDuration;
    last = {beginsAnew ? IncrementalPitchStart : last.LastPitch + IncrementalPitchInterval, now};
    return last.LastPitch;
}
