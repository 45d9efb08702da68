#pragma once

#include <filesystem>
#include <map>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/sound/audio_clip.h"

class AudioMixer;
struct AudioMixerGroup;

enum class AudioType { Bgm, Environment, Clip2D, Clip3D, DubbingRoleInterrupt, DubbingRoleDiscard, DubbingDialog };

// An incremental pitch rises while the sound is repeated quickly.
enum class PitchType { Still, Random, Incremental };

// How the sounds of one folder are played.
struct FolderProperties {
    std::string_view FolderName;
    AudioType Type = AudioType::Clip2D;
    std::string_view MixerGroup;
    int Priority = 0;               // A clip can replace one of the same or a lower priority.
    float ConvertDuration = 0.05f;  // Seconds of the fade when one sound replaces another.
    PitchType Pitch = PitchType::Still;
    bool SupportIdPlay = false;  // Makes x_0, x_1 and x_voice1 random variants of x.
};

struct AudioProperties : FolderProperties {
    std::string Key;
    const AudioMixerGroup* Group = nullptr;
    std::optional<AudioClip> Clip;  // Empty if the file cannot be used. Then the sound is silent.
};

// The sounds that the index "sfx_paths" lists. Pointers to them stay valid.
class SoundIndex {
public:
    // Logs and skips a sound whose folder is not among `folders`, or whose key is taken.
    SoundIndex(const std::filesystem::path& resources, std::span<const FolderProperties> folders, AudioMixer& mixer);

    const AudioProperties* Find(std::string_view key) const;

    int IdOf(std::string_view idKey) const;  // -1 for a key without variants.
    std::span<const AudioProperties* const> VariantsOf(int id) const;

private:
    void AddVariant(const AudioProperties& sound);

    std::map<std::string, AudioProperties, std::less<>> _audioPropertiesMapByKey;
    std::map<std::string, int, std::less<>> _audioIdByKey;
    std::vector<std::vector<const AudioProperties*>> _audioPropertiesMapById;
};
