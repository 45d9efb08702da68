#include <gmock/gmock.h>

#include "engine/files/files.h"
#include "engine/files/preferences.h"
#include "engine/files/temporary_folder.h"
#include "engine/template/templates.h"
#include "engine/text/utf8.h"
#include "engine/ui/text/input_field.h"
#include "meta/game_at_the_menu.h"
#include "meta/restarted_game.h"
#include "meta/screens/rooms/multi_player_game_view.h"
#include "meta/screens/rooms/room_info_view.h"
#include "online/accounts/session/player_key.h"
#include "online/backend/division_client.h"
#include "online/backend/game_client.h"
#include "online/backend/game_match_client.h"
#include "online/backend/match_rules.h"
#include "online/backend/pandrel_service.h"
#include "online/backend/server_utils.h"
#include "online/lossy_road.h"
#include "online/multiplayer/kcp_web_services.h"
#include "online/multiplayer/last_match.h"
#include "online/multiplayer/room_lobby.h"
#include "online/player/match_player.h"
#include "online/updates/game_data_update.h"
#include "online/updates/other_tables.h"
#include "server/test_server.h"
#include "sim/commands/frame_sync_service.h"
#include "sim/core/state_hash.h"
#include "sim/match/room/online_player_info_manager.h"
#include "support/shell.h"
#include "view/panels/end/game_over_pages.h"
#include "view/panels/settings/internal_settings_panel.h"
#include "view/ui/framework/screens/eui_view_manager.h"

namespace rooms_test {

constexpr int Ticks = 50;

// A game with files of its own, signed in to the given server.
struct Game : GameAtTheMenu {
    explicit Game(const std::string& server, const std::string& name = "Ann") {
        app.Need<NamedDevice>().id = kept.Path().string();
        hasOwnServer = false;
        SignIn(server, name);
        OpenPage();
        WaitForAnswers();
        Wait(0.5);
    }
    // Signs in as the player of `first`, with a copy of that game's files. `isCopy` also copies the device's id.
    Game(const std::string& server, const Game& first, bool isCopy = false) : GameAtTheMenu(first.kept.Path()) {
        app.Need<NamedDevice>().id = (isCopy ? first.kept : kept).Path().string();
        hasOwnServer = false;
        SignIn(server, "Ann");
    }
    void OpenPage() {
        TapAndWait("main/start");
        Tap("tabs/rooms");
    }
    RoomLobby& Lobby() { return Account().Need<RoomLobby>(); }
    size_t Members() { return Lobby().Room() ? Lobby().Room()->PlayerList.size() : 0; }

    void TapAndWait(std::string_view path) {
        Tap(path);
        Wait(0.5);
    }
    void OpenRoom(bool toStrangers) {
        TapAndWait("ways/open");
        Tap(toStrangers ? "buttons/confirm" : "buttons/cancel");
        ASSERT_TRUE(WaitFor([this] { return IsThere("room_info_view"); }));
        Wait(0.5);
    }
    void TypeNumber(const std::string& number) {
        if (!IsThere("room_input_view")) TapAndWait("ways/join");
        Tap("by_number/number");
        Frame([&](Input& input) { input.strokes = {{KeyStroke::SelectAll}, {KeyStroke::Text, number}}; });
        Tap("by_number/join");
    }
};

// Runs all games until the condition holds. False after a minute. On a busy machine the frames are longer, because the
// server of a match counts in real time how long a player is silent.
template <typename Condition>
bool WaitTogether(const std::vector<Game*>& games, Condition condition) {
    const SteadyTime clock;
    double last = clock.Seconds();
    for (int frame = 0; frame < 6'000; ++frame) {
        if (condition()) return true;
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        const double now = clock.Seconds(), passed = now - std::exchange(last, now);
        for (Game* game : games) game->Frame({}, passed);
    }
    return false;
}

// Loads the server's tables, as the start of the game does.
void TakeTablesOfServer(GameAtTheMenu& game) {
    auto& services = PandrelService::GetSdk(game.app);
    services.InitDynamicConfig(
        game.Await(services.Core.FetchServerDynamicConfig<OrderedMap<std::string, RawJson>>()).Unwrap());
    game.Await(game.app.Make<GameDataUpdate>(game.app).Update([](const UpdateProgress&) {}));
}

constexpr int HealthThere = 500;

// The server's tables differ from those of the games.
struct RoomsByOtherTables : testing::Test {
    RoomsByOtherTables() {
        for (const auto& file : std::filesystem::directory_iterator(PackedDataFolder())) {
            if (file.path().extension() == ".json") std::filesystem::copy(file, folder.Path());
        }
        WriteOtherTables(folder / "Common.json", HealthThere);
        server.RestartWith([&](ServerSettings& settings) {
            settings.isForFriends = true;
            settings.tables = folder / "Common.json";
        });
    }

