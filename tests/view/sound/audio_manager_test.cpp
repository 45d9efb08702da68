#include "view/sound/audio_manager.h"

#include <gmock/gmock.h>

#include <set>

#include "engine/files/files.h"
#include "engine/record/json.h"
#include "engine/sound/audio_listener_util.h"
#include "engine/template/resource_path_file_info.h"
#include "support/allocation_counter.h"
#include "support/expected_log.h"
#include "view/sound/heard_sounds.h"
#include "view/sound/sound_players.h"
#include "view/test_game.h"

namespace audio_manager_test {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

constexpr FolderProperties SoundFolders[] = {
    {"Music", AudioType::Bgm, "", 0, 1},
    {"Around", AudioType::Environment, "", 0, 1},
    {"Low", AudioType::Clip2D, "", 0},
    {"Plain", AudioType::Clip2D, "", 1},
    {"Rising", AudioType::Clip2D, "", 1, 0, PitchType::Incremental},
    {"World", AudioType::Clip3D, "", 1, 0, PitchType::Random, true},
    {"Shouts", AudioType::DubbingRoleInterrupt},
    {"Chatter", AudioType::DubbingRoleDiscard},
    {"Dialog", AudioType::DubbingDialog},
};

// Each sound lasts a second.
class Sounds : public testing::Test {
protected:
    // Each sound is given as "Folder/key".
    void Load(std::initializer_list<std::filesystem::path> sounds) {
        ResourcePathFileInfo::ResourcePathData index;
        for (const std::filesystem::path& sound : sounds) {
            index.content.push_back({sound.filename(), "Sfx\\" + sound.parent_path().string()});
            WriteFile(data.Path() / "Sfx" / (sound.string() + ".wav"), EncodeWav(std::vector<int16_t>(100), 100, 1));
        }
        WriteFile(data.Path() / "sfx_paths.json", WriteJson(index));
        game.app.Need<Folders>().readOnly = data.Path();
        audio = scenes.KeptRoot().AddChild("audio")->Add<AudioManager>(game.app, SoundFolders);
        game.app.Lend(*audio);
        game.app.Need<FrameClock>().SetScale(0.1f);  // Sounds must not depend on the game's speed.
    }

    void Wait(double seconds) {
        for (long frame = std::lround(seconds * 100); frame > 0; --frame) game.Frame({}, 0.01);
    }
    std::vector<std::string> Heard() { return HeardSounds(game.app); }
    VoiceSettings Voice(std::string_view key) { return audio->GetObject().Child(key)->Get<AudioSource>()->settings; }

