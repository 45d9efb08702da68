#include <fmt/format.h>
#include <gmock/gmock.h>

#include <atomic>
#include <memory>

#include "engine/ui/controls/recycling_list.h"
#include "meta/game_at_the_menu.h"
#include "meta/screens/players/rank_help_panel.h"
#include "meta/screens/players/ui_user_rank_item.h"
#include "meta/screens/players/ui_user_rank_panel.h"
#include "meta/screens/players/user_info_view.h"
#include "online/lossy_road.h"
#include "online/player/players/user_division.h"
#include "online/player/results/match_results.h"
#include "server/test_server.h"
#include "sim/data/localization.h"
#include "sim/data/lookups/account_rules.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/widgets/basic/tool_tips_view.h"
#include "view/ui/widgets/menu_news.h"

namespace player_pages_test {

struct PlayerPages : testing::Test {
    void SignIn() {
        game.SignIn(road.Url());
        own = game.Account().Need<PlayerProfile>().User()->PlayerId;
        AwaitRewardCheck(0);
        EnterMenu();
    }
    // Opens the menu, and waits until it has asked the server about the last settlement.
    void EnterMenu() {
        const int checks = CountRewardChecks();
        game.app.Need<Scenes>().Load(MenuSceneName);
        AwaitRewardCheck(checks);
    }
    // Each visit to the menu sends one of these calls.
    int CountRewardChecks() const { return road.CountRequests(DivisionApi::CheckDivisionReward); }
    void AwaitRewardCheck(int earlierChecks) {
        ASSERT_TRUE(game.WaitFor([&] { return CountRewardChecks() > earlierChecks; }));
        game.Await(game.Account().Need<AccountCalls>().Idle());
        game.Wait(1);
    }
    // Gives a player this score in the running period. A new player also gets a name.
    void Enter(int64_t player, const std::string& name, int score) const {
        const int64_t period = GetNextDivisionSettlement(server.clock.UtcNow().UnixMilliseconds() / 1000);
        server.Sql(fmt::format(R"(
            INSERT OR IGNORE INTO accounts (player, created_at) VALUES ({0}, 0);
            INSERT OR IGNORE INTO players (player, name, state) SELECT {0}, '{1}', json_set(state, '$.info.Name', '{1}', '$.info.PlayerId', {0}) FROM players
                WHERE player = {4};
            INSERT INTO ranks (player, period, division, group_id, score, win, at) VALUES ({0}, {2}, 1, 0, {3}, 1, 0))",
                               player, name, period, score, own));
    }
    void TapNameOf(int place) {
        const Ref<Object> row = game.Named<RecyclingList>("ranks/list").RowAt(place);
        game.TapAt(RectTransform::Of(row->Get<UIUserRankItem>()->nameText->GetObject()).WorldRect().Center());
    }
    Ref<UserInfoView> Profile() { return game.app.Need<Scenes>().Find<UserInfoView>(); }
    std::string Shown(std::string_view label) { return game.Named<Label>(label).Text(); }

    TestServer server;
    LossyRoad road{server.Port()};
    GameAtTheMenu game;
    int64_t own = 0;
};

TEST_F(PlayerPages, AHeadLeadsToItsPlayersProfile) {
    SignIn();
    const Vector2 head = game.MiddleOf("profile/head");
    for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended})
        game.Frame([&](Input& input) { input.Feed(0, phase, head), input.Feed(1, phase, head); });
    ASSERT_TRUE(game.WaitFor([&] { return bool(Profile()); }));
    EXPECT_EQ(road.CountRequests(UserInfoApi::GetUserInfoOverallById), 1);
    EXPECT_EQ(Shown("info/name"), "Ann");
    EXPECT_EQ(Shown("division/place"), "No place yet");
    EXPECT_TRUE(game.IsThere("change_name"));

    game.Account().Need<PlayerProfile>().ChangeUserName("<b>Bo");
    EXPECT_TRUE(game.WaitFor([&] { return Shown("info/name") == "<b>Bo"; }));
    game.Wait(0.5);
    game.Tap("window/close");
    game.Wait(0.5);
    EXPECT_FALSE(Profile());

    road.Lose(UserInfoApi::GetUserInfoOverallById, LossyRoad::Loses::Replies);
    game.Tap("profile/head");
    EXPECT_TRUE(game.WaitForAnswers());
    game.Wait(0.5);
    EXPECT_FALSE(Profile());
    EXPECT_TRUE(game.IsThere("hint_text_external"));
}

