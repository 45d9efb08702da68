/*
 * Tests replays of recorded matches from the player's side: a record is pasted at the menu,
 * checked, shown in the match scene and left again. The fixture signs in to a test server and
 * loads the menu; Open, Paste and See then work the replay window, while `loading` tells which
 * record is selected. The tests check that a replay reaches the state of the match it repeats,
 * that it leaves results, saves and map seeds alone, and that unusable texts are refused.
 */
#include <gmock/gmock.h>

#include "engine/files/temporary_folder.h"
#include "engine/text/bytes.h"
#include "engine/time/frame_clock.h"
#include "meta/game_at_the_menu.h"
#include "meta/lessons/lesson_roads.h"
#include "meta/screens/players/user_info_view.h"
#include "online/player/calls/user_remote_data_utils.h"
#include "online/updates/other_tables.h"
#include "server/test_server.h"
#include "sim/building/building_model.h"
#include "sim/commands/frame_sync_service.h"
#include "sim/data/guide_rules.h"
#include "sim/match/match_version.h"
#include "sim/units/entities_model.h"
#include "view/building/building_selection.h"
#include "view/hud/building/building_operation_view.h"
#include "view/hud/map/fog_searcher_confirm_view.h"
#include "view/panels/battle_cards/battle_card_panel.h"
#include "view/panels/settings/internal_settings_panel.h"
#include "view/panels/start/game_start_view.h"

namespace play_back_test {

struct PlayBack : testing::Test, GameAtTheMenu {
    const TestServer server;
    LoadingManager& loading = app.Need<LoadingManager>();

    void SetUp() override {
        SignIn(server.Url());
        app.Need<Scenes>().Load(MenuSceneName);
    }