    const TemporaryFolder folder;
    TestServer server;
};

// The second player is a program without a screen.
TEST_F(RoomsByOtherTables, APlayerOpensOneAndPlaysInIt) {
    Game game(server.Url());
    const auto waitFor = [&game](auto condition) { return WaitTogether({&game}, condition); };
    TakeTablesOfServer(game);
    game.OpenRoom(false);

    const std::string friendsGame = fmt::format("{} --server {} --join {} --ticks {} >{} 2>/dev/null &",
                                                Quoted(PackedDataFolder() / "../bin/headless"), server.Url(),
                                                game.Lobby().Room()->RoomId, Ticks, Quoted(folder / "friend"));
    ASSERT_EQ(std::system(friendsGame.c_str()), 0);
    ASSERT_TRUE(waitFor([&] { return game.Members() == 2; }));
    game.Wait(0.5);
    game.Tap("buttons/start");
    ASSERT_TRUE(waitFor([&] { return game.SceneName() == MatchSceneName; }));
    // Stops at the friend's last tick, because several ticks may run in one frame.
    auto& frames = game.Played().Need<FrameSyncService>();
    game.Played().Need<EventBus>().Listen<ON_FIXED_UPDATE>(game.app, [&](const FixedUpdateArg&) {
        if (frames.CurrentFrameIndex() == Ticks - 1) frames.Stop();
    });
    ASSERT_TRUE(waitFor([&] { return frames.CurrentFrameIndex() == Ticks - 1; }));
    EXPECT_EQ(HealthOfHall(game.app.Need<Configurator>()), HealthThere);
    const std::string hash = fmt::format("hash: {:016x}", game.GetMatch().Hash().SharedValue());

    const auto readFriends = [&] { return ReadFile(folder / "friend").value_or(""); };
    EXPECT_TRUE(waitFor([&] { return readFriends().find("hash: ") != std::string::npos; }));
    EXPECT_THAT(readFriends(), testing::HasSubstr(hash));
}

TEST(Rooms, FriendsMeetByNumberAndStrangersByChance) {
    TestServer server;
    server.RestartForFriends();
    Game ann(server.Url()), bob(server.Url(), "Bob");
    const auto together = [&](auto condition) { return WaitTogether({&ann, &bob}, condition); };

    ann.OpenRoom(false);
    const std::string number = std::to_string(ann.Lobby().Room()->RoomId);
    EXPECT_EQ(ann.Named<Label>("window/ribbon/title").Text(), "Room " + number);
    EXPECT_FALSE(ann.Named<Button>("buttons/start").interactable);
    for (const char* wrong : {"", "12a"}) {
        bob.TypeNumber(wrong);
        EXPECT_EQ(bob.Hint(), "Please enter the number of a room");
        bob.Wait(3);
    }
    bob.TypeNumber("999999");
    const auto isTyping = [&] { return bob.Named<InputField>("by_number/number").IsFocused(); };
    EXPECT_TRUE(together(isTyping)) << "to correct it";
    bob.Tap("window/any");
    EXPECT_TRUE(together([&] { return bob.Hint() == "No room is open just now"; })) << "it is closed to strangers";
    std::u32string wide;  // As a Japanese input method types it.
    for (const char digit : number) wide += U'０' + char32_t(digit - '0');
    bob.TypeNumber(" " + EncodeUtf8(wide) + " ");
    ASSERT_TRUE(together([&] { return bob.IsThere("room_info_view") && ann.Members() == 2; }));
    EXPECT_TRUE(together([&] { return !bob.IsThere("room_input_view"); }));
    EXPECT_TRUE(ann.Named<Button>("buttons/start").interactable);
    EXPECT_FALSE(bob.Named<Button>("buttons/start").interactable);
    EXPECT_EQ(ann.Named("members").ChildCount(), 2);

    ann.Wait(0.5);
    ann.TapAndWait("buttons/hero");
    EXPECT_TRUE(ann.IsThere("change_hero_view"));
    ann.TapAndWait("change_hero_view/window/close");
    EXPECT_TRUE(ann.IsThere("room_info_view"));

    // When the room's window is closed, the page tells each player what the room waits for.
    for (const auto& [game, waitsFor] : {std::pair(&ann, "Begin when everybody is here."),
                                         {&bob, "You are in it. Whoever opened it begins the match."}}) {
        game->Wait(0.5);
        game->TapAndWait("room_info_view/window/close");
        EXPECT_EQ(game->Named<Label>("ways/open/text").Text(), waitsFor);
        game->TapAndWait("ways/open");
        EXPECT_TRUE(game->IsThere("room_info_view"));
    }

    ann.Wait(0.5), bob.Wait(0.5);
    bob.Tap("buttons/leave");
    ASSERT_TRUE(together([&] { return !bob.IsThere("room_info_view") && ann.Members() == 1; }));
    ann.Frame();
    EXPECT_EQ(ann.Named("members").ChildCount(), 1);
    ann.Tap("buttons/leave");
    ASSERT_TRUE(together([&] { return !ann.IsThere("room_info_view"); }));
    ann.Wait(0.5);
    ann.OpenRoom(true);
    bob.Wait(0.5);
    bob.TapAndWait("ways/join");
    ASSERT_TRUE(together([&] { return bob.Named<Label>("any/label").Text() == "Join any room · Open now: 1"; }));
    bob.Tap("window/any");
    ASSERT_TRUE(together([&] { return bob.IsThere("room_info_view") && ann.Members() == 2; }));
    ann.Wait(0.5);
    ann.Tap("buttons/leave");
    ASSERT_TRUE(together([&] { return !bob.IsThere("room_info_view"); }));
    EXPECT_EQ(bob.Hint(), "The room is gone");
}

TEST(Rooms, WhoeverAsksAgainBeforeTheAnswerIsToldToWait) {
    TestServer server;
    server.RestartForFriends();
    LossyRoad road{server.Port()};
    Game game(road.Url());
    road.HangOnce(GameMatchApi::CreateRoom);
    game.TapAndWait("ways/open");
    game.Tap("buttons/cancel");
    ASSERT_TRUE(game.WaitFor([&] { return road.CountRequests(GameMatchApi::CreateRoom) == 1; }));
    game.Wait(11);  // The loading window has closed.
    game.Tap("ways/open");
    EXPECT_EQ(game.Hint(), "One moment…");
}

// Bob's game has not loaded the server's tables yet.
TEST_F(RoomsByOtherTables, OnlyGamesWithTheSameRulesMeet) {
    Game ann(server.Url()), bob(server.Url(), "Bob");
    const auto together = [&](auto condition) { return WaitTogether({&ann, &bob}, condition); };
    TakeTablesOfServer(ann);
    ann.OpenRoom(true);
    EXPECT_EQ(bob.Await(bob.Lobby().CountOpenRooms()).reply, 0);
    bob.TypeNumber(std::to_string(ann.Lobby().Room()->RoomId));
    ASSERT_TRUE(together([&] { return !bob.Hint().empty(); }));
    EXPECT_EQ(bob.Hint(), "You two play different versions. Update and restart the game.");
    TakeTablesOfServer(bob);
    EXPECT_EQ(bob.Await(bob.Lobby().CountOpenRooms()).reply, 1);
    bob.TypeNumber(std::to_string(ann.Lobby().Room()->RoomId));
    EXPECT_TRUE(together([&] { return ann.Members() == 2; }));
}

TEST(Rooms, TheFifthIsToldThatThereIsNoSeat) {
    TestServer server;
    server.RestartForFriends();
    std::vector<std::unique_ptr<Game>> games;
    std::vector<Game*> all;
    for (int player = 0; player < 5; ++player)
        all.push_back(games.emplace_back(new Game(server.Url(), fmt::format("Player{}", player))).get());
    all[0]->OpenRoom(false);
    for (size_t player = 1; player < 5; ++player) {
        all[player]->TypeNumber(std::to_string(all[0]->Lobby().Room()->RoomId));
        const auto isAnswered = [&] { return all[player]->Members() == player + 1 || !all[player]->Hint().empty(); };
        ASSERT_TRUE(WaitTogether(all, isAnswered));
    }
    EXPECT_EQ(all[4]->Hint(), "The room is full");
    EXPECT_TRUE(all[4]->IsThere("room_input_view"));
    EXPECT_TRUE(WaitTogether(all, [&] { return all[0]->Members() == 4; }));
}

TEST(Rooms, WhoeverIsTornOutOfAMatchCanGoBackThoughAnAnswerIsLost) {
    TestServer server;
    server.RestartForFriends();
    LossyRoad road{server.Port()};
    Game ann(road.Url()), bob(server.Url(), "Bob");
    const auto together = [&](auto condition) { return WaitTogether({&ann, &bob}, condition); };
    ann.OpenRoom(false);
    bob.TypeNumber(std::to_string(ann.Lobby().Room()->RoomId));
    ASSERT_TRUE(together([&] { return ann.Members() == 2; }));
    ann.Wait(0.5);
    ann.Tap("buttons/start");
    ASSERT_TRUE(together([&] { return ann.SceneName() == MatchSceneName && bob.SceneName() == MatchSceneName; }));

    const auto goBack = [&] {
        ASSERT_TRUE(together([&] { return ann.Shows("new_confirm_view_external"); }));
        ann.Wait(0.5);
        ann.Tap("buttons/confirm");
        ann.Wait(0.5);
    };
    const OperationInfo look = GameMatchApi::CheckGamingRoomExist, enter = GameApi::MatchUser;
    for (const OperationInfo& lost : {look, enter}) {
        SCOPED_TRACE(lost.path);
        ann.app.Need<Scenes>().Load(MenuSceneName);
        ASSERT_TRUE(together([&] { return ann.Shows("new_confirm_view_external"); }));
        road.Lose(lost, LossyRoad::Loses::Replies);
        goBack();
        ASSERT_TRUE(together([&] { return ann.Shows("new_confirm_view_external"); }));
        road.Restore(std::string(lost.path));
        goBack();
        ASSERT_TRUE(together([&] { return ann.SceneName() == MatchSceneName; }));
    }
}

struct SharedMatch : testing::Test {
    SharedMatch() {
        server.RestartForFriends();
        ann.emplace(server.Url());
        bob.emplace(server.Url(), "Bob");
    }
    template <typename Condition>
    bool Together(Condition condition) {
        return WaitTogether({&*ann, &*bob}, condition);
    }
    void PressBegin() {
        ann->OpenRoom(false);
        bob->TypeNumber(std::to_string(ann->Lobby().Room()->RoomId));
        ASSERT_TRUE(Together([&] { return ann->Members() == 2; }));
        ann->Wait(0.5);
        ann->Tap("buttons/start");
    }
    void Begin() {
        PressBegin();
        ASSERT_TRUE(Together([&] { return IsPlaying(*ann) && IsPlaying(*bob); }));
    }
    // Bob's game hangs while Ann loads the match. Returns when she sees a button to leave.
    void LoadWithoutBob() {
        PressBegin();
        ASSERT_TRUE(Alone([&] { return ann->SceneName() == LoadingSceneMatchedName; }));
        EXPECT_FALSE(ann->IsThere("leave"));
        ASSERT_TRUE(Alone([&] { return ann->IsThere("leave"); }));
        EXPECT_TRUE(ann->IsThere("random_buff_panel"));
    }
    bool Alone(auto condition) { return WaitTogether({&*ann}, condition); }
    static bool IsPlaying(Game& game) { return game.SceneName() == MatchSceneName; }