TEST_F(PlayerPages, TheRanksShowThePlayerFirstAmongEqualsAndLeadToTheOthers) {
    SignIn();
    Enter(own + 1, "Tom", 500);
    Enter(own + 2, "Eve", 300);
    Enter(own + 3, "Ida", 900);
    Enter(own, "Ann", 500);
    game.Wait(61);
    const auto& list = game.Named<RecyclingList>("ranks/list");
    ASSERT_TRUE(game.WaitFor([&] { return list.Count() == 4; }));
    const auto nameAt = [&](int place) { return list.RowAt(place)->Get<UIUserRankItem>()->nameText->Text(); };
    EXPECT_EQ(nameAt(0) + nameAt(1) + nameAt(2) + nameAt(3), "IdaAnnTomEve");
    EXPECT_EQ(game.Account().Need<UserDivision>().Rank, 1);
    EXPECT_TRUE(list.RowAt(1)->Get<UIUserRankItem>()->currentUser->IsActive());

    TapNameOf(2);
    ASSERT_TRUE(game.WaitFor([&] { return bool(Profile()); }));
    EXPECT_EQ(Shown("info/name"), "Tom");
    EXPECT_EQ(Shown("division/place"), "2");
    EXPECT_FALSE(game.IsThere("change_name"));
    game.Wait(0.5);
    game.Tap("window/close");
    game.Wait(0.5);

    // Without a server the lists stay.
    const int asked = road.CountRequests(DivisionApi::GetEndlessRankTop50);
    game.TapAt(RectTransform::Of(*game.Named("ranks/tabs").Child(2)).WorldRect().Center());
    const auto notice = [&] { return Shown("ranks/list/notice/text"); };
    EXPECT_TRUE(game.WaitFor([&] { return notice() == "Nobody is here yet. Be the first!"; })) << notice();
    road.Cut();
    game.Wait(61);
    game.WaitFor([&] { return road.CountRequests(DivisionApi::GetEndlessRankTop50) > asked; });
    game.TapAt(RectTransform::Of(*game.Named("ranks/tabs").Child(0)).WorldRect().Center());
    EXPECT_EQ(list.Count(), 4);
}

TEST_F(PlayerPages, AResultThatIsSentFromTheMenuShowsInTheRanksAtOnce) {
    SignIn();
    ASSERT_TRUE(game.WaitFor([&] { return Shown("ranks/list/notice/text").starts_with("Finish a match"); }));
    GameEndResult result;
    result.match.emplace();
    result.match->GameTime = 730;
    result.match->GameStartTime = server.clock.UtcNow().UnixSeconds() - 800;
    result.match->KillCount = 1450;
    game.Account().Need<MatchResults>().Send(result, Hints::Hidden);
    EXPECT_TRUE(game.WaitFor([&] { return game.Named<RecyclingList>("ranks/list").Count() == 1; }));
}

TEST_F(PlayerPages, RanksThatCouldNotBeFetchedCanBeAskedForAgain) {
    road.Lose(DivisionApi::GetUserDivisionGroup, LossyRoad::Loses::Requests);
    SignIn();
    ASSERT_TRUE(game.WaitFor([&] { return game.IsThere("ranks/list/notice/retry"); }));
    road.Restore(std::string(DivisionApi::GetUserDivisionGroup.path));
    game.Tap("ranks/list/notice/retry");
    EXPECT_TRUE(game.WaitFor([&] { return Shown("ranks/list/notice/text").starts_with("Finish a match"); }));
}

