#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/app/random_touches.h"
#include "meta/newcomer.h"
#include "meta/pupil.h"
#include "meta/restarted_game.h"
#include "online/player/assets/account_level.h"
#include "sim/data/lookups/row_lookups.h"
#include "sim/map/map_controller.h"
#include "sim/match/resource_exchange.h"
#include "sim/match/room/chat_messages.h"
#include "sim/match/room/room_signals.h"
#include "sim/script/script.h"
#include "sim/units/enemies/enemy_model.h"
#include "support/source_folder.h"
#include "view/hud/placing/placing_events.h"
#include "view/lessons/guide_level.h"
#include "view/test_backend.h"
#include "view/test_room_scene.h"
#include "view/ui/framework/camera/camera_holder.h"
#include "view/ui/framework/screens/ui_view_system.h"

namespace monkey_test {

// `MONKEY_TOUCHES=100000 meta_tests --gtest_filter='Monkey*' --gtest_random_seed=2` runs for longer, and differently.
int CountTouches(int usual) {
    const char* wanted = std::getenv("MONKEY_TOUCHES");
    return wanted ? std::atoi(wanted) : usual;
}
int Seed() { return 7 + GTEST_FLAG_GET(random_seed); }

struct Monkey : Newcomer {
    void ReturnToMatch() {
        for (int second = 0; second < 60 && SceneName() != MatchSceneName; ++second) {
            Wait(1);
            if (SceneName() == MenuSceneName) {
                LookAtTowns();
                Tap(StartButton);
                ConfirmHero();
                WaitFor([this] { return SceneName() != MenuSceneName; });
            }
            if (SceneName() == LoadingSceneName && Named<CanvasGroup>("continue").blocksRaycasts) Tap("continue");
        }
        ASSERT_EQ(SceneName(), MatchSceneName);
        Wait(8);
    }

    // False while the player's hall is a ruin, and after the end of the match.
    bool IsPlaying() {
        const BuildingDao* hall = Read<BuildingModel>().GetHeadquarter(LocalPlayer);
        return hall && !hall->damaged && !Scene().Need<PanelSystem>().GameOver;
    }

    // None of these resources may become negative.
    void ExpectNothingOverdrawn() {
        for (const char* key : {"wood", "stone", "ink", "iron"})
            ASSERT_GE(Read<ResourceModel>().GetResourceLeftByKey(key), 0) << key;
    }

    void CloseAll() {
        auto& panels = Scene().Need<PanelSystem>();
        if (IsThere("new_confirm_view")) TapAndWait("new_confirm_view/window/buttons/cancel");
        Scene().Need<EventBus>().Dispatch<ON_CANCEL_BUILD_BUILDING>();
        const auto closePanels = [&] {
            for (int panel = 0; panel < 10 && panels.CurrentHasPanelShow(); ++panel) {
                IsThere("boss_event_panel") ? AnswerTheBoss() : panels.PopPanel();
                Wait(0.6);
            }
        };
        closePanels();
        Scene().Need<UIViewSystem>().HideAllMutexUIView();
        Wait(1);
        closePanels();  // A boss may have appeared meanwhile.
        // The first tap may only close the match's info.
        for (int tap = 0; tap < 2 && Read<GameTimer>().IsPausedByPlayer(); ++tap) TapAndWait("playBtn");
    }

