/*
 * Reads a JSON index of keys and paths, and joins each accepted key with the settings of its
 * folder, a mixer group and a clip. The constructor does all the loading, and the lookups only
 * read. Sounds of folders with SupportIdPlay are also grouped under a base key, whose number from
 * IdOf is the argument for VariantsOf.
 */
#include "view/sound/sound_index.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/files/files.h"
#include "engine/record/json.h"
#include "engine/sound/audio_mixer.h"
#include "engine/template/resource_path_file_info.h"
#include "engine/text/numbers.h"
#include "engine/text/strings.h"

SoundIndex::SoundIndex(const std::filesystem::path& resources, std::span<const FolderProperties> folders,
                       AudioMixer& mixer) {
    const std::string name = fmt::format("{}.json", ResourcePathFileInfo::SfxPathConfigFileName);
    ResourcePathFileInfo::ResourcePathData index;
    // If the file cannot be read, an empty object stands in for it and the index has no sounds.
    ReadJson(ReadFile(resources / name).value_or("{}"), index, name);
    for (auto& [key, path] : index.content) {
        std::ranges::replace(path, '\\', '/');
        const std::vector<std::string_view> steps = Miscs::Split(path, '/');
        // The second step of the path chooses the folder: Sfx/UI/x gives UI.
        const auto folder = std::ranges::find(folders, steps.size() > 1 ? steps[1] : "", &FolderProperties::FolderName);
        if (folder == folders.end() || Find(key)) {
            LogWarning("The sound {}/{} is left out: its folder is unknown, or its key is taken.", path, key);
            continue;
        }
        // A std::map does not move its entries on later insertions, so AddVariant may keep a
        // pointer to this one.
        AudioProperties& sound = _audioPropertiesMapByKey[key];
        sound = {*folder, key, &mixer.Group(std::string(folder->MixerGroup)),
                 AudioClip::Open(resources / path / (key + ".wav"))};
        if (folder->SupportIdPlay) AddVariant(sound);
    }
}

const AudioProperties* SoundIndex::Find(std::string_view key) const {
    const auto found = _audioPropertiesMapByKey.find(key);
    return found == _audioPropertiesMapByKey.end() ? nullptr : &found->second;
}

int SoundIndex::IdOf(std::string_view idKey) const {
    const auto found = _audioIdByKey.find(idKey);
    return found == _audioIdByKey.end() ? -1 : found->second;
}

std::span<const AudioProperties* const> SoundIndex::VariantsOf(int id) const {
    // The cast turns -1 into a huge number, so one comparison rejects negative and too large ids.
    if (size_t(id) >= _audioPropertiesMapById.size()) return {};
    return _audioPropertiesMapById[size_t(id)];
}

void SoundIndex::AddVariant(const AudioProperties& sound) {
    const size_t cut = sound.Key.rfind('_');
    const std::string_view suffix = cut == std::string::npos ? "" : std::string_view(sound.Key).substr(cut + 1);
    // A sound with another suffix gets no id, but Find still returns it by its full key.
    if (int number = 0; !TypeParse::TryParse(suffix, number) && !suffix.starts_with("voice"))
        return LogWarning("audio clip name not supported: {}", sound.Key);
    // Keys hit_0 and hit_1 share the id of hit. The size is read before the insertion, so a new id
    // equals the index of the list appended next.
    const auto [id, isNew] = _audioIdByKey.try_emplace(sound.Key.substr(0, cut), int(_audioIdByKey.size()));
    if (isNew) _audioPropertiesMapById.emplace_back();
    _audioPropertiesMapById[size_t(id->second)].push_back(&sound);
}
