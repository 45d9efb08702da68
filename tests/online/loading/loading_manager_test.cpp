#include "online/loading/loading_manager.h"

#include <gmock/gmock.h>

#include <set>

#include "engine/files/folders.h"
#include "engine/files/temporary_folder.h"
#include "engine/object/scenes.h"
#include "engine/time/wall_clock.h"
#include "online/player/calls/user_remote_data_utils.h"
#include "online/player/story/normal_map_level.h"
#include "sim/core/cues.h"
#include "sim/data/tables/all_rows.h"
#include "sim/ecs/enemies/enemy_space_division_system.h"
#include "sim/match/test_match.h"

namespace loading_manager_test {

using Key = UserRemoteDataUtils::Key;
using testing::ElementsAre;

struct LoadingManagerTest : testing::Test {
    LoadingManagerTest() {
        app.Make<Configurator>().Load(PackedDataFolder() / "Common.json");
        app.Make<UserRemoteDataUtils>(app);
        app.Lend<WallClock>(clock);
        events.Listen<REQUEST_LOADING_SCENE>(app, [this](const auto& load) { loads.push_back(load.withTransition); });
    }

    MatchSetup StartFreeMap(int difficulty = 0, int level = 0) {
        LoadNormalMapLevel(app, difficulty, level);
        return loading.PrepareMatch().setup;
    }
    UserRemoteDataUtils& Remote() { return app.Need<UserRemoteDataUtils>(); }
    Configurator& Tables() { return app.Need<Configurator>(); }