TEST_F(PlayerPages, ASettlementTellsOfTheDivisionAndThenOfWhatItPaid) {
    SignIn();
    auto& views = game.app.Need<EUIViewManager>();
    const auto openPage = [&] { return views.GetTopPanel() ? views.GetTopPanel()->Key : ""; };
    server.Sql("UPDATE players SET state = json_set(state, '$.divisionScore', 130)");
    EnterMenu();
    const CheckDivisionRewardResponse paid = {.HaveReward = true,
                                              .LastDivisionRank = 0,
                                              .LastEndlessRank = 4,
                                              .RankReward = GeneralReward{{1}, {50}},
                                              .DivisionReward = GeneralReward{{1, 0}, {100}},
                                              .EndlessReward = GeneralReward{{1}, {30}}};
    EXPECT_TRUE(MenuBus(game.app).Ask<SHOW_DIVISION_CHANGE>({-12, paid}).isShown);
    EXPECT_EQ(Shown("result/score"), "-12");
    EXPECT_EQ(Shown("result/name"), "Brook");
    EXPECT_FALSE(game.IsThere("result/go_on"));
    game.TapWhenShown("result/go_on");
    game.Wait(0.5);
    ASSERT_EQ(openPage(), "rank_reward_panel");
    std::vector<std::string> titles;
    for (const Ref<Object>& row : game.Named("rewards").Children()) titles.push_back(row->GetWithin<Label>()->Text());
    EXPECT_THAT(titles, testing::ElementsAre("Your first time in Brook!", "Number 1 in your group!",
                                             "Number 5 in the endless run!"));
    game.Tap("rank_reward_panel/window/confirm");
    game.Wait(0.5);
    EXPECT_EQ(openPage(), "");

    // A player who leaves the result early sees the rewards when he returns.
    MenuBus(game.app).Ask<SHOW_DIVISION_CHANGE>({0, paid});
    EXPECT_EQ(Shown("result/score"), "+0");
    MenuBus(game.app).Ask<OPEN_MENU_PAGE>({DockerBtnActionType::Setting});
    game.Wait(0.5);
    EXPECT_EQ(openPage(), "system_settings_panel");
    game.Tap("signs/home");
    game.Wait(0.5);
    EXPECT_EQ(openPage(), "rank_reward_panel");
    game.Tap("rank_reward_panel/window/confirm");
    MenuBus(game.app).Ask<SHOW_DIVISION_CHANGE>({35, {}});
    game.TapWhenShown("result/go_on");
    game.Wait(0.5);
    EXPECT_EQ(openPage(), "") << "nothing was paid";
}

TEST_F(PlayerPages, TheNextVisitTellsOfASettlement) {
    SignIn();
    Enter(own, "Ann", 500);
    server.clock.Advance(std::chrono::hours(48));
    road.Lose(DivisionApi::CheckDivisionReward, LossyRoad::Loses::Replies);
    EnterMenu();
    EXPECT_FALSE(game.IsThere("division_info_changed_panel"));
    const auto hasLeft = std::make_shared<std::atomic<bool>>(false);
    road.On(DivisionApi::CheckDivisionReward, [this, hasLeft](const PeerRequest& request) {
        hasLeft->wait(false);
        return road.Forward(request);
    });
    const int checks = CountRewardChecks();
    game.app.Need<Scenes>().Load(MenuSceneName);
    game.WaitFor([&] { return CountRewardChecks() > checks; });
    game.app.Need<Scenes>().Load(MenuSceneName);  // The previous visit's request is answered during this visit.
    game.Frames(2);
    *hasLeft = true;
    hasLeft->notify_all();
    ASSERT_TRUE(game.WaitFor([&] { return game.IsThere("division_info_changed_panel"); }));
    EXPECT_EQ(Shown("result/score"), "+20") << "as the last of a group of one";
    game.TapWhenShown("result/go_on");
    EXPECT_TRUE(game.WaitFor([&] { return game.IsThere("rank_reward_panel"); }));
    EXPECT_EQ(game.Named("rewards").ChildCount(), 1);
}