    RandomTouches touches{*this, Seed()};
};

TEST_F(Monkey, LeavesNothingBehind) {
    StartTown();
    Recruit("level_up_tab_add_soldier_group", "soldier_group_btn");
    ASSERT_TRUE(Await([&] { return Read<EnemyModel>().GetCurrentEnemyGenerateId() > 0; }));
    const int count = CountTouches(500);
    for (int touch = 0; touch < count || !IsPlaying(); ++touch) {
        SCOPED_TRACE(touch);
        touches.Next();
        if (SceneName() != MatchSceneName) ReturnToMatch();  // The monkey has found the way out.
        ExpectNothingOverdrawn();
        if (HasFatalFailure()) return;
    }
    // The last touch may have left the match, which is saved first.
    WaitFor([this] { return !app.Need<EUIViewManager>().IsWaiting(); });
    Frame();
    if (SceneName() != MatchSceneName) ReturnToMatch();
    CloseAll();
    EXPECT_FALSE(Scene().Need<PanelSystem>().CurrentHasPanelShow() || Read<GameTimer>().IsPause());
    EXPECT_EQ(Named("OverLayCanvas/cover").Scale().x, 0);
    const auto& camera = Scene().Need<CameraHolder>();
    EXPECT_FALSE(camera.LockMoving.Locked() || camera.LockRotation.Locked() || camera.LockCameraDistance.Locked());
    EXPECT_FALSE(Scene().Need<UIViewSystem>().IsInBuildOrModifyState());
    for (const char* group : {"MainBtnList", "SoldierGroup/bar", "SystemPanel", "minMapContainer"}) {
        const ElementState state = Named<RectTransform>(group).State();
        EXPECT_TRUE(state.interactable && state.opacity == 1) << group;
    }
}

// The other player of the monkey's room. He follows a script, and the room's frames run as the monkey's time passes.
class Companion : public RoomLink {
public:
    Companion(Scope& app, GameMode mode, int seed)
        : _other(app, SetupOf(app.Need<Configurator>(), mode, 2, seed), *_room.seats[1]) {
        _other.Start();
    }
    static MatchSetup SetupOf(const Configurator& tables, GameMode mode, int64_t localPlayer, int seed) {
        MatchSetup setup{.players = {{.PlayerId = 1, .Name = "Heron"}, {.PlayerId = 2, .Name = "<b>Wren</b>"}},
                         .localPlayerId = localPlayer,
                         .mode = mode,
                         .mapType = GameMapType::OnlineMap,
                         .mapId = 20,
                         .seed = seed};
        for (LocalPlayerInfo& player : setup.players) player.CardList = GetDefaultCards(tables, 1);
        return setup;
    }

    void Update(double seconds) override {
        constexpr double SecondsPerFrame = 0.1;
        for (_due += seconds; _due >= SecondsPerFrame; _due -= SecondsPerFrame) {
            _script.Run(_tick++, _other);
            if (_tick % 100 == 0) TalkToTheMonkey();
            _room.MakeFrame();
            _other.Update(SecondsPerFrame);
        }
    }
    void Deliver(FrameSyncService& frames) override { _room.seats[0]->Deliver(frames); }
    void DeliverMessages(Commands& commands) override { _room.seats[0]->DeliverMessages(commands); }
    void SendCommand(const SyncCommand& command) override { _room.seats[0]->SendCommand(command); }
    void SendRoomMessage(int64_t toPlayer, const SyncCommand& message) override {
        _room.seats[0]->SendRoomMessage(toPlayer, message);
    }
    void RequestFrames(int, int) override {}

    // False if both players' matches have run the same frames, but differ.
    bool Agrees(const Match& monkeys) const {
        const auto frameOf = [](const Match& match) { return match.Need<FrameSyncService>().CurrentFrameIndex(); };
        return frameOf(monkeys) != frameOf(_other) || monkeys.Hash().SharedValue() == _other.Hash().SharedValue();
    }

private:
    void TalkToTheMonkey() {
        _other.Need<ChatMessages>().InputSendChatMessage("<size=90>Hello");
        const TileIndex hall = _other.Need<MapController>().GetMapCenter(1);
        _other.Need<RoomSignals>().InputSendRoomSignal(_tick / 100 % RoomSignals::SignalCount, hall);
        _other.Need<ResourceExchange>().InputAskForResource("wood", 5);
        _other.Need<ResourceExchange>().InputGiveResource(1, "wood", 1);
    }