    TemporaryFolder data;
    TestGame game;
    Scenes& scenes = game.app.Need<Scenes>();
    Ref<AudioManager> audio;
};

TEST_F(Sounds, MusicCrossFadesToTheMusicVolume) {
    Load({"Music/calm", "Music/wild", "Around/day"});
    audio->Play("calm");
    audio->Play("day");
    Wait(0.3);
    audio->SetMusicVolume(0.5f);
    audio->SetMusicVolume(1.5f);
    Wait(2);
    audio->Play("calm");
    EXPECT_THAT(Heard(), ElementsAre("calm", "day"));
    EXPECT_EQ(Voice("calm").volume, 0.5f);
    EXPECT_EQ(Voice("day").volume, 0.5f);

    audio->Play("wild");
    Wait(0.5);
    EXPECT_NEAR(Voice("calm").volume, 0.125, 0.01);
    EXPECT_NEAR(Voice("wild").volume, 0.375, 0.01);
    Wait(0.6);
    EXPECT_THAT(Heard(), ElementsAre("day", "wild"));
    EXPECT_EQ(Voice("wild").volume, 0.5f);
}

TEST_F(Sounds, StoppedMusicStaysQuietAndCanBeginAgain) {
    Load({"Music/calm"});
    audio->Play("calm");
    Wait(0.1);
    audio->StopBgm(2);
    Wait(1.9);
    EXPECT_LT(Voice("calm").volume, 0.01);  // The fade-out has replaced the fade-in.
    audio->Play("calm");
    Wait(2);
    EXPECT_THAT(Heard(), ElementsAre("calm"));
    audio->Stop(AudioType::Bgm);
    EXPECT_THAT(Heard(), IsEmpty());
    audio->StopBgm(1);
}

TEST_F(Sounds, EightClipsPlayAtOnceAndTheirSourcesAreUsedAgain) {
    Load({"Plain/1", "Plain/2", "Plain/3", "Plain/4", "Plain/5", "Plain/a", "Plain/b", "Plain/c", "Plain/d", "Low/e"});
    for (const char* key : {"1", "2", "3", "4", "5", "a", "a", "unknown", "b", "c", "e", "d"}) audio->Play(key);
    Wait(0.1);
    EXPECT_THAT(Heard(), UnorderedElementsAre("1", "2", "3", "4", "5", "a", "b", "d"));
    Wait(1);
    EXPECT_THAT(Heard(), IsEmpty());

    const AllocationCounter allocations;
    audio->Play("e");
    game.time.Advance(0.011);
    audio->Play("e");
    EXPECT_EQ(allocations.Count(), 0);
    EXPECT_THAT(Heard(), ElementsAre("e", "e"));
    EXPECT_EQ(Voice("e").volume, 1);
    EXPECT_EQ(audio->GetObject().ChildCount(), 9);
}

TEST_F(Sounds, AnIncrementalPitchRisesUntilThereIsAPause) {
    Load({"Rising/tick"});
    const auto highest = [&] {
        float pitch = 0;
        for (const auto& source : audio->GetObject().GetAllWithin<AudioSource>())
            if (source->IsPlaying()) pitch = std::max(pitch, source->settings.pitch);
        return pitch;
    };
    for (const float pitch : {0.9f, 0.95f, 1.0f, 1.05f, 1.1f}) {
        audio->Play("tick");
        EXPECT_FLOAT_EQ(highest(), pitch);
        Wait(0.1);
    }
    Wait(1);
    audio->Play("tick");
    EXPECT_EQ(highest(), 0.9f);
}

TEST_F(Sounds, VariantsShareAnIdAndAreHeardWithinFifty) {
    const ExpectedLog odd("audio clip name not supported: x_y"), stray("Nowhere/z is left out");
    Load({"World/x_0", "World/x_voice1", "World/x_y", "Plain/y_0", "Nowhere/z"});
    scenes.Root().Add<AudioListenerUtil>();
    EXPECT_EQ(audio->GetAudioResourceIdByKey("x"), 0);
    for (const char* key : {"x_0", "y"}) EXPECT_EQ(audio->GetAudioResourceIdByKey(key), -1);
    EXPECT_TRUE(audio->IsAudio3D("x_y"));
    EXPECT_FALSE(audio->IsAudio3D("y_0"));

    audio->Play(-1, {});
    audio->Play(0, {50.1f, 0, 0});
    EXPECT_THAT(Heard(), IsEmpty());
    for (int i = 0; i < 60; ++i) audio->Play(0, {50, 0, 0});
    EXPECT_THAT(Heard(), UnorderedElementsAre("x_0", "x_voice1"));
    EXPECT_TRUE(Voice("x_0").spatial);
    EXPECT_NEAR(Voice("x_0").pitch, 1, 0.1001);
}

TEST_F(Sounds, OneUnitSpeaksAtATime) {
    Load({"Shouts/hey", "Shouts/ho", "Chatter/a", "Chatter/b", "Dialog/first", "Dialog/second",
          "Music/bgm_game_battle"});
    audio->Play("a");
    Wait(0.3);
    audio->Play("b");
    Wait(0.45);
    EXPECT_THAT(Heard(), IsEmpty());
    Wait(0.1);
    EXPECT_THAT(Heard(), ElementsAre("b"));
    EXPECT_NEAR(Voice("b").volume, 0.60, 0.005);

    for (const char* key : {"bgm_game_battle", "hey", "a", "first", "second"}) audio->Play(key);
    Wait(0.7);
    EXPECT_THAT(Heard(), UnorderedElementsAre("bgm_game_battle", "hey", "second"));
    EXPECT_NEAR(Voice("hey").volume, 0.71, 0.005);
    audio->Stop(AudioType::DubbingDialog);
    EXPECT_THAT(Heard(), UnorderedElementsAre("bgm_game_battle", "hey"));

    audio->inGuideScene = true;
    for (const char* key : {"ho", "a", "first"}) audio->Play(key);
    Wait(0.7);
    EXPECT_THAT(Heard(), UnorderedElementsAre("bgm_game_battle", "first"));
}

TEST_F(Sounds, NoUnitSaysOneLineTwiceInARow) {
    Load({"Shouts/dub_a_b_0", "Shouts/dub_a_b_1", "Shouts/dub_a_b_2", "Shouts/dub_a_b_3"});
    std::set<std::string> said;
    std::string last;
    for (int i = 0; i < 100; ++i) {
        i % 2 ? audio->PlayRoleDubbingBySoldierKey("a_b_lv1", {}) : audio->PlayRoleDubbingByBuildingKey("a_b", {});
        EXPECT_NE(Heard().at(0), last);
        said.insert(last = Heard().at(0));
    }
    EXPECT_EQ(said.size(), 4);
}

TEST_F(Sounds, ObjectsPlayAtTheirBirthAndLoopUntilTheirEnd) {
    Load({"World/fire_0", "Plain/pop", "Music/calm"});
    EXPECT_EQ(audio->PlayLoop("calm", 0, 0, {}), AudioManager::NotPlaying);
    audio->StopLooping(AudioManager::NotPlaying);
    const Ref<Object> fire = scenes.Root().AddChild("fire");
    fire->Add<BornSoundPlayer>()->Key = "pop";
    for (int twice = 0; twice < 2; ++twice) {
        LoopSoundPlayer& loop = *fire->Add<LoopSoundPlayer>();
        loop.Key = "fire_0";
        loop.FadeInTime = loop.FadeOutTime = 1;
    }
    Wait(0.5);
    EXPECT_THAT(Heard(), ElementsAre("pop", "fire_0"));
    EXPECT_NEAR(Voice("fire_0").volume, 0.5, 0.03);
    Wait(2);
    fire->Destroy();
    Wait(0.75);
    EXPECT_NEAR(Voice("fire_0").volume, 0.25, 0.03);
    Wait(0.3);
    EXPECT_THAT(Heard(), IsEmpty());
}

}  // namespace audio_manager_test