TEST_F(PlayerPages, TheHelpSaysWhatTheNextSettlementBrings) {
    SignIn();
    auto& division = game.Account().Need<UserDivision>();
    auto& views = game.app.Need<EUIViewManager>();
    const std::tuple<int, int, int, const char*> cases[] = {
        {0, 0, 1, "After this round: no group yet"},
        {-1, 8, 1, "After this round: no group yet"},
        {9, 10, 1, "After this round: +20, and 2 more for one place up"},
        {8, 10, 6, "After this round: +1, and 1 more for one place up"},
        {0, 10, 1, "After this round: +45"},
        {0, 30, 1, "After this round: +45"},
    };
    for (const auto& [rank, count, own, text] : cases) {
        division.SetDivisionInfo({.Division = own});
        std::tie(division.Rank, division.TotalCountInRank) = std::pair(rank, count);
        const auto help = views.Show<RankHelpPanel>("rank_help_panel");
        EXPECT_EQ(help->rankAddingText->Text(), text);
        EXPECT_EQ(help->divisionHolder->ChildCount(), 6);
        EXPECT_TRUE(help->divisionHolder->Child(own - 1)->Get<DivisionUnit>()->currentDivisionIndicator->IsActive());
        help->Close();
        game.Wait(0.3);
    }
}

TEST_F(PlayerPages, ThePastGamesAreShownOnceEach) {
    const auto view = game.app.Need<EUIViewManager>().ShowUIView<UserInfoView>("user_info_view");
    const std::string units = R"({"soldiers": [{"key": "reaper", "level": 1}, {"key": "unknown", "level": 1}],
                                  "towers": [{"key": "beacon", "level": 0}], "resourceAccuList": [{"key": "wood", "count": 12345}]})";
    const std::vector<UserHistory> histories = {
        {.Timestamp = 1, .MapType = 0, .Difficulty = 20'003, .DynamicInfo = "{broken"},
        {.Timestamp = 3, .GameTime = 3725.6f, .MapType = 2, .Win = true, .Difficulty = 9, .DynamicInfo = units},
        {.Timestamp = 2, .MapType = 3, .DynamicInfo = R"({"buffs": [{"id": 1, "target": ""}]})"},
    };
    view->Show({UserInfo{.Name = "Tom", .Histories = histories}}, false);
    for (const int tab : {1, 0, 1}) view->TagBtnContainer->Child(tab)->Get<Button>()->onClick.Raise();
    game.Frame();

    const auto row = [&](int place) -> Object& { return *view->HistoryContainer->RowAt(place); };
    const auto text = [&](int place, const char* label) { return row(place).FindWithin(label)->Get<Label>()->Text(); };
    EXPECT_EQ(view->HistoryContainer->Count(), 3);
    EXPECT_EQ(text(0, "map"), "Together: Low Tide, level 10");
    EXPECT_EQ(text(0, "result"), "Won");
    EXPECT_EQ(text(0, "time"), "1h 2'05\"");
    EXPECT_EQ(text(0, "resources"), "<sprite name=wood>12,345 ");
    EXPECT_EQ(row(0).FindWithin("units")->ChildCount(), 2) << "not what this game does not know";
    game.Wait(0.5);
    game.TapAt(RectTransform::Of(row(0)).WorldRect().Center());
    EXPECT_EQ(
        game.app.Need<Scenes>().Find<ExternalToolTipsView>()->Text->Text(),
        "Reapers · Ray Beacon\nEnemies sent back: 0 · Land explored: 0.0% · The town's experience: 0\nWood: 12,345");
    EXPECT_EQ(text(1, "result"), "Endless");
    EXPECT_EQ(row(1).FindWithin("buffs")->ChildCount(), 1);
    EXPECT_EQ(text(2, "map"), "Winter Tide, level 4");
    EXPECT_EQ(row(2).FindWithin("units")->ChildCount(), 1) << "an empty place";
}

TEST_F(PlayerPages, TheTimeUntilTheSettlementCountsDown) {
    const auto& texts = game.app.Need<Localization>();
    const std::pair<int, const char*> cases[] = {
        {2 * 86'400, "Round ends in 2 d"}, {86'399, "Round ends in 23 h"}, {3'599, "Round ends in 59 min"},
        {59, "Round ends in 59 s"},        {0, "Round ends in 0 s"},
    };
    for (const auto& [seconds, text] : cases) EXPECT_EQ(UIUserRankPanel::DescribeLeftTime(texts, seconds), text);
    EXPECT_THAT(UIUserRankPanel::DescribeLeftTime(texts, -1), testing::StartsWith("A new round has begun"));
}

}  // namespace player_pages_test
