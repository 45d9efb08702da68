#include "view/sound/audio_manager.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "engine/files/folders.h"
#include "engine/motion/tweens.h"
#include "engine/sound/audio_listener_util.h"
#include "engine/sound/audio_mixer.h"
#include "engine/time/frame_clock.h"
#include "sim/core/consts.h"

namespace {

constexpr size_t MaxPlayingClipCount = 8;
constexpr float SwallowDistance = 50;
constexpr double SameClipSeconds = 0.01, SameLoopSeconds = 0.1;  // A sound that is repeated sooner plays only once.

constexpr float NormalMusicDubbingRoleVolume = -4.5f, BattleMusicDubbingRoleVolume = -3;  // In decibels.
constexpr float DiscardableLineDelay = 0.5f;
constexpr int LinesOfARole = 4;

}  // namespace

AudioManager::AudioManager(Scope& app, std::span<const FolderProperties> folders)
    : _clock(app.Need<FrameClock>()),
      _tweens(app.Need<Tweens>()),
      _ears(app.Need<AudioListener>()),
      _index(app.Need<Folders>().readOnly, folders, app.Need<AudioMixer>()) {}

void AudioManager::Play(std::string_view key, std::optional<Vector3> position) {
    if (const AudioProperties* sound = _index.Find(key)) Play(*sound, position);
}

void AudioManager::Play(int resourceId, Vector3 position) {
    const auto variants = _index.VariantsOf(resourceId);
    if (!variants.empty()) Play(*variants[size_t(_random.Int(0, int(variants.size())))], position);
}

void AudioManager::Play(const AudioProperties& sound, std::optional<Vector3> position) {
    switch (sound.Type) {
        case AudioType::Bgm:
            return CrossFade(_bgmPlayingInfo, sound);
        case AudioType::Environment:
            return CrossFade(_envPlayingInfo, sound);
        case AudioType::Clip2D:
            return PlayClip(sound, {});
        case AudioType::Clip3D:
            return PlayClip3D(sound, position);
        case AudioType::DubbingRoleInterrupt:
            return PlayDubbingRoleInterrupt(sound);
        case AudioType::DubbingRoleDiscard:
            return PlayDubbingRoleDiscard(sound);
        case AudioType::DubbingDialog:
            return PlayDubbingDialog(sound);
    }
}

bool AudioManager::IsAudio3D(std::string_view key) const {
    const AudioProperties* sound = _index.Find(key);
    return sound && sound->Type == AudioType::Clip3D;
}

void AudioManager::Stop(AudioType audioType) {
    if (audioType == AudioType::DubbingDialog) EndLine(_playingDubbingDialog);
    if (audioType != AudioType::Bgm) return;
    StopBgm(0);
    _bgmPlayingInfo = {};
}

void AudioManager::Updated() {
    std::erase_if(_playingClips, [this](const AudioPlayingInfo& clip) {
        if (clip.PlayingAudioSource->IsPlaying()) return false;
        _sources->Return(*clip.PlayingAudioSource);
        return true;
    });
    if (_playingDubbingRole && !_playingDubbingRole->IsPlaying()) EndLine(_playingDubbingRole);
}

// Music and ambience

void AudioManager::CrossFade(AudioPlayingInfo& slot, const AudioProperties& sound) {
    if (slot.PlayingAudioSource && slot.Properties == &sound) return;
    FadeOut(slot, sound.ConvertDuration);
    slot = {&sound, _sources->PlayLoop(sound, {}, 0)};
    _sources->Fade(*slot.PlayingAudioSource, _musicVolume, sound.ConvertDuration, EaseKind::OutQuad);
}

// Forgets the source at once, so that the same music can begin again during the fade.
void AudioManager::FadeOut(AudioPlayingInfo& slot, float seconds) {
    if (AudioSource* source = slot.PlayingAudioSource.TryGet())
        _sources->FadeAndDestroy(*source, seconds, EaseKind::OutQuad);
    slot.PlayingAudioSource = {};
}

void AudioManager::SetMusicVolume(float volume) {
    if (!(volume >= 0 && volume <= 1)) return;
    _musicVolume = volume;
    for (const AudioPlayingInfo* slot : {&_bgmPlayingInfo, &_envPlayingInfo}) {
        if (slot->PlayingAudioSource) _sources->Fade(*slot->PlayingAudioSource, volume, 0, EaseKind::Linear);
    }
}

// Effects

void AudioManager::PlayClip3D(const AudioProperties& sound, std::optional<Vector3> position) {
    if (!position || !_ears.listener) return PlayClip(sound, {});
    if (Distance(_ears.listener->Position(), *position) <= SwallowDistance) PlayClip(sound, position);
}

