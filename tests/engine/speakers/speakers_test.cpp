#include "engine/speakers/speakers.h"

#include <gtest/gtest.h>

#include <cmath>
#include <numbers>

#include "engine/app/app.h"
#include "engine/files/files.h"
#include "engine/files/temporary_folder.h"
#include "engine/object/scenes.h"
#include "engine/sound/audio_clip.h"
#include "engine/sound/audio_listener_util.h"
#include "engine/sound/audio_mixer.h"
#include "engine/sound/audio_source.h"

namespace speakers_test {

constexpr int Rate = 32000;

// An app whose sound OpenAL mixes, and one second of a 500 Hz tone.
class Speakers : public testing::Test {
protected:
    struct Heard {
        float left = 0, right = 0;  // Peak levels.
        int hertz = 0;
    };

    void SetUp() override {
        auto device = OpenLoopbackSpeakers(Rate);
        ASSERT_TRUE(device);
        speakers = device.get();
        app.Need<AudioMixer>().UseDevice(std::move(device));
        std::vector<int16_t> samples;
        for (int i = 0; i < Rate; ++i)
            samples.push_back(int16_t(8000 * std::sin(2 * std::numbers::pi * 500 * i / Rate)));
        WriteFile(file, EncodeWav(samples, Rate, 1));
        clip = AudioClip::Open(file).value();
        ears.Add<AudioListenerUtil>();
    }

    // Records a tenth of a second, after another tenth in which changes settle.
    Heard Listen() {
        app.RunFrame();
        speakers->Render(Rate / 10);
        const std::vector<float> samples = speakers->Render(Rate / 10);
        Heard heard;
        for (size_t i = 2; i < samples.size(); i += 2) {
            heard.left = std::max(heard.left, samples[i]);
            heard.right = std::max(heard.right, samples[i + 1]);
            heard.hertz += samples[i - 2] <= 0 && samples[i] > 0 ? 10 : 0;
        }
        return heard;
    }

    TemporaryFolder folder;
    const std::filesystem::path file = folder.Path() / "tone.wav";
    Screen screen{640, 360};
    ManualTime time;
    App app{{folder.Path(), folder.Path()}, screen, time};
    Object& ears = *app.Need<Scenes>().Root().AddChild("ears");
    AudioSource& source = *app.Need<Scenes>().Root().AddChild("source")->Add<AudioSource>();
    LoopbackSpeakers* speakers = nullptr;
    AudioClip clip;
};

TEST_F(Speakers, AClipPlaysAtItsPitchUntilItsEnd) {
    source.Play(clip);
    EXPECT_NEAR(Listen().hertz, 500, 10);
    source.settings.pitch = 2;
    EXPECT_NEAR(Listen().hertz, 1000, 10);
    EXPECT_TRUE(source.IsPlaying());
    speakers->Render(Rate / 4);
    EXPECT_FALSE(source.IsPlaying());
    EXPECT_NEAR(Listen().left, 0, 0.001);
}

// A match in a room goes on in the background. Its sounds must neither pile up nor keep the music from a voice.
TEST_F(Speakers, NoSoundWaitsForTheEndOfAPause) {
    speakers->SetPaused(true);
    source.Play(clip);
    EXPECT_FALSE(source.IsPlaying());
    source.settings.loop = true;
    source.Play(clip);
    EXPECT_TRUE(source.IsPlaying());
    speakers->SetPaused(false);
    source.settings.loop = false;
    source.Play(clip);
    EXPECT_TRUE(source.IsPlaying());
}

TEST_F(Speakers, VolumesMultiplyAndALoopEndsWithItsObject) {
    source.settings.loop = true;
    source.Play(clip);
    speakers->Render(2 * Rate);
    const float full = Listen().left;
    EXPECT_GT(full, 0.1);

    AudioMixerGroup& group = app.Need<AudioMixer>().Group("any");
    source.group = &group;
    source.settings.volume = group.volume = app.Need<AudioListener>().volume = 0.5f;
    EXPECT_NEAR(Listen().left, full / 8, 0.002);
    source.GetObject().Destroy();
    EXPECT_NEAR(Listen().left, 0, 0.001);
}

TEST_F(Speakers, ASpatialSoundComesFromItsSideAndFadesWithDistance) {
    source.settings = {.loop = true, .spatial = true, .minDistance = 10, .maxDistance = 30};
    source.GetObject().SetPosition({10, 0, 0});
    source.Play(clip);
    const Heard near = Listen();
    EXPECT_GT(near.right, 3 * near.left);

    ears.SetPosition({-10, 0, 0});
    EXPECT_NEAR(Listen().right, near.right / 2, 0.002);

    ears.SetPosition({10, 0, -10});
    ears.SetForward({1, 0, 0});
    EXPECT_NEAR(Listen().left, near.right, 0.002);

    ears.SetPosition({50, 0, 0});
    EXPECT_NEAR(Listen().left, 0, 0.001);
    source.settings.spatial = false;
    EXPECT_GT(Listen().left, 0.1);
}

TEST_F(Speakers, TheNullDevicePlaysAsLong) {
    NullAudioDevice device(time);
    const AudioDevice::Voice once = device.Start(clip, {}), loop = device.Start(clip, {.loop = true});
    time.Advance(0.5);
    device.Change(once, {.pitch = 2});
    time.Advance(0.24);
    EXPECT_TRUE(device.IsPlaying(once));
    time.Advance(0.02);
    EXPECT_FALSE(device.IsPlaying(once));
    time.Advance(5);
    EXPECT_TRUE(device.IsPlaying(loop));
}

TEST_F(Speakers, ADamagedFileIsNoClip) {
    const std::string whole = ReadFile(file).value();
    for (const std::string& damaged : {whole.substr(0, 20), whole.substr(0, whole.size() - 1), "X" + whole.substr(1),
                                       EncodeWav({}, Rate, 0), EncodeWav({}, 0, 1)}) {
        WriteFile(file, damaged);
        EXPECT_FALSE(AudioClip::Open(file));
    }
}

}  // namespace speakers_test
