#include "sound_packer/pack_sounds.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <map>
#include <stdexcept>

#include "engine/files/files.h"
#include "engine/sound/audio_clip.h"
#include "engine/template/resource_path_file_info.h"
#include "sound_packer/performance.h"
#include "sound_packer/sound_recipe.h"

namespace {

class RenderedSounds {
public:
    template <typename Render>
    void Add(const std::string& folder, const std::string& key, bool isLoop, Render render) try {
        if (_sounds.contains(key)) throw std::runtime_error("there are two of that name");
        if (key.find_first_of("\"\\/.") != key.npos) throw std::runtime_error("that is no name for a file");
        const Channels sound = render();
        const float change = isLoop ? LoopLoudness - AverageLoudness(sound) : EffectLoudness - PeakLoudness(sound);
        _sounds[key] = {"Sfx/" + folder,
                        EncodeWav(Quantize(sound, FromDecibels(change)), SampleRate, int(sound.size()))};
    } catch (const std::runtime_error& problem) {
        throw std::runtime_error(fmt::format("the sound {}: {}", key, problem.what()));
    }

    // Writes the index last, because the build takes it as the sign that all sounds are there.
    void WriteTo(const std::filesystem::path& data) const {
        const std::filesystem::path index = data / fmt::format("{}.json", ResourcePathFileInfo::SfxPathConfigFileName);
        std::filesystem::remove(index);
        std::filesystem::remove_all(data / "Sfx");
        std::vector<std::string> units;
        for (const auto& [key, sound] : _sounds) {
            WriteFile(data / sound.path / (key + ".wav"), sound.wav);
            units.push_back(fmt::format(R"({{"FileName": "{}", "Path": "{}"}})", key, sound.path));
        }
        WriteFile(index, fmt::format("{{\"content\": [\n{}\n]}}\n", fmt::join(units, ",\n")));
    }

private:
    struct Rendered {
        std::string path, wav;
    };
    std::map<std::string, Rendered> _sounds;  // By key.
};

}  // namespace

void PackSounds(const std::filesystem::path& sources, const std::filesystem::path& soundFont,
                const std::filesystem::path& data) {
    RenderedSounds sounds;
    for (const std::filesystem::path& file : std::filesystem::recursive_directory_iterator(sources)) {
        if (file.extension() == ".sounds") {
            for (const SoundRecipe& recipe : ReadSoundRecipes(ReadFile(file).value(), file.native()))
                sounds.Add(file.stem(), recipe.key, recipe.loop > 0, [&] { return Channels{RenderRecipe(recipe)}; });
        } else if (file.extension() == ".score") {
            const Score score = ReadScore(ReadFile(file).value(), file.native());
            sounds.Add(file.parent_path().filename(), file.stem(), true, [&] { return Perform(score, soundFont); });
        }
    }
    sounds.WriteTo(data);
}