    // Opens the window into which the player pastes the record of a match, to replay it.
    void Open() {
        Wait(0.5);
        Tap("profile/head");
        ASSERT_TRUE(WaitFor([this] { return IsThere("user_info_view"); }));
        Wait(0.5);
        // The button is found by its place in the row, the second one, so another order of the
        // buttons breaks this step. Its click is raised directly, without a tap.
        Named<UserInfoView>("user_info_view").TagBtnContainer->Child(1)->Get<Button>()->onClick.Raise();
        Frame();
        Tap("history/replay");
        Wait(0.5);
    }
    void Paste(const std::string& text) {
        Tap("record/Input");
        // Selecting everything first makes the new text replace what an earlier Paste left in the
        // field. Tests that paste several texts in a row rely on this.
        Frame([&](Input& input) { input.strokes = {{KeyStroke::SelectAll}, {KeyStroke::Text, text}}; });
        Tap("record/set");
    }
    std::string OwnRules() { return MatchRules(app.Need<Configurator>()); }
    // Works on a copy of the record and stamps it with the rules of the running game, since a
    // record with other rules is refused instead of shown.
    void See(MatchRecord record) {
        record.rules = OwnRules();
        Open();
        Paste(record.ToText());
        Tap("buttons/play");
        PassLoadingScene();
    }
    // Tries three ways to act on the town: the build button, the operations of the headquarters
    // and a click on the fog. The last one must count as handled, yet lead only to the hint.
    void ExpectOnlyWatching() {
        EXPECT_TRUE(Shows("replay/leave"));
        Tap("BuildBtn");
        Frame();
        EXPECT_FALSE(IsThere("building_select_panel"));
        Scope& scene = app.Need<Scenes>().Root().GetScope();
        scene.Get<BuildingSelection>().SelectAt(GetMatch().Read<BuildingModel>().GetHeadquarter(LocalPlayer)->index);
        Frame();
        const auto& offers = Named<BuildingOperationView>("building_operation_view").holder;
        EXPECT_EQ(std::ranges::count_if(offers->Children(), [](const auto& offer) { return offer->IsActive(); }), 1)
            << "what the building is";
        EXPECT_TRUE(FogSearch::OnClick(scene, {30, 30}));
        EXPECT_EQ(Named<Label>("hint_text/content/text").Text(), "This is a replay: you can only watch");
    }
    void SeeBattle() {
        const MatchSetup battle = {.players = {{.PlayerId = 1, .Name = "Ann"}, {.PlayerId = 2, .Name = "Tom"}},
                                   .localPlayerId = 1,
                                   .mode = GameMode::Battle,
                                   .mapType = GameMapType::OnlineMap};
        // Only one frame is listed, but frameCount makes the record 3000 frames long, so the
        // replay is still running after the wait.
        See({.setup = battle, .frames = {{.step = Fix(1)}}, .frameCount = 3000});
        Wait(8);
    }
    // Measures the speed of the match by how far the frame index moves while one second passes.
    // Going from frame 40 to frame 65 gives 25.
    int TicksInASecond() {
        const auto& frames = Played().Need<FrameSyncService>();
        const int before = frames.CurrentFrameIndex();
        Wait(1);
        return frames.CurrentFrameIndex() - before;
    }
    void LeaveItsEnd() {
        Wait(8);
        Tap("buttons/leave");
        ASSERT_TRUE(WaitFor([this] { return SceneName() == MenuSceneName; }));
    }
};

// The end of a replay pays nothing, and takes nothing from the player.
TEST_F(PlayBack, ShowsAMatchAgainAndChangesNothingElse) {
    BeginTown();
    GetMatch().StartGame();
    Wait(8);
    Await(GetMatch().SaveRun());
    // The record goes through its text form and back, so the replay also shows that the text loses
    // nothing it needs. The hash is taken right after it, with no wait between, so both describe
    // the same moment.
    const MatchRecord record = MatchRecord::FromText(Played().Record().ToText());
    const uint64_t hash = Played().Hash().FullValue();
    const int mapSeed = loading.GetFreeMapSeed(0, 0);
    app.Need<Scenes>().Load(MenuSceneName);
    Wait(1);

    See(record);
    ASSERT_TRUE(Played().Need<RoomLink>().IsPlayBack());
    EXPECT_FALSE(IsThere("guide"));  // A replay shows no guide.
    ExpectOnlyWatching();
    GetMatch().Pause();
    EXPECT_LE(TicksInASecond(), 2);
    GetMatch().Resume();
    GetMatch().SetTimeScale(3);
    EXPECT_GE(TicksInASecond(), 25);
    EXPECT_EQ(app.Need<FrameClock>().Scale(), 3) << "its figures would lag behind its ticks";
    GetMatch().SetTimeScale(1);
    // When the record runs out, the replay turns into a match that can be played. The hash is
    // compared at once, before further ticks can change the state, and must equal the one taken
    // from the first playing.
    ASSERT_TRUE(WaitFor([this] { return !Played().Need<RoomLink>().IsPlayBack(); }));
    EXPECT_EQ(Played().Hash().FullValue(), hash);
    Wait(1);
    EXPECT_TRUE(Shows("replay/leave")) << "none of it is kept";
    Tap("BuildBtn");
    EXPECT_TRUE(WaitFor([this] { return IsThere("building_select_panel"); })) << "here he can go on";

    EndMatch(false);
    LeaveItsEnd();
    EXPECT_EQ(server.Sql("SELECT count(*) FROM results"), "0\n");
    EXPECT_EQ(loading.GetFreeMapSeed(0, 0), mapSeed);

    GoOn();  // Continues the player's own town, not the replay.
    EXPECT_EQ(GetMatch().Read<MatchSetup>().startTime, record.setup.startTime);
    EXPECT_FALSE(GetMatch().Read<MatchSetup>().isPlayBack);
}

TEST_F(PlayBack, HasTheLastMatchThatHasEnded) {
    BeginTown();
    GetMatch().StartGame();
    Wait(3);
    const int64_t start = GetMatch().Read<MatchSetup>().startTime;
    EndMatch(true);
    Wait(1);
    app.Need<Scenes>().Load(MenuSceneName);
    Wait(1);
    Open();
    Tap("buttons/play");
    PassLoadingScene();
    EXPECT_TRUE(Played().Need<RoomLink>().IsPlayBack());
    EXPECT_EQ(GetMatch().Read<MatchSetup>().startTime, start);
    app.Need<AccountStateManager>().Logout();
    EXPECT_FALSE(loading.PlayBackRoomInfo()) << "the next player on this device has not played it";
}

// A match that the player left can be replayed, too. Its record begins at the last load.
TEST_F(PlayBack, HasTheLastMatchThatWasLeft) {
    const auto leave = [this] {
        Wait(3);
        InternalSettingsPanel::ExecuteExitGameProcess(app.Need<Scenes>().Root().GetScope());
        Wait(1);
    };
    BeginTown();
    GetMatch().StartGame();
    Wait(3);
    Await(GetMatch().SaveRun());
    leave();
    ASSERT_TRUE(loading.PlayBackRoomInfo());
    // The run has been saved by now, but this match was not loaded from that save, so its record
    // still starts from a new one. After GoOn the match does come from the save, and the window
    // must name a beginning within the first ten seconds: 0:03 would match, 0:12 would not.
    EXPECT_TRUE(loading.PlayBackRoomInfo()->save.IsNew());
    GoOn();
    leave();
    Open();
    EXPECT_THAT(Named<Label>("window/recordText").Text(), testing::HasSubstr(" · from day 1 · 0:0"));

    app.Need<LessonRoads>().GoToLesson(2);  // This lesson's clock runs from the start.
    PassLoadingScene();
    ASSERT_TRUE(GetMatch().Read<LessonRules>().inLesson);
    leave();
    EXPECT_FALSE(loading.PlayBackRoomInfo()->setup.lesson.inLesson) << "it is no match of his";
}

// Pasting a text that is not a record does not change the selected record.
TEST_F(PlayBack, TakesWhatIsARecord) {
    Open();
    Tap("buttons/play");
    Wait(0.3);
    EXPECT_EQ(Hint(), "Choose a record first");
    Wait(4);
    const std::string rules = OwnRules();
    // The 65 seconds must be shown as 1:05, and the bracket in the name must come out escaped, so
    // that a name can't act as markup in the label.
    const std::string record =
        MatchRecord{.rules = rules, .setup = {.players = {{.Name = "<b>Tom"}}}, .seconds = 65}.ToText();
    // A blank and a line break around the text are tolerated. The copy button later gives the
    // record back without them.
    Paste(' ' + record + '\n');
    EXPECT_THAT(Named<Label>("window/recordText").Text(), testing::HasSubstr(" 1:05 · <lt>b>Tom"));
    // Both records can be read and carry the right rules. One names map 99999, the other a local
    // player 5 without listing such a player.
    const MatchRecord elsewhere = {rules, {.mapId = 99'999}}, nobodys = {rules, {.localPlayerId = 5}};
    MatchRecord damaged = {rules};
    damaged.save.SaveByKey("entities.json", "entities_dao",
                           SavedText::Of(EntitiesSavingDao{.enemy_generator_list = {{}, {}}}));
    for (const std::string& wrong :
         {std::string("Dear Ann"), Miscs::Compress("null"), Miscs::Compress("{\"setup\":"),
          record.substr(0, record.size() / 2), elsewhere.ToText(), nobodys.ToText(), damaged.ToText()}) {
        // The same hint is expected for each text, so the long wait at the end keeps an old hint
        // from passing for a new one. The record selected earlier must survive each refusal.
        Paste(wrong);
        Wait(0.3);
        EXPECT_EQ(Hint(), "That is no record of a match");
        Wait(4);
        EXPECT_EQ(loading.PlayBackRoomInfo()->setup.players[0].Name, "<b>Tom");
    }
    Tap("buttons/copy");
    EXPECT_EQ(app.Need<Screen>().Clipboard(), record);
    Tap("buttons/clear");
    EXPECT_TRUE(loading.PlayBackRoomInfo()) << "he is asked first";
    TapWhenShown("buttons/confirm");
    EXPECT_FALSE(loading.PlayBackRoomInfo());
}

// The record of another version may be unreadable.
TEST_F(PlayBack, SaysWhichRecordsAreOfAnotherVersion) {
    Open();
    // The first record names other rules, the second names none, and the third has a list where
    // the setup should be an object. Even that one must be reported as another version and not as
    // damaged, so the rules have to be judged although the setup can't be read.
    for (const std::string& other : {MatchRecord{"others"}.ToText(), MatchRecord().ToText(),
                                     Miscs::Compress(R"({"rules":"others","setup":["a new form"]})")}) {
        Paste(other);
        Wait(0.3);
        EXPECT_EQ(Hint(), "This was played in another version. It can't be shown here.");
        Wait(4);
        EXPECT_FALSE(loading.PlayBackRoomInfo());
    }
    // Selects the record without the text field, while its rules still match. The tables change
    // afterwards, so the play button has to compare the rules again.
    loading.SetPlayBack({OwnRules()});
    app.Need<Configurator>().Load(ReadConfigFile(PackedDataFolder() / "Common.json"), PackedDataFolder());
    EXPECT_EQ(loading.PlayBackRoomInfo()->rules, OwnRules()) << "the same tables, read again";
    const TemporaryFolder folder;
    WriteOtherTables(folder / "Common.json", 500);
    app.Need<Configurator>().Load(ReadConfigFile(folder / "Common.json"), PackedDataFolder());
    Tap("buttons/play");
    Wait(0.3);
    EXPECT_EQ(Hint(), "This was played in another version. It can't be shown here.");
    EXPECT_EQ(SceneName(), MenuSceneName);
}

// After a replay, the player can play on from its end. That match is never saved.
TEST_F(PlayBack, OfAnEmptyRecordKeepsNoRunAndSellsNoOtherMap) {
    // The player gets as many wins as changing the map takes, so the missing button is due to the
    // replay and not to a lack of wins.
    constexpr int WinsToChangeTheMap = 2;
    Account().Need<UserRemoteDataUtils>().SetInt(UserRemoteDataUtils::Key::GAME_WIN_COUNT, WinsToChangeTheMap);
    See({});
    ASSERT_TRUE(WaitFor([this] { return IsThere("game_start_view"); }));
    Wait(1);
    EXPECT_FALSE(Named<GameStartView>("game_start_view").ReRollButton->GetObject().IsActive());
    GetMatch().StartGame();
    Wait(8);
    Await(GetMatch().SaveRun());
    // The save was asked for and awaited, so the missing path means that nothing was kept, not
    // that saving was still under way.
    EXPECT_FALSE(std::filesystem::exists(DataPaths(kept.Path()).GetSavePath() / "NormalGameSave"));
}

// A player wins the battle if his town falls after all others, so a fallen town does not prove a defeat.
TEST_F(PlayBack, OfABattleInWhichTheTownFellShowsNoDefeat) {
    SeeBattle();
    EndMatch(false);
    EXPECT_TRUE(WaitFor([this] { return IsThere("game_over_opening_win"); }));
    EXPECT_FALSE(IsThere("triumph")) << "nor a victory";
    LeaveItsEnd();
}

// Nobody waits for the player in a replay, and he loses nothing by leaving.
TEST_F(PlayBack, OfABattleIsLeftLikeAnyOther) {
    SeeBattle();
    ASSERT_TRUE(Played().Need<RoomLink>().IsPlayBack());
    EXPECT_TRUE(IsThere("opponent/frame/town"));
    Tap("BattleCardBtn");
    Wait(1);
    const auto& cards = Named<BattleCardPanel>("battle_card_panel");
    ASSERT_GT(cards.CardHolder->ChildCount(), 0);
    cards.CardHolder->Child(0)->Get<Button>()->onClick.Raise();
    Frame();
    EXPECT_EQ(Named<Label>("hint_text/content/text").Text(), "This is a replay: you can only watch");
    InternalSettingsPanel::Show(app.Need<Scenes>().Root().GetScope());
    TapWhenShown("internal_settings_panel/window/buttons/leave");
    EXPECT_EQ(Named<Label>("new_confirm_view/window/reader/viewport/text").Text(),
              "Leave? It will begin anew next time.");
}

TEST_F(PlayBack, OfALessonWhoseTownFallsTwiceEndsOnce) {
    See({.setup = {.lesson = RulesOfGuide("guide_level_1")}});
    EndMatch(false);
    Wait(1);
    // The town falls again while the first end is still open. The match scene must stay, and one
    // tap on the leave button must then be enough to reach the menu.
    EndMatch(false);
    Wait(1);
    EXPECT_EQ(SceneName(), MatchSceneName);
    LeaveItsEnd();
}

}  // namespace play_back_test