void AudioManager::PlayClip(const AudioProperties& sound, std::optional<Vector3> position) {
    if (HasJustBegun(_playingClips, sound, SameClipSeconds)) return;
    auto place = std::ranges::find_if(
        _playingClips, [&](const AudioPlayingInfo& clip) { return clip.Properties->Priority <= sound.Priority; });
    if (_playingClips.size() < MaxPlayingClipCount) {
        place = _playingClips.emplace(place);
    } else if (place != _playingClips.end()) {
        _sources->FadeAndReturn(*place->PlayingAudioSource, place->Properties->ConvertDuration);
    } else {
        return;
    }
    *place = {&sound, _sources->PlayOnce(sound, position), _clock.RealTime()};
}

bool AudioManager::HasJustBegun(const std::vector<AudioPlayingInfo>& playing, const AudioProperties& sound,
                                double seconds) const {
    return std::ranges::any_of(playing, [&](const AudioPlayingInfo& other) {
        return other.Properties == &sound && _clock.RealTime() - other.CreateTime < seconds;
    });
}

AudioManager::PlayingId AudioManager::PlayLoop(std::string_view key, float fadeInTime, float fadeOutTime,
                                               Vector3 position) {
    const AudioProperties* sound = _index.Find(key);
    if (!sound || (sound->Type != AudioType::Clip2D && sound->Type != AudioType::Clip3D)) return NotPlaying;
    if (HasJustBegun(_loops, *sound, SameLoopSeconds)) return NotPlaying;
    const auto place = sound->Type == AudioType::Clip3D ? std::optional(position) : std::nullopt;
    AudioSource& source = _sources->PlayLoop(*sound, place, fadeInTime > 0 ? 0 : 1);
    _sources->Fade(source, 1, fadeInTime, EaseKind::Linear);
    _loops.push_back({sound, source, _clock.RealTime(), ++_lastLoop, fadeOutTime});
    return _lastLoop;
}

void AudioManager::StopLooping(PlayingId playingId) {
    const auto loop = std::ranges::find(_loops, playingId, &AudioPlayingInfo::ClipId);
    if (loop == _loops.end()) return;
    if (AudioSource* source = loop->PlayingAudioSource.TryGet())
        _sources->FadeAndDestroy(*source, loop->FadeOutTime, EaseKind::Linear);
    _loops.erase(loop);
}

// Spoken lines

void AudioManager::PlayRoleDubbingByBuildingKey(std::string_view buildingKey, Vector3 position) {
    PlayRoleDubbing(fmt::format("dub_{}_", buildingKey), position);
}

// All levels of a soldier have the same lines, so the level at the end of the key is left out.
void AudioManager::PlayRoleDubbingBySoldierKey(std::string_view soldierKey, Vector3 position) {
    PlayRoleDubbing(fmt::format("dub_{}", soldierKey.substr(0, soldierKey.rfind('_') + 1)), position);
}

void AudioManager::PlayRoleDubbing(std::string base, Vector3 position) {
    const auto [last, isFirst] = _lastRandomIndexDic.try_emplace(std::move(base), 0);
    last->second = (last->second + _random.Int(isFirst ? 0 : 1, LinesOfARole)) % LinesOfARole;
    Play(fmt::format("{}{}", last->first, last->second), position);
}

void AudioManager::PlayDubbingRoleInterrupt(const AudioProperties& sound) {
    if (inGuideScene) return;
    EndLine(_playingDubbingRole);
    const bool inBattle = _bgmPlayingInfo.Properties && _bgmPlayingInfo.Properties->Key == Consts::BattleBGM;
    const float decibels = inBattle ? BattleMusicDubbingRoleVolume : NormalMusicDubbingRoleVolume;
    _playingDubbingRole = _sources->PlayOnce(sound, {}, std::pow(10.0f, decibels / 20));
}

void AudioManager::PlayDubbingRoleDiscard(const AudioProperties& sound) {
    if (inGuideScene) return;
    _currentDelay.Kill();
    const auto speak = [this, &sound] {
        if (!_playingDubbingRole) PlayDubbingRoleInterrupt(sound);
    };
    _currentDelay = _tweens.After(*this, DiscardableLineDelay, speak).Unscaled();
}

void AudioManager::PlayDubbingDialog(const AudioProperties& sound) {
    EndLine(_playingDubbingDialog);
    _playingDubbingDialog = _sources->PlayOnce(sound);
}

void AudioManager::EndLine(Ref<AudioSource>& line) {
    if (line) _sources->Return(*line);
    line = {};
}