    TestServer server;
    std::optional<Game> ann, bob;
};

TEST_F(SharedMatch, LetsWhoWaitsForAFriendLeaveAndComeBack) {
    LoadWithoutBob();
    const auto notice = [&] { return ann->Named<Label>("text").Text(); };
    EXPECT_TRUE(Alone([&] { return notice().starts_with("Waiting for Bob."); }));
    ann->Tap("leave");
    ASSERT_TRUE(Alone([&] { return ann->Shows("new_confirm_view_external"); }));
    ann->Wait(0.5);
    ann->Tap("buttons/confirm");
    ASSERT_TRUE(Alone([&] { return ann->SceneName() == LoadingSceneMatchedName && !notice().empty(); }));
    EXPECT_THAT(notice(), testing::StartsWith("Waiting for Bob."));
    EXPECT_TRUE(Together([&] { return IsPlaying(*ann) && IsPlaying(*bob); }));
}

TEST_F(SharedMatch, SaysWhileItLoadsThatItIsPlayedOnAnotherDevice) {
    LoadWithoutBob();
    ann->app.Need<Preferences>().Flush();
    Game other(server.Url(), *ann);
    const auto together = [&](auto condition) { return WaitTogether({&*ann, &other}, condition); };
    ASSERT_TRUE(together([&] { return other.Shows("new_confirm_view_external"); }));
    other.Wait(0.5);
    other.Tap("buttons/confirm");
    ASSERT_TRUE(together([&] { return ann->Shows("new_confirm_view_external"); }));
    EXPECT_THAT(ann->app.Need<Scenes>().Find<NewConfirmView>()->textContent->Text(),
                testing::StartsWith("You play this match on another device now."));
    ann->Wait(0.5);
    ann->Tap("buttons/confirm");
    EXPECT_TRUE(together([&] { return ann->SceneName() == MenuSceneName; }));
}

TEST_F(SharedMatch, IsOpenToAFriendWhoLeftAsItBegan) {
    ann->OpenRoom(false);
    bob->TypeNumber(std::to_string(ann->Lobby().Room()->RoomId));
    ASSERT_TRUE(Together([&] { return ann->Members() == 2 && bob->Shows("room_info_view"); }));
    ann->Await(ann->Lobby().StartRoomGame());
    bob->Tap("buttons/leave");  // His game has not heard of the start yet.
    ASSERT_TRUE(Together([&] { return IsPlaying(*ann) && bob->Named<Label>("open/plate/label").Text() == "Go back"; }));
    EXPECT_EQ(bob->SceneName(), MenuSceneName);
    bob->Wait(0.5);
    bob->Tap("ways/open");
    ASSERT_TRUE(Together([&] { return IsPlaying(*bob); }));
    const auto& players = ann->GetMatch().Read<OnlinePlayerInfoManager>();
    const int64_t bobsId = bob->GetMatch().Read<MatchSetup>().localPlayerId;
    EXPECT_TRUE(Together([&] { return !players.IsPlayerTempLostConnection(bobsId); }));
}

// If both devices could play, they would throw each other out again and again.
TEST_F(SharedMatch, GoesOnOnTheDeviceFromWhichThePlayerEnteredItLast) {
    Begin();
    ann->app.Need<Preferences>().Flush();
    Game other(server.Url(), *ann);
    const auto isThere = [](Game& game) { return game.app.Need<KcpWebServices>().GetRtt() >= 0; };
    const auto together = [&](auto condition) { return WaitTogether({&*ann, &*bob, &other}, condition); };
    ASSERT_TRUE(together([&] { return other.Shows("new_confirm_view_external"); }));
    other.Wait(0.5);
    other.Tap("buttons/confirm");
    ASSERT_TRUE(together([&] { return IsPlaying(other) && !isThere(*ann); }));
    constexpr char Notice[] = "cut_off/notice/text";
    const auto saysWhere = [&] {
        return ann->Named<Label>(Notice).Text().starts_with("You play this match on another");
    };
    EXPECT_TRUE(together([&] { return ann->IsThere(Notice) && saysWhere(); }));
    int frames = 0;
    EXPECT_FALSE(together([&] { return ++frames > 800 || !isThere(other) || isThere(*ann); }) && frames <= 800);

    const int64_t room = other.app.Need<LoadingManager>().RoomInfo->RoomId;
    for (Game* game : {&other, &*bob})
        EXPECT_TRUE(game->Await(game->app.Need<GameMatchClient>().ExitRoomByIdAsync(room)).IsOk());
    ASSERT_TRUE(together([&] { return ann->Shows("new_confirm_view"); }));
    EXPECT_THAT(ann->app.Need<Scenes>().Find<NewConfirmView>()->textContent->Text(),
                testing::StartsWith("You went on with this match on another device"));
}

// Otherwise, he would leave the match for good on his first device.
TEST_F(SharedMatch, IsFoundByADeviceThatDoesNotKnowItBeforeItsPlayerGoesElsewhere) {
    Game other(server.Url(), *ann);
    Begin();
    EXPECT_EQ(other.Await(other.Lobby().CreateRoom(false)), ErrorKind::ROOM_IN_GAMING);
    EXPECT_TRUE(other.Account().Need<LastMatch>().Running());
}

TEST_F(SharedMatch, GoesOnOnOneOfTwoDevicesThatEnterItAtOnce) {
    Begin();
    ann->app.Need<Preferences>().Flush();
    Game other(server.Url(), *ann, true);
    ann->app.Need<Scenes>().Load(MenuSceneName);
    const auto together = [&](auto condition) { return WaitTogether({&*ann, &*bob, &other}, condition); };
    static constexpr char Question[] = "new_confirm_view_external";
    ASSERT_TRUE(together([&] { return ann->Shows(Question) && other.Shows(Question); }));
    ann->Wait(0.5), other.Wait(0.5);
    ann->Tap("buttons/confirm"), other.Tap("buttons/confirm");

    const auto isThere = [](Game& game) { return game.app.Need<KcpWebServices>().GetRtt() >= 0; };
    const auto isTold = [](Game& game) { return game.IsThere("cut_off/notice") || game.IsThere(Question); };
    bool isOnOther = false;
    int frames = 0;
    EXPECT_TRUE(together([&] {
        const bool isOnOne = isThere(*ann) != isThere(other) && isTold(isThere(other) ? *ann : other);
        frames = isOnOne && std::exchange(isOnOther, isThere(other)) == isOnOther ? frames + 1 : 0;
        return frames > 800;
    }));
}

// With other rules, Bob's match would drift away from Ann's.
TEST_F(SharedMatch, IsClosedToAGameThatWasUpdatedMeanwhile) {
    Begin();
    auto& headers = bob->app.Need<PandrelService>().Core.Http().DefaultRequestHeaders();
    const std::string rules = headers.First(MatchRulesHeader).value();
    headers.Set(MatchRulesHeader, "another version's");
    bob->app.Need<Scenes>().Load(MenuSceneName);
    const auto goBack = [&](const char* button) {
        ASSERT_TRUE(Together([&] { return bob->Shows("new_confirm_view_external"); }));
        bob->Wait(0.5);
        bob->Tap(button);
    };
    const auto question = [&] { return bob->app.Need<Scenes>().Find<NewConfirmView>()->textContent->Text(); };
    goBack("buttons/confirm");
    ASSERT_TRUE(Together([&] {
        return bob->Shows("new_confirm_view_external") && question().starts_with("Your game has changed since");
    }));
    goBack("buttons/confirm");
    EXPECT_EQ(bob->SceneName(), MenuSceneName);
    const int frame = ann->GetMatch().Read<FrameSyncService>().CurrentFrameIndex();
    EXPECT_TRUE(Together([&] { return ann->GetMatch().Read<FrameSyncService>().CurrentFrameIndex() > frame + Ticks; }));

    headers.Set(MatchRulesHeader, rules);
    bob->OpenPage();
    ASSERT_TRUE(Together([&] { return bob->Named<Label>("open/plate/label").Text() == "Go back"; }));
    // Presses again and again, because a press does nothing while the loading window is open.
    EXPECT_TRUE(Together([&] {
        if (bob->Shows("ways/open") && bob->Hint().empty()) bob->Tap("ways/open");
        return IsPlaying(*bob);
    }));
}

TEST_F(SharedMatch, GoesOnWhenItsServerWasStartedAnew) {
    Begin();
    server.Stop();
    ASSERT_TRUE(Together([&] { return ann->IsThere("cut_off/notice"); }));
    server.Start();
    const int frame = ann->GetMatch().Read<FrameSyncService>().CurrentFrameIndex();
    for (Game* game : {&*ann, &*bob}) {
        EXPECT_TRUE(Together([&] {
            return !game->IsThere("cut_off/notice") &&
                   game->GetMatch().Read<FrameSyncService>().CurrentFrameIndex() > frame + Ticks;
        }));
    }
}

TEST_F(SharedMatch, EndsAsADefeatWhenItsServerHasLostIt) {
    Begin();
    ann->Wait(8);  // Until the camera has reached the town.
    InternalSettingsPanel::Show(ann->app.Need<Scenes>().Root().GetScope());
    ann->TapWhenShown("internal_settings_panel/window/buttons/leave");  // Its question must not cover the result.
    server.Stop();
    ASSERT_TRUE(Together([&] { return ann->IsThere("cut_off/notice"); }));
    server.LoseMatches();
    server.Start();
    ASSERT_TRUE(Together([&] { return ann->Shows("game_over_panel") && bob->Shows("game_over_panel"); }));
    EXPECT_FALSE(ann->IsThere("cut_off/notice"));
    EXPECT_EQ(ann->app.Need<Scenes>().Find<GameOverPages>()->titleText->Text(), "The server no longer has this match");
    for (const char* next : {"go_on", "done"}) ann->TapWhenShown(next);
    ASSERT_TRUE(Together([&] { return ann->SceneName() == MenuSceneName; }));
    EXPECT_TRUE(Together([&] { return server.Sql("SELECT count(*) FROM results") == "2\n"; })) << "both are paid";
    ann->Wait(3);
    ann->WaitForAnswers();
    EXPECT_FALSE(ann->IsThere("new_confirm_view_external")) << "there is nothing to go back to";
}

TEST_F(SharedMatch, IsLeftAtOnceAfterItsEndEvenIfTheServerIsSilent) {
    LossyRoad road(server.Port());
    bob.emplace(road.Url(), "Cid");
    Begin();
    bob->EndMatch(true);
    bob->TapWhenShown("go_on");
    ASSERT_TRUE(bob->WaitFor([&] { return bob->Shows("done"); }));
    road.On("", PeerAnswer::Hanging());
    bob->TapWhenShown("done");
    bob->Wait(1);
    EXPECT_EQ(bob->SceneName(), MenuSceneName);
}

TEST_F(SharedMatch, ABattleEndsWithTheServersPlaces) {
    for (Game* game : {&*ann, &*bob}) game->Tap("ways/match");
    ASSERT_TRUE(Together([&] { return ann->IsThere("match_view") && bob->IsThere("match_view"); }));
    server.clock.Advance(std::chrono::seconds(SecondsForFriends));
    ASSERT_TRUE(Together([&] { return IsPlaying(*ann) && IsPlaying(*bob); }));
    ann->EndMatch(false);
    constexpr char Place[] = "sheet/rank";
    const auto hasPlace = [&](Game& game, const char* place) {
        return game.IsThere(Place) && game.Named<Label>(Place).Text().starts_with(place);
    };
    EXPECT_TRUE(Together([&] { return hasPlace(*ann, "Place 2!") && hasPlace(*bob, "Place 1!"); }));
}

TEST_F(SharedMatch, PaysWhoHasGivenUpOnItsServer) {
    Begin();
    const int64_t annsNumber = ann->app.Need<LoadingManager>().RoomInfo->RoomId;
    ann->Wait(8);  // Until the camera has reached the town.
    server.Stop();
    ASSERT_TRUE(Together([&] { return ann->IsThere("cut_off/notice"); }));
    InternalSettingsPanel::Show(ann->app.Need<Scenes>().Root().GetScope());
    ann->TapWhenShown("internal_settings_panel/window/buttons/leave");
    ann->TapWhenShown("buttons/confirm");
    ASSERT_TRUE(Together([&] { return ann->SceneName() == MenuSceneName; }));
    server.LoseMatches();
    server.Start();
    ann->Wait(31);  // The menu sends waiting results every 30 seconds.
    const std::string results = fmt::format("SELECT count(*) FROM results WHERE player = {}", annsNumber);
    EXPECT_TRUE(Together([&] { return server.Sql(results) == "1\n"; }));
}

TEST_F(SharedMatch, IsFoundAgainByThePageAndByItsNumberUntilItIsGivenUp) {
    Begin();
    const int64_t annsNumber = ann->app.Need<LoadingManager>().RoomInfo->RoomId;
    const auto startOf = [](Game& game) { return game.GetMatch().Read<MatchSetup>().startTime; };
    const auto leave = [&] {
        ann->app.Need<Scenes>().Load(MenuSceneName);
        ASSERT_TRUE(Together([&] { return ann->Shows("new_confirm_view_external"); }));
        ann->Wait(0.5);
        ann->Tap("buttons/cancel");
        ann->Wait(0.5);
        ann->OpenPage();
        ASSERT_TRUE(Together([&] { return ann->Named<Label>("open/plate/label").Text() == "Go back"; }));
        ann->WaitForAnswers();
        ann->Wait(0.5);
    };
    leave();
    ann->Tap("ways/match");
    ann->Wait(0.5);
    EXPECT_TRUE(ann->IsThere("new_confirm_view_external")) << "it would give the match up";
    ann->Tap("new_confirm_view_external/window/close");
    ann->Wait(0.5);
    ann->Tap("ways/open");
    ASSERT_TRUE(Together([&] { return IsPlaying(*ann); }));

    leave();
    ann->TypeNumber(std::to_string(annsNumber));
    ann->Wait(0.5);
    ann->Tap("buttons/confirm");  // Goes back.
    ASSERT_TRUE(Together([&] { return IsPlaying(*ann); }));
    EXPECT_EQ(startOf(*ann), startOf(*bob)) << "so that it is paid once, wherever she ends it";

    leave();
    ann->TapAndWait("ways/another");
    ann->TapAndWait("buttons/cancel");  // Agrees to give the match up.
    ann->TapAndWait("buttons/cancel");  // Opens the new room only to friends.
    EXPECT_TRUE(Together([&] { return ann->Members() == 1; }));
    EXPECT_FALSE(ann->Account().Need<LastMatch>().Running());
    const auto& players = bob->GetMatch().Read<OnlinePlayerInfoManager>();
    EXPECT_TRUE(Together([&] { return players.HasPlayerLeft(annsNumber); })) << "he need not wait for her";
}

// Ann's new room has the number of the match that Bob has not finished.
TEST_F(SharedMatch, IsNotGivenUpUnaskedForTheNextRoomOfTheSameFriend) {
    Begin();
    const int64_t number = ann->app.Need<LoadingManager>().RoomInfo->RoomId;
    bob->app.Need<Scenes>().Load(MenuSceneName);
    ASSERT_TRUE(Together([&] { return bob->Shows("new_confirm_view_external"); }));
    bob->Wait(0.5);
    bob->Tap("buttons/cancel");
    bob->Wait(0.5);
    bob->OpenPage();
    bob->WaitForAnswers();
    ann->Await(ann->app.Need<GameMatchClient>().ExitRoomByIdAsync(number));
    ann->app.Need<Scenes>().Load(MenuSceneName);
    ann->Wait(1);
    ASSERT_EQ(ann->Await(ann->Lobby().CreateRoom(false)), ErrorKind::SUCCESS);
    bob->TypeNumber(std::to_string(number));
    bob->Wait(0.5);
    ASSERT_TRUE(bob->Shows("new_confirm_view_external"));
    bob->Tap("buttons/confirm");
    EXPECT_TRUE(Together([&] { return IsPlaying(*bob); }));
}

TEST_F(SharedMatch, ARoomWhoseServerWasStartedAnewLetsAllGo) {
    ann->OpenRoom(false);
    server.Stop();
    ann->Wait(3);
    server.Start();
    EXPECT_TRUE(Together([&] { return !ann->IsThere("room_info_view"); }));
    EXPECT_TRUE(Together([&] { return ann->Hint() == "The room is gone"; })) << "after what the silence has left";
    ann->Wait(0.5);
    ann->OpenRoom(false);
}

struct RoomsBehindARoad : testing::Test {
    TestServer server;
    LossyRoad road{server.Port()};
    Game game{road.Url()};
};

TEST_F(RoomsBehindARoad, ALostAnswerLeavesThePlayerFree) {
    const auto tapTwice = [this](std::string_view path) {
        const Vector2 place = game.MiddleOf(path);
        for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended})
            game.Frame([&](Input& input) { input.Feed(0, phase, place), input.Feed(1, phase, place); });
        game.Wait(0.5);
    };
    road.Lose(GameMatchApi::CreateRoom, LossyRoad::Loses::Replies);
    tapTwice("ways/open");
    tapTwice("buttons/confirm");
    EXPECT_TRUE(game.WaitFor([&] { return game.Hint() == "The server does not answer"; }));
    EXPECT_EQ(road.CountRequests(GameMatchApi::CreateRoom), 1);
    EXPECT_FALSE(game.IsThere("room_info_view") || game.IsThere("new_confirm_view_external"));

    road.Lose(GameMatchApi::CreateRoom, LossyRoad::Loses::Nothing);
    game.OpenRoom(true);
    int hints = 0;
    game.app.Need<ServerUtils>().OnHint.Listen(game.app, [&](const std::string&) { ++hints; });
    road.Cut();
    road.Lose(GameMatchApi::CheckRoomInfo, LossyRoad::Loses::Requests);
    const int looks = road.CountRequests(GameMatchApi::CheckRoomInfo);
    EXPECT_TRUE(game.WaitFor([&] { return road.CountRequests(GameMatchApi::CheckRoomInfo) > looks + 4; }));
    EXPECT_EQ(hints, 1);
    game.Tap("window/close");
    game.Wait(0.5);
    EXPECT_FALSE(game.IsThere("room_info_view"));
    EXPECT_EQ(game.Hint(), "You stay in room 1.");
    EXPECT_EQ(game.Named<Label>("open/title").Text(), "Room 1");
    game.TapAndWait("ways/open");
    EXPECT_TRUE(game.IsThere("room_info_view"));
    game.TapAndWait("window/close");

    road.Restore("");
    road.Lose(GameMatchApi::CheckRoomInfo, LossyRoad::Loses::Nothing);
    game.TapAndWait("signs/home");
    game.OpenPage();
    EXPECT_TRUE(game.WaitFor([&] { return game.IsThere("room_info_view"); })) << "the page leads back to it";
}

