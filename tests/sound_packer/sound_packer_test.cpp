#include <gmock/gmock.h>

#include <cmath>

#include "engine/files/files.h"
#include "engine/files/folders.h"
#include "engine/files/temporary_folder.h"
#include "engine/sound/audio_clip.h"
#include "sound_packer/pack_sounds.h"
#include "sound_packer/score.h"
#include "sound_packer/sound_recipe.h"

namespace sound_packer_test {

using testing::ElementsAre;
using testing::FieldsAre;
using testing::HasSubstr;
using testing::ThrowsMessage;

struct PackedSound {
    std::string key, folder;
    double seconds = 0;
    Channels channels;
};

std::vector<PackedSound> PackedSounds(bool loops) {
    std::vector<PackedSound> sounds;
    for (const std::filesystem::path& file :
         std::filesystem::recursive_directory_iterator(PackedDataFolder() / "Sfx")) {
        const std::string folder = file.parent_path().filename();
        const bool isLoop = folder == "Music" || folder == "Environment" || folder == "Weather";
        if (file.extension() != ".wav" || isLoop != loops) continue;
        const AudioClip clip = AudioClip::Open(file).value();
        Channels channels(size_t(clip.channels));
        size_t count = 0;
        for (const int16_t sample : clip.ReadSamples())
            channels[count++ % channels.size()].push_back(float(sample) / INT16_MAX);
        sounds.push_back({file.stem(), folder, clip.Seconds(), std::move(channels)});
    }
    return sounds;
}

float Peak(std::span<const float> signal) {
    float peak = 0;
    for (const float sample : signal) peak = std::max(peak, std::abs(sample));
    return peak;
}

// Measures the worst click. A click is a sample that is far from the line through its neighbours.
float Roughness(const Signal& loop, size_t from, size_t count) {
    const auto at = [&](size_t place) { return loop[place % loop.size()]; };
    float most = 0;
    for (size_t i = from; i < from + count; ++i) most = std::max(most, std::abs(at(i - 1) - 2 * at(i) + at(i + 1)));
    return most;
}

TEST(PackedSounds, EffectsAreShortEvenlyLoudAndClean) {
    const std::vector<PackedSound> effects = PackedSounds(false);
    ASSERT_FALSE(effects.empty());
    for (const auto& [key, folder, seconds, channels] : effects) {
        SCOPED_TRACE(key);
        ASSERT_EQ(channels.size(), 1);
        const std::span<const float> signal = channels[0];
        EXPECT_LT(seconds, folder == "Fanfares" ? 3 : 2);
        EXPECT_NEAR(PeakLoudness(channels), EffectLoudness, 0.1);
        EXPECT_LT(Peak(signal), 0.5);  // Leaves room for other effects and the music.
        EXPECT_LT(Peak(signal.first(2)), 0.003);
        EXPECT_LT(Peak(signal.last(FramesOf(0.002))), 0.001);
        EXPECT_GT(Peak(signal.first(FramesOf(0.15))), 0.003);  // There is no long silence first.
    }
}

TEST(PackedSounds, LoopsAreEvenlyLoudAndHaveNoSeam) {
    const std::vector<PackedSound> loops = PackedSounds(true);
    ASSERT_FALSE(loops.empty());
    for (const auto& [key, folder, seconds, channels] : loops) {
        SCOPED_TRACE(key);
        EXPECT_GE(seconds, key.starts_with("bgm_game") ? 90 : folder == "Weather" ? 8 : 30);
        EXPECT_NEAR(AverageLoudness(channels), LoopLoudness, 0.1);
        for (const Signal& signal : channels) {
            EXPECT_LT(Peak(signal), 0.6);
            const size_t end = signal.size(), near = FramesOf(0.05), passage = FramesOf(3);
            EXPECT_LE(Roughness(signal, end - 1, 2), Roughness(signal, end - 1 - near, near));
            for (size_t from = 0; from + passage <= end; from += passage) {
                const Signal part(signal.data() + from, signal.data() + from + passage);
                EXPECT_NEAR(AverageLoudness({part}), LoopLoudness, 8) << "after " << from / SampleRate << " s";
            }
        }
    }
}

TEST(SoundRecipe, StrokesComeAtTheirTimesAndPitches) {
    const auto recipes =
        ReadSoundRecipes("sound a_0..1 apart=12 reverb=0\n  tone A4,1000 every=1 fade=0.5  # Two.", "");
    ASSERT_EQ(recipes.size(), 2);
    const auto hertz = [](const Signal& sound, double from) {
        int waves = 0;
        for (size_t i = FramesOf(from); i < FramesOf(from + 0.25); ++i)
            waves += sound.at(i) <= 0 && sound.at(i + 1) > 0;
        return waves * 4;
    };
    EXPECT_NEAR(hertz(RenderRecipe(recipes[0]), 0), 440, 4);
    EXPECT_EQ(hertz(RenderRecipe(recipes[0]), 0.6), 0);
    EXPECT_NEAR(hertz(RenderRecipe(recipes[0]), 1), 1000, 4);
    EXPECT_EQ(recipes[1].key, "a_1");
    EXPECT_NEAR(hertz(RenderRecipe(recipes[1]), 0), 880, 4);
}

TEST(Score, SignsShareTheirBeatAndFiguresFollowTheChords) {
    const Score score = ReadScore(R"(piece key=C4 tempo=120
        voice tune octave=1
        voice bass
        chord I 135
        chord V 5,7,2
        phrase song 3 -5, 0 1'~ | - - 0 -
        phrase root a - - -
        section I
        section I V
          tune song level=-2
          bass root)",
                                  "");
    EXPECT_EQ(score.SecondsAt(score.beats), 6);
    EXPECT_THAT(score.voices.at("tune").notes,
                ElementsAre(FieldsAre(4, 1.5, 76, -2, false), FieldsAre(5.5, 0.5, 67, -2, false),
                            FieldsAre(7, 3, 84, -2, true)));
    EXPECT_THAT(score.voices.at("bass").notes,
                ElementsAre(FieldsAre(4, 4, 60, 0, false), FieldsAre(8, 4, 55, 0, false)));
}

