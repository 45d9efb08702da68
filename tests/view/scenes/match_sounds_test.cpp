#include <gmock/gmock.h>

#include <set>

#include "sim/data/rows/building_rows.h"
#include "sim/data/rows/unit_rows.h"
#include "sim/ecs/base/battle_cues.h"
#include "sim/units/enemies/wave_alerts.h"
#include "view/sound/audio_manager.h"
#include "view/sound/heard_sounds.h"
#include "view/test_game.h"
#include "view/ui/framework/camera/camera_holder.h"

namespace match_sounds_test {

using testing::Contains;
using testing::IsSupersetOf;
using testing::Not;
using testing::StartsWith;

TEST(MatchSounds, ATownIsHeardAsItGrows) {
    const Script town(PackedDataFolder() / "scripts/town.txt");
    TestMatchScene game({.setup = {.seed = 3, .lesson = {.dayLengths = {40}}}, .demonstration = town});
    std::set<std::string> heard;
    for (int frame = 0; frame < 600; ++frame) {
        game.Frame({}, 0.1);
        for (const std::string& key : HeardSounds(game.app)) heard.insert(key);
    }
    EXPECT_THAT(heard, IsSupersetOf({"bgm_game_normal", "day_environment", "night_environment",
                                     "sfx_game_start_drum_heavy", "sfx_headquarter_0", "sfx_house_0"}));
    EXPECT_THAT(HeardSounds(game.app), Not(Contains("day_environment")));
}

TEST(MatchSounds, TheBirdsFallSilentWhenTheMatchIsLeft) {
    TestMatchScene game;
    ASSERT_THAT(HeardSounds(game.app), Contains("day_environment"));
    auto& scenes = game.app.Need<Scenes>();
    scenes.Describe("menu", [](Object&) {});
    scenes.Load("menu");
    game.Wait(1.5);
    EXPECT_THAT(HeardSounds(game.app), Not(Contains("day_environment")));
}

TEST(MatchSounds, TheFightIsHeardNearTheView) {
    TestMatchScene game;
    const Vector3 view = game.Scene().Need<CameraHolder>().GetObject().Position();
    const Vector3d near = {int(view.x), 1, int(view.z)}, far = {int(view.x) + 51, 1, int(view.z)};
    const auto& events = game.Scene().Need<EventBus>();
    events.Ask<PLAY_MUSIC>({"bgm_game_battle"});
    events.Ask<PLAY_SOUND>({"sfx_bow", near});
    events.Ask<PLAY_SOUND>({"sfx_enemy_frost_bomb_attack_0", near});
    for (int i = 0; i < 98; ++i) events.Ask<PLAY_SOUND>({"sfx_spear", far});
    events.Ask<PLAY_SOUND>({"sfx_spear", near});  // One more than a frame can play.
    game.Frame();
    EXPECT_THAT(HeardSounds(game.app), IsSupersetOf({"bgm_game_battle", "sfx_enemy_frost_bomb_attack_0"}));
    EXPECT_THAT(HeardSounds(game.app), Contains(StartsWith("sfx_bow_")));
    EXPECT_THAT(HeardSounds(game.app), Not(Contains(StartsWith("sfx_spear"))));
}

// In the game, nobody would notice a missing sound.
TEST(MatchSounds, EveryKeyOfTheTablesHasASound) {
    TestGame game;
    StartView(game.app);
    const auto& audio = game.app.Need<AudioManager>();
    const auto& tables = game.app.Need<Configurator>();
    std::set<std::string> keys = {"sfx_fall_into_water"};
    for (const auto& row : tables.Get<SoldierConfig>()) keys.insert({row.atk_sound, row.dead_sound});
    for (const auto& row : tables.Get<WeaponConfig>()) keys.insert(row.end_sound);
    for (const auto& row : tables.Get<BuildingWeaponConfig>()) keys.insert(row.atk_sound);
    for (const auto& row : tables.Get<BuildingConfig>()) {
        if (row.building_type != BuildingTypeType::ATTACK) keys.insert("sfx_" + row.key);
    }
    for (const std::string& key : keys)
        EXPECT_TRUE(!NamesSomething(key) || audio.IsAudio3D(key) || audio.GetAudioResourceIdByKey(key) != -1) << key;
}

}  // namespace match_sounds_test