// The page of rooms learns that the player's last match has ended while the menu is still fetching his account.
TEST_F(RoomsBehindARoad, TellOfAMatchThatHasEndedWhileTheAccountIsStillFetched) {
    road.HangOnce(DivisionApi::GetUserDivisionInfo);
    game.app.Need<Preferences>().SetString(PlayerKey(game.app, LoadingManager::LastConnectedRoomIdKey), "77");
    game.app.Need<Scenes>().Load(MenuSceneName);
    game.Wait(1);
    const int asked = road.CountRequests(GameMatchApi::CheckGamingRoomExist);
    game.OpenPage();
    ASSERT_TRUE(game.WaitFor([&] { return road.CountRequests(GameMatchApi::CheckGamingRoomExist) > asked; }));
    game.WaitForAnswers();
    game.Wait(1);
    game.Tap("signs/home");
    EXPECT_TRUE(game.WaitFor([this] { return game.IsThere("new_confirm_view_external"); }));
}

// A bad line has thrown the player out of his match, or his game was closed while he waited for opponents. The line
// also loses every other question of the menu.
TEST_F(RoomsBehindARoad, TheMenuFindsARunningMatchThoughItsFirstQuestionIsLost) {
    constexpr char Question[] = "new_confirm_view_external";
    const RoomInfo match = {.PlayerList = {{.PlayerId = 1}}, .RoomId = 77, .Gaming = true};
    std::atomic<int> asked = 0;
    road.On(GameMatchApi::CheckGamingRoomExist, [&](const PeerRequest&) {
        return ++asked % 2 ? PeerAnswer::Status(502) : PeerAnswer::Ok(WriteJson(match, BackendJson));
    });
    for (const auto& [key, roomId] :
         {std::pair(LoadingManager::LastConnectedRoomIdKey, "77"), {"ENTERED_ROOM_ID", "0"}}) {
        SCOPED_TRACE(key);
        game.Account().Need<LastMatch>().Forget();
        game.app.Need<Preferences>().SetString(PlayerKey(game.app, key), roomId);
        asked = 0;
        game.app.Need<Scenes>().Load(MenuSceneName);
        ASSERT_TRUE(game.WaitFor([&] { return game.Shows(Question); }));
        game.Wait(0.5);
        game.Tap("buttons/cancel");
        game.Wait(61);
        EXPECT_FALSE(game.IsThere(Question)) << "he has answered it";
    }
}