    RoomOfTwo _room;
    Match _other;
    Script _script{SourceFolder() / "content/scripts/match.txt"};
    double _due = 0;
    int _tick = 0;
};

struct MonkeyInARoom : testing::TestWithParam<GameMode>, GameAtTheMenu {
    MonkeyInARoom() { backend.On("/Game/ReplaceSensitiveWords", PeerAnswer::Ok(R"({"needReplace":false})")); }
    void BeginMatch(int seed) {
        companion = std::make_shared<Companion>(app, GetParam(), seed);
        MatchSetup setup = Companion::SetupOf(app.Need<Configurator>(), GetParam(), 1, seed);
        app.Need<LoadingManager>().SetPreparedMatch(
            {.setup = std::move(setup), .save = {}, .room = companion, .record = {}});
        app.Need<Scenes>().Load(MatchSceneName);
        Frame();
    }
    RandomTouches touches{*this, Seed()};
    TestBackend backend{*this};  // The chat needs its filter.
    std::shared_ptr<Companion> companion;
};

TEST_P(MonkeyInARoom, EndsNobodysGame) {
    constexpr int LongestMatch = 3000, LongestBreak = 30;  // In touches.
    int sinceStart = LongestMatch, outside = 0;
    for (int touch = 0, count = CountTouches(300); touch < count; ++touch) {
        SCOPED_TRACE(touch);
        outside = SceneName() == MatchSceneName ? 0 : outside + 1;
        if (++sinceStart > LongestMatch || outside > LongestBreak) BeginMatch(touch), sinceStart = 0;
        touches.Next();
        if (GetParam() != GameMode::Cooperation || SceneName() != MatchSceneName || touch % 50 != 0) continue;
        ASSERT_TRUE(companion->Agrees(Played()));
    }
}

INSTANTIATE_TEST_SUITE_P(Modes, MonkeyInARoom, testing::Values(GameMode::Cooperation, GameMode::Battle));

// A pupil who mostly does something else than the lesson wants.
struct MonkeyAtSchool : testing::Test, Pupil {
    RandomTouches touches{*this, Seed()};
};

TEST_F(MonkeyAtSchool, EndsNoLesson) {
    constexpr int LessonCount = 9, LongestLesson = 400;  // In touches.
    for (int touch = 0, count = CountTouches(300); touch < count; ++touch) {
        SCOPED_TRACE(touch);
        if (touch % LongestLesson == 0 || !app.Need<Scenes>().Find<GuideLevelBase>())
            EnterLesson(touches.random.Next(0, LessonCount));
        if (touches.random.Next(0, 4) == 0) FollowTheGuide() || PursueHisGoal();
        touches.Next();
    }
}

struct MonkeyAtTheMenu : RestartedGame<> {
    // A new player at the splash screen.
    void BeginAnew() {
        game.emplace();
        game->OpenSplash(server.Url());
    }
    // A player who has reached everything.
    void Enter() {
        if (game) Quit();
        game.emplace(disk.Path());
        game->SignIn(server.Url());
        server.Sql(
            "UPDATE players SET state = json_set(state, '$.assets.CoinCount', 5000, '$.assets.DiamondCount', 500)");
        game->FetchAll();
        game->Account().Need<UserRemoteDataUtils>().SetInt(UserRemoteDataUtils::Key::GAME_WIN_COUNT, 20);
        game->Account().Need<AccountLevel>().SetLevelInfo({.Level = 20});
        game->app.Need<Scenes>().Load(MenuSceneName);
        game->Wait(1);
    }
};

TEST_F(MonkeyAtTheMenu, EndsNoGame) {
    constexpr int LongestVisit = 2000, LongestAbsence = 60;  // In touches.
    int sinceStart = LongestVisit, outside = 0;
    std::optional<RandomTouches> touches;
    SeededRandom random(Seed());
    for (int touch = 0, count = CountTouches(300); touch < count; ++touch) {
        SCOPED_TRACE(touch);
        if (game) outside = game->SceneName() == MenuSceneName ? 0 : outside + 1;
        if (++sinceStart > LongestVisit || outside > LongestAbsence) {
            random.Next(0, 3) == 0 ? BeginAnew() : Enter();
            touches.emplace(*game, random.Next());
            sinceStart = outside = 0;
        }
        touches->Next();
    }
}

}  // namespace monkey_test