    TemporaryFolder folder;
    ManualTime time;
    ManualWallClock clock;
    std::vector<bool> loads;
    Scope app;
    MainThread& mainThread = app.Make<MainThread>(time);
    Preferences& preferences = app.Make<Preferences>(folder / "preferences", mainThread, app.Make<Workers>(mainThread));
    EventBus& events = app.Make<EventBus>();
    LoadingManager& loading = app.Make<LoadingManager>(app);
};

TEST_F(LoadingManagerTest, TheSettingsOutlastARestartUnderTheirKeys) {
    EXPECT_EQ(loading.CurrentTypedMapId(), 0);
    loading.SetSceneGameData({GameMapType::EndlessMap, GameSavePathType::Endless, 4, 5, 6, 7, 8, {9, 10}});
    loading.SetSelectionList({2, 3, 4});
    loading.SetSelectionList({11, 12});
    loading.SetFreeMapSeed(1, 2, 13);
    loading.SetFreeMapRerollTimes(1, 2, 14);
    const std::pair<const char*, int> kept[] = {
        {"CURRENT_PLAYING_MAP_TYPE", 3},
        {"GAME_SAVE_TYPE", 1},
        {"CURRENT_PLAYING_MAP_ID", 4},
        {"CURRENT_PLAYING_TYPED_MAP_ID", 5},
        {"CURRENT_PLAYING_DIFFICULTY", 6},
        {"CURRENT_PLAYING_DIFFICULTY_LEVEL", 7},
        {"CURRENT_GENERATOR_INDEX", 8},
        {"CURRENT_DIFFICULTY_SELECTION_1", 12},
        {"CURRENT_DIFFICULTY_SELECTION_COUNT", 2},
        {"FREE_MAP_RANDOM_SEED_KEY_1_2", 13},
        {"FREE_MAP_REROLL_TIMES_KEY_1_2", 14},
    };
    for (const auto& [key, value] : kept) EXPECT_EQ(preferences.GetInt(key), value) << key;
    EXPECT_EQ(preferences.GetString("CURRENT_RANDOM_BUFFS_KEY"), "[9,10]");

    const MatchSetup setup = LoadingManager(app).PrepareMatch().setup;
    EXPECT_EQ(setup.mapType, GameMapType::EndlessMap);
    EXPECT_EQ(setup.savePathType, GameSavePathType::Endless);
    EXPECT_THAT(
        (std::array{setup.mapId, setup.typedMapId, setup.difficulty, setup.difficultyLevel, setup.generatorIndex}),
        ElementsAre(4, 5, 6, 7, 8));
    EXPECT_THAT(setup.randomBuffs, ElementsAre(9, 10));
    EXPECT_THAT(setup.selectionList, ElementsAre(11, 12));
    EXPECT_TRUE(setup.FindPlayer(setup.localPlayerId));
}

TEST_F(LoadingManagerTest, TheFirstWinsLeadThroughPresetMapsToFreeOnes) {
    Tables().Set<MapConfig>({{.id = 3, .generators = {0}},
                             {.id = 5, .generators = {0}, .levels = {1}},
                             {.id = 6, .generators = {1, 2}, .free_map = true, .levels = {0, 1}},
                             {.id = 7, .generators = {3}, .free_map = true, .levels = {1}},
                             {.id = 8, .generators = {4}, .free_map = true, .levels = {0}}});
    Tables().Change<Parameters>([](Parameters& parameters) { parameters.WEAK_GUIDE_GAMES = {3, 5}; });
    EXPECT_EQ(StartFreeMap(1).mapId, 3);
    Remote().SetInt(Key::GAME_WIN_COUNT, 1);
    EXPECT_EQ(StartFreeMap(1).mapId, 5);

    Remote().SetInt(Key::GAME_WIN_COUNT, 2);
    std::set<std::pair<int, int>> drawn;
    for (int seed = 1; seed <= 40; ++seed) {
        loading.SetFreeMapSeed(1, 0, seed);
        const MatchSetup setup = StartFreeMap(1);
        drawn.insert({setup.mapId, setup.generatorIndex});
    }
    EXPECT_THAT(drawn, ElementsAre(std::pair(6, 1), std::pair(6, 2), std::pair(7, 3)));
    EXPECT_EQ(Remote().GetInt(Key::LAST_ENTERED_PRESET_LEVEL), 1);

    EXPECT_THROW(StartFreeMap(2), AbsentError);
    EXPECT_EQ(Remote().GetInt(Key::GAME_COUNT), 42);
    EXPECT_EQ(loads.size(), 42u);
}

TEST_F(LoadingManagerTest, EveryDifficultyOfTheTablesHasAMap) {
    for (const DifficultyConfig& difficulty : Tables().Get<DifficultyConfig>())
        EXPECT_FALSE(StartFreeMap(difficulty.level).randomBuffs.empty());
}

TEST_F(LoadingManagerTest, AFreeMapStaysUntilItsFirstWaveIsOver) {
    const auto endWave = [&](GameMapType type, int wave) {
        TestMatch match({.mapType = type, .difficulty = 1, .difficultyLevel = 2});
        match.Start();
        match.Need<EventBus>().Ask<ON_ENEMY_WAVE_END>({wave});
        match.Run(1);
        EventBus screen;
        loading.ListenToCues(screen);
        match.Need<Cues>().RaiseOn(screen);
    };
    const MatchSetup first = StartFreeMap(1, 2);
    EXPECT_EQ(first.seed, loading.GetFreeMapSeed(1, 2));
    EXPECT_EQ(loading.LoadSceneArg->Buffs, first.randomBuffs);
    const int ofOtherLevel = StartFreeMap(1, 3).seed;
    loading.SetFreeMapRerollTimes(1, 2, 1);

    endWave(GameMapType::FreeMap, 1);
    endWave(GameMapType::StoryMap, 0);
    EXPECT_EQ(WriteJson(StartFreeMap(1, 2)), WriteJson(first));
    endWave(GameMapType::FreeMap, 0);
    EXPECT_FALSE(preferences.HasKey("FREE_MAP_RANDOM_SEED_KEY_1_2"));
    EXPECT_FALSE(preferences.HasKey("FREE_MAP_REROLL_TIMES_KEY_1_2"));
    EXPECT_EQ(loading.GetFreeMapSeed(1, 3), ofOtherLevel);
}

TEST_F(LoadingManagerTest, ARoomsMatchComesWithItsMembers) {
    const MatchResult players = {{{.PlayerId = 7, .Name = "Alder"}, {.PlayerId = 8, .Name = "Birch"}}};
    const RoomInfo room = {.PlayerList = {{.PlayerId = 9}, {.PlayerId = 7, .HeroId = 3}}, .RoomId = 9};
    MatchSetup setup = {.players = {{.PlayerId = 7}, {.PlayerId = 8}}, .localPlayerId = 8, .seed = 55};
    setup.mode = GameMode::Cooperation;
    loading.LoadRoomGame(room, players, setup);
    EXPECT_FALSE(loading.GetRoomPlayerInfo(8) || loading.GetRoomPlayerInfo(9));
    EXPECT_EQ(loading.GetRoomPlayerInfo(7)->Name, "Alder");
    EXPECT_EQ(loading.GetRoomPlayerInfo(7)->HeroId, 3);
    EXPECT_EQ(loading.RoomInfo->RoomId, 9);
    const MatchSetup taken = loading.TakeMatch().setup;
    EXPECT_EQ(taken.seed, 55);
    EXPECT_EQ(taken.startTime, clock.UtcNow().UnixSeconds());

    loading.SetDefaultPlayer({.PlayerId = 7});
    EXPECT_FALSE(StartFreeMap().IsRemoteServer());
}

TEST_F(LoadingManagerTest, ARecordIsPlayedOnlyWhenThatIsAskedFor) {
    const MatchSetup setup = {.players = {{.PlayerId = 7}, {.PlayerId = 8}}, .seed = 55};
    loading.SetPlayBack({.setup = setup});
    for (int time = 0; time < 2; ++time) {
        EXPECT_FALSE(StartFreeMap().isPlayBack);
        loading.StartPlayBack();
        loading.SetDefaultPlayer({.PlayerId = 7});
        EXPECT_EQ(loading.MatchedPlayerInfos.size(), 2u);
        const MatchSetup played = loading.TakeMatch().setup;
        EXPECT_TRUE(played.isPlayBack);
        EXPECT_EQ(played.seed, 55);
    }
}

TEST_F(LoadingManagerTest, TheLastMatchTakesNoOtherRecordsPlace) {
    loading.SetPlayBack({.setup = {.seed = 5}});
    loading.KeepLastMatch({.setup = {.seed = 7}});
    for (const int seed : {5, 7}) {
        EXPECT_EQ(loading.PlayBackRoomInfo()->setup.seed, seed);
        loading.ClearPlayBack();
    }
    EXPECT_FALSE(loading.PlayBackRoomInfo());
}

TEST_F(LoadingManagerTest, OnlyTheMenuIsLeftWithATransition) {
    for (const char* scene : {MatchSceneName, "MenuScene"}) {
        events.Ask<ON_SCENE_LOADED>({scene});
        StartFreeMap();
    }
    loading.StartPlayBack();
    EXPECT_THAT(loads, ElementsAre(false, true, false));
}

TEST_F(LoadingManagerTest, ARollBackAndAPreparedSetupServeOneMatch) {
    loading.IsFileBack = true;
    loading.FileBackTime = 1;
    loading.SetPreparedMatch({.setup = {.mapId = 4}});
    EXPECT_EQ(loading.TakeMatch().setup.mapId, 4);
    EXPECT_EQ(loading.TakeMatch().setup.fileBackTime, 1);
    EXPECT_EQ(loading.TakeMatch().setup.startTime, clock.UtcNow().UnixSeconds());
    EXPECT_EQ(loading.TakeMatch().setup.fileBackTime, 0);
}

}  // namespace loading_manager_test