TEST_F(RoomsBehindARoad, ARoomThatThePlayerHasClosedStaysClosed) {
    game.OpenRoom(false);
    game.TapAndWait("window/close");
    game.TapAndWait("signs/home");
    game.Wait(61);  // Twice the time after which the menu repeats its questions.
    EXPECT_FALSE(game.IsThere("room_info_view"));
    EXPECT_TRUE(game.Lobby().Room());
}

TEST_F(RoomsBehindARoad, NobodyGivesUpAMatchThatNeitherMenuNorPageHasFound) {
    game.app.Need<Preferences>().SetString(PlayerKey(game.Account(), LoadingManager::LastConnectedRoomIdKey), "77");
    road.Answer(GameMatchApi::CheckGamingRoomExist, {.PlayerList = {{.PlayerId = 1}}, .RoomId = 77, .Gaming = true});
    game.TapAndWait("ways/open");
    game.Tap("buttons/confirm");
    ASSERT_TRUE(game.WaitFor([&] { return game.Account().Need<LastMatch>().Running().has_value(); }));
    game.Wait(0.5);
    EXPECT_EQ(game.Named<Label>("buttons/confirm/label").Text(), "Go back");
    EXPECT_EQ(road.CountRequests(GameMatchApi::CreateRoom), 0);
}

