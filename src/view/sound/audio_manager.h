#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "view/sound/sound_index.h"
#include "view/sound/sound_sources.h"

struct AudioListener;

// Plays every sound of the game by its key. A key without a sound is silent.
//
//     GetScope().Need<AudioManager>().Play("sfx_unlock");
class AudioManager : public Component {
public:
    using PlayingId = uint64_t;
    static constexpr PlayingId NotPlaying = 0;

    // Loads the sounds of the app's read-only folder. The texts in `folders` must outlive this object.
    AudioManager(Scope& app, std::span<const FolderProperties> folders);

    // Only a Clip3D uses the position. Without a position or a listener, it plays like a Clip2D.
    void Play(std::string_view key, std::optional<Vector3> position = {});
    void Play(int resourceId, Vector3 position);  // Plays a random variant of the sound.

    int GetAudioResourceIdByKey(std::string_view key) const { return _index.IdOf(key); }  // -1 if it has no variants.
    bool IsAudio3D(std::string_view key) const;

    // Stops a Bgm or DubbingDialog sound at once. Ignores other types.
    void Stop(AudioType audioType);
    void StopBgm(float fadeTime) { FadeOut(_bgmPlayingInfo, fadeTime); }
    void StopEnvironment(float fadeTime) { FadeOut(_envPlayingInfo, fadeTime); }

    // Plays a random one of the unit's lines, if it has any, but not the one chosen last time.
    void PlayRoleDubbingByBuildingKey(std::string_view buildingKey, Vector3 position);
    void PlayRoleDubbingBySoldierKey(std::string_view soldierKey, Vector3 position);

    // Repeats a Clip2D or Clip3D. Fades are in seconds; 0 or less means no fade.
    PlayingId PlayLoop(std::string_view key, float fadeInTime, float fadeOutTime, Vector3 position);
    void StopLooping(PlayingId playingId);

    // For Bgm and Environment sounds, from 0 to 1. Ignores other values.
    void SetMusicVolume(float volume);
    float MusicVolume() const { return _musicVolume; }

    bool inGuideScene = false;  // Units do not speak during a lesson, so that the teacher is heard.

private:
    struct AudioPlayingInfo {
        const AudioProperties* Properties = nullptr;
        Ref<AudioSource> PlayingAudioSource;
        double CreateTime = 0;
        PlayingId ClipId = NotPlaying;  // For loops only.
        float FadeOutTime = 0;          // For loops only, in seconds.
    };

    void Created() override { _sources.emplace(GetObject()); }
    void Updated() override;

    void Play(const AudioProperties& sound, std::optional<Vector3> position);
    void CrossFade(AudioPlayingInfo& slot, const AudioProperties& sound);
    void FadeOut(AudioPlayingInfo& slot, float seconds);
    void PlayClip3D(const AudioProperties& sound, std::optional<Vector3> position);
    void PlayClip(const AudioProperties& sound, std::optional<Vector3> position);
    bool HasJustBegun(const std::vector<AudioPlayingInfo>& playing, const AudioProperties& sound, double seconds) const;

    void PlayDubbingRoleInterrupt(const AudioProperties& sound);
    void PlayDubbingRoleDiscard(const AudioProperties& sound);
    void PlayDubbingDialog(const AudioProperties& sound);
    void PlayRoleDubbing(std::string base, Vector3 position);
    void EndLine(Ref<AudioSource>& line);

    const FrameClock& _clock;
    Tweens& _tweens;
    const AudioListener& _ears;
    const SoundIndex _index;
    std::optional<SoundSources> _sources;
    Random _random;

    float _musicVolume = 1;
    AudioPlayingInfo _bgmPlayingInfo, _envPlayingInfo;
    std::vector<AudioPlayingInfo> _playingClips;  // The highest priority first.
    std::vector<AudioPlayingInfo> _loops;
    PlayingId _lastLoop = NotPlaying;

    Ref<AudioSource> _playingDubbingRole, _playingDubbingDialog;
    Tween _currentDelay;                             // The wait before a DubbingRoleDiscard line.
    std::map<std::string, int> _lastRandomIndexDic;  // The line chosen last for each unit.
};