TEST(PackSounds, NamesWhatIsWrongAndKeepsWhatWasPacked) {
    const std::string voice = "voice v\nchord I 1\n";
    const struct {
        std::string file, text, problem;
    } cases[] = {
        {"UI.sounds", "sound a\n tin 440", "UI.sounds:2: nothing sounds like \"tin\""},
        {"UI.sounds", "sound a\n tone 440 fdae=1", ":2: \"fdae\" means nothing here"},
        {"UI.sounds", "sound a\n tone H4", "\"H4\" is no note"},
        {"UI.sounds", "sound a\n tone 440 fade=0", "\"0\" is no number from 0.01 to 30"},
        {"UI.sounds", "tone 440", "belongs to no sound"},
        {"UI.sounds", "sound a", "the sound a: nothing sounds in it"},
        {"UI.sounds", "sound a\n tone 440\nsound a\n tone 440", "two of that name"},
        {"UI.sounds", "sound a loop=60 reverb=0\n tone 440 fade=0.01", "peaks are too high"},
        {"Music/a.score", "phrase p 1 2 3 4 | 1 2 3", "a.score:1: a bar has 3 beats"},
        {"Music/a.score", voice + "section I\n v p", "there is no phrase \"p\""},
        {"Music/a.score", voice + "phrase p 1 - - - | 1 - - -\nsection I I I\n v p", "do not fill the section"},
        {"Music/a.score", voice + "phrase p d - - -\nsection I\n v p", "cannot play \"d\""},
    };
    for (const auto& wrong : cases) {
        const TemporaryFolder sources, data;
        WriteFile(sources.Path() / wrong.file, wrong.text);
        WriteFile(data.Path() / "Sfx/UI/old.wav", "old");
        EXPECT_THAT([&] { PackSounds(sources.Path(), "", data.Path()); },
                    ThrowsMessage<std::runtime_error>(HasSubstr(wrong.problem)));
        EXPECT_EQ(ReadFile(data.Path() / "Sfx/UI/old.wav"), "old");
    }
}

}  // namespace sound_packer_test