// The page has found the match while the player was choosing who may join his new room.
TEST_F(RoomsBehindARoad, NobodyGivesUpAMatchThatIsFoundTooLateToAsk) {
    game.app.Need<Preferences>().SetString(PlayerKey(game.Account(), LoadingManager::LastConnectedRoomIdKey), "77");
    game.TapAndWait("ways/open");
    road.Answer(GameMatchApi::CheckGamingRoomExist, {.PlayerList = {{.PlayerId = 1}}, .RoomId = 77, .Gaming = true});
    EXPECT_TRUE(game.Await(game.Lobby().CheckMatchingGaming()));
    game.Tap("buttons/confirm");
    game.WaitForAnswers();
    game.Wait(0.5);
    EXPECT_EQ(road.CountRequests(GameMatchApi::CreateRoom), 0);
    EXPECT_TRUE(game.Shows("new_confirm_view_external")) << "he is asked whether he goes back";
}

TEST_F(RoomsBehindARoad, WhoHasHisTownOnAnotherDeviceIsToldBeforeHeBeginsAnother) {
    road.Answer(GameMatchApi::CheckGamingRoomExist,
                {.PlayerList = {{.PlayerId = 1}}, .RoomId = 77, .Gaming = true, .GamingMode = GameMode::Battle});
    const auto isTold = [this] {
        const Ref<EUIBaseView> front = game.app.Need<EUIViewManager>().GetFrontScreen();
        const Ref<NewConfirmView> question = front ? front->GetObject().Get<NewConfirmView>() : Ref<NewConfirmView>();
        return question && question->textContent->Text().find("does not have your town") != std::string::npos;
    };
    game.TapAndWait("ways/open");
    game.Tap("buttons/confirm");
    ASSERT_TRUE(game.WaitFor(isTold));
    game.Wait(0.5);
    game.Tap("buttons/cancel");
    game.Wait(0.5);
    EXPECT_FALSE(isTold());
    game.Tap("ways/open");  // The button now says "Go back".
    EXPECT_TRUE(game.WaitFor(isTold));
    EXPECT_EQ(road.CountRequests(GameApi::MatchUser), 0);
}

