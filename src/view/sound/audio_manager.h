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

// Plays every sound of the game by its key; the sound's folder decides how. A key without a sound is silent.
// The app has one, which outlives the scenes:
//
//     GetScope().Need<AudioManager>().Play("sfx_unlock");
class AudioManager : public Component {
public:
    using PlayingId = uint64_t;
    static constexpr PlayingId NotPlaying = 0;

    // With the sounds in the app's read-only folder. The names of `folders` must outlive it.
    AudioManager(Scope& app, std::span<const FolderProperties> folders);

    // Only a Clip3D minds the position. Without one, or without a listener, it is heard as if it were near.
    void Play(std::string_view key, std::optional<Vector3> position = {});
    void Play(int resourceId, Vector3 position);  // Any of the id's variants.

    int GetAudioResourceIdByKey(std::string_view key) const { return _index.IdOf(key); }  // -1 for an unknown key.
    bool IsAudio3D(std::string_view key) const;

    // Ends the music or the dialog's line at once; nothing for other types.
    void Stop(AudioType audioType);
    void StopBgm(float fadeTime) { FadeOut(_bgmPlayingInfo, fadeTime); }
    void StopEnvironment(float fadeTime) { FadeOut(_envPlayingInfo, fadeTime); }

    // One of the unit's lines, not the same as the last time.
    void PlayRoleDubbingByBuildingKey(std::string_view buildingKey, Vector3 position);
    void PlayRoleDubbingBySoldierKey(std::string_view soldierKey, Vector3 position);

    // Repeats a Clip2D or a Clip3D until it is stopped. A time of 0 or less is no fade.
    PlayingId PlayLoop(std::string_view key, float fadeInTime, float fadeOutTime, Vector3 position);
    void StopLooping(PlayingId playingId);

    // Of music and ambience. What is not between 0 and 1 is ignored.
    void SetMusicVolume(float volume);
    float MusicVolume() const { return _musicVolume; }

    bool inGuideScene = false;  // Then units say nothing, so that the teacher is understood.

private:
    struct AudioPlayingInfo {
        const AudioProperties* Properties = nullptr;
        Ref<AudioSource> PlayingAudioSource;
        double CreateTime = 0;
        PlayingId ClipId = NotPlaying;  // Of a loop,
        float FadeOutTime = 0;          // and so is this.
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
    Tween _currentDelay;                             // Before a line that may be discarded.
    std::map<std::string, int> _lastRandomIndexDic;  // Which line each unit said last.
};