// The server begins the battle before it learns that the player has gone to his own town.
TEST_F(RoomsBehindARoad, ABattleThatHasJustBegunComesBeforeTheTownThatIsLoading) {
    ASSERT_EQ(game.Await(game.Lobby().Match()), ErrorKind::SUCCESS);
    road.Answer(GameMatchApi::CancelMatch, false);
    road.Answer(GameApi::MatchUser, {.PlayerList = {{.PlayerId = 1}, {.PlayerId = 2}}});
    game.app.Need<LoadingManager>().LoadGameScene(GameSavePathType::Normal, {});
    ASSERT_TRUE(game.WaitFor([this] { return game.SceneName() == LoadingSceneName; }));
    const RoomInfo battle = {.PlayerList = {{.PlayerId = 1}, {.PlayerId = 2}},
                             .RoomId = 77,
                             .Gaming = true,
                             .TurnUrl = "127.0.0.1:1",
                             .GamingMode = GameMode::Battle};
    road.Answer(GameMatchApi::CheckMatched, {.RoomInfo = battle});
    EXPECT_TRUE(game.WaitFor([this] { return game.SceneName() == LoadingSceneMatchedName; }));
}

// The battle runs on the player's other device. His game finds it only when he looks for opponents.
TEST_F(RoomsBehindARoad, OfferNoWayBackToABattleThatHasEndedOnAnotherDevice) {
    road.Answer(GameMatchApi::CheckGamingRoomExist,
                {.PlayerList = {{.PlayerId = 1}}, .RoomId = 77, .Gaming = true, .GamingMode = GameMode::Battle});
    game.Tap("ways/match");
    const auto isAsked = [this] { return game.Shows("new_confirm_view_external"); };
    ASSERT_TRUE(game.WaitFor(isAsked));
    road.Restore(std::string(GameMatchApi::CheckGamingRoomExist.path));
    game.Wait(0.5);
    game.Tap("buttons/confirm");  // Goes back, but there is no battle any more.
    EXPECT_TRUE(game.WaitFor([this] { return !game.Account().Need<LastMatch>().Running(); }));
    game.WaitForAnswers();
    game.Wait(0.5);
    game.Tap("ways/match");
    EXPECT_TRUE(game.WaitFor([this] { return game.IsThere("match_view"); }));
}

TEST_F(RoomsBehindARoad, WhoBeginsJustAsTheOthersLeaveIsToldSo) {
    game.OpenRoom(true);
    EXPECT_NE(game.Await(game.Lobby().StartRoomGame()), ErrorKind::SUCCESS);
    EXPECT_EQ(game.Hint(), "Nobody else is here any more. It takes two.");
}

TEST_F(RoomsBehindARoad, OnlyAMatchThatBeginsIsAnnounced) {
    game.OpenRoom(true);
    const int64_t owner = game.Lobby().Room()->RoomId;
    road.Answer(GameMatchApi::CheckRoomInfo,
                {.PlayerList = {{.PlayerId = owner}, {.PlayerId = owner + 1}}, .RoomId = owner});
    ASSERT_TRUE(game.WaitFor([&] { return game.Members() == 2; }));
    const auto advice = [&] { return game.Named<Label>("buttons/advice").Text(); };
    const std::string before = advice();
    road.Lose(GameMatchApi::StartRoomGame, LossyRoad::Loses::Requests);
    game.Tap("buttons/start");
    EXPECT_EQ(advice(), "One moment: the match begins.");
    EXPECT_TRUE(game.WaitFor([&] { return advice() == before; }));

    road.Lose(GameMatchApi::CheckRoomInfo, LossyRoad::Loses::Requests);
    const std::string lost = "The connection is lost. Trying again…";
    ASSERT_TRUE(game.WaitFor([&] { return advice() == lost; }));
    game.Tap("buttons/start");
    EXPECT_EQ(advice(), lost);
}

TEST_F(RoomsBehindARoad, TheOwnersLastChoiceOfADifficultyCounts) {
    server.Sql("UPDATE players SET state = json_set(state, '$.assets.DifficultyLevels', json('[0,2]'))");
    game.OpenRoom(true);
    const auto isRoomsLevel = [&](int level) {
        const auto room = game.Await(game.app.Need<GameMatchClient>().CheckRoomInfoAsync(game.Lobby().Room()->RoomId));
        return room.IsOk() && room.Data().DifficultyLevel == level;
    };
    for (const int level : {0, 1, 2}) game.Lobby().ChangeGameDifficulty(1, level);
    EXPECT_TRUE(game.WaitFor([&] { return isRoomsLevel(2); }));
    EXPECT_EQ(road.CountRequests(GameMatchApi::ChangeGameDifficulty), 2) << "the first, and all others at once";

    road.Refuse(GameMatchApi::ChangeGameDifficulty, ErrorKind::NO_ROOM);
    game.Lobby().ChangeGameDifficulty(1, 1);
    EXPECT_EQ(game.Lobby().Room()->DifficultyLevel, 1);
    EXPECT_TRUE(game.WaitFor([&] { return game.Lobby().Room()->DifficultyLevel == 2; }));
}

TEST_F(RoomsBehindARoad, TheWaitForOpponentsCanBeLeft) {
    game.Tap("ways/match");
    ASSERT_TRUE(game.WaitFor([&] { return game.IsThere("match_view"); }));
    ASSERT_TRUE(game.WaitFor([&] { return game.Lobby().SecondsWaited() > 2; }));
    EXPECT_THAT(game.Named<Label>("window/time").Text(), testing::HasSubstr("Players waiting: 1"));

    road.Lose(GameMatchApi::CancelMatch, LossyRoad::Loses::Requests);
    game.TapAndWait("window/close");
    EXPECT_FALSE(game.IsThere("match_view"));
    road.Restore(std::string(GameMatchApi::CancelMatch.path));
    EXPECT_TRUE(game.WaitFor([&] { return !game.Lobby().IsMatching(); }));
    EXPECT_FALSE(game.Await(game.app.Need<GameMatchClient>().CheckMatchedAsync()).IsOk());

    game.TapAndWait("ways/match");
    ASSERT_TRUE(game.WaitFor([&] { return game.IsThere("match_view"); }));
    road.Answer(GameMatchApi::CheckMatched, {.WaitingCount = 2});
    const auto advises = [&](const char* advice) {
        return game.WaitFor([&] { return game.Named<Label>("window/advice").Text().starts_with(advice); });
    };
    EXPECT_TRUE(advises("It begins in "));
    road.Answer(GameMatchApi::CheckMatched, {.WaitingCount = 1, .OtherVersionsWaiting = 1});
    EXPECT_TRUE(advises("Somebody else looked for opponents, but plays another version"));
    road.Answer(GameMatchApi::CheckMatched, {.WaitingCount = 1});  // Their battle has begun.
    game.Wait(2);
    EXPECT_TRUE(advises("Somebody else looked for opponents"));
    road.Answer(GameMatchApi::CancelMatch, false);
    game.Tap("window/cancel");
    EXPECT_TRUE(game.WaitFor([&] { return game.Lobby().IsCancelling(); }));
    EXPECT_TRUE(game.IsThere("match_view"));
    road.Refuse(GameMatchApi::CheckMatched, ErrorKind::NO_ROOM);
    EXPECT_TRUE(game.WaitFor([&] { return !game.IsThere("match_view"); }));
}

TEST_F(RoomsBehindARoad, TellsWhatIsKnownOfThePlayerAndWhenThereAreOpponents) {
    const auto& page = *game.app.Need<Scenes>().Find<MultiPlayerGameView>();
    const auto divisionOf = [&](int score) {
        game.app.Need<Scenes>().Find<MultiPlayerGameView>()->ShowDivision(UserBattleInfo{.Score = score});
        return page.MatchScoreText->Text();
    };
    EXPECT_THAT(divisionOf(0), testing::StartsWith("Pond I <sprite name=level_star_empty>"));
    EXPECT_THAT(divisionOf(3), testing::StartsWith("Pond II "));
    EXPECT_THAT(divisionOf(100), testing::ContainsRegex("Open Sea I <sprite name=level_star>[0-9]+/50"));
    EXPECT_THAT(divisionOf(200), testing::ContainsRegex("Open Sea I <sprite name=level_star>[0-9]+$"));
    game.app.Need<Scenes>().Find<MultiPlayerGameView>()->ShowDivision({});
    EXPECT_EQ(page.MatchScoreText->Text(), "not known just now");

    Parameters& parameters = const_cast<Parameters&>(game.app.Need<Configurator>().GetParameters());
    parameters.BATTLE_MODE_START_TIME_DAILY = parameters.BATTLE_MODE_END_TIME_DAILY = 72'000;
    game.Tap("ways/match");
    game.Wait(0.5);
    EXPECT_EQ(game.Hint(), "Opponents are found from 20:00 to 20:00.");
    EXPECT_EQ(road.CountRequests(GameMatchApi::Match), 0);
}

using ClosedGame = RestartedGame<>;

TEST_F(ClosedGame, ComesBackToItsRoom) {
    const auto start = [this] {
        game.emplace(disk.Path());
        game->SignIn(road.Url());
        game->app.Need<Scenes>().Load(MenuSceneName);
    };
    start();
    game->Await(game->Account().Need<RoomLobby>().CreateRoom(false));
    road.Lose(GameMatchApi::ExitRoomById, LossyRoad::Loses::Requests);
    Quit();
    server.clock.Advance(std::chrono::seconds(3));
    start();
    EXPECT_TRUE(game->WaitFor([this] { return game->IsThere("room_info_view"); }));
}

// The page is open, although no player has signed in.
TEST(RoomsWithoutAnAccount, SayWhyTheyCannotBe) {
    GameAtTheMenu game;
    game.app.Need<Templates>().Instantiate("multi_player_game_view", game.app.Need<EUIViewManager>().PanelHolder());
    game.Wait(0.5);
    for (const char* way : {"ways/open", "ways/join", "ways/match"}) {
        game.Tap(way);
        game.Wait(0.3);
        EXPECT_EQ(game.Hint(), "Sign in to play with others.");
        game.Wait(4);
    }
}

}  // namespace rooms_test
