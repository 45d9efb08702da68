#include <gmock/gmock.h>

#include "meta/game_at_the_menu.h"
#include "meta/screens/progress/user_level_panel.h"
#include "online/lossy_road.h"
#include "online/player/assets/account_level.h"
#include "online/player/assets/game_payment_manager.h"
#include "online/player/calls/account_calls.h"
#include "server/test_server.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/widgets/menu_events.h"

namespace user_levels_test {

// A player who has reached the fourth level, and has claimed nothing.
struct UserLevels : testing::Test {
    UserLevels() {
        game.SignIn(road.Url());
        server.Sql("UPDATE players SET state = json_set(state, '$.assets.Level', 3, '$.assets.LevelScore', 12)");
        game.FetchAll();
        game.Tap("profile/levels");
        game.Wait(1);
    }
    UserLevelPanel& Page() { return *game.app.Need<Scenes>().Find<UserLevelPanel>(); }
    void TapLevel(int level) {
        Page().levels->ScrollToRow(level);
        game.Frame();
        const Ref<LevelPanelItem> item = Page().levels->RowAt(level)->Get<LevelPanelItem>();
        game.TapAt(RectTransform::Of(item->ClaimBtn().GetObject()).WorldRect().Center());
    }
    int Coins() { return game.Account().Need<GamePaymentManager>().Coin(); }

    TestServer server;
    LossyRoad road{server.Port()};
    GameAtTheMenu game;
};

TEST_F(UserLevels, PayOnceAndSayWhyTheyDoNot) {
    const int before = Coins();
    const Ref<LevelPanelItem> first = Page().FirstClaimable();
    ASSERT_EQ(first->GetLevel(), 1);
    EXPECT_FLOAT_EQ(Page().levels->RowAt(4)->Get<LevelPanelItem>()->cell->progress->FillAmount(), 12 / 30.0f);
    first->OnClaimBtnClicked();
    first->OnClaimBtnClicked();
    EXPECT_TRUE(game.WaitFor([&] { return game.IsThere("reward_fly_view"); }));
    EXPECT_EQ(road.CountRequests(UserLevelApi::ClaimLevelReward), 1);
    EXPECT_EQ(Coins(), before + 60);
    EXPECT_EQ(Page().FirstClaimable()->GetLevel(), 2);
    game.app.Need<EUIViewManager>().Clear();
    game.Wait(1);
    game.Tap("profile/levels");
    game.Wait(1);
    TapLevel(1);
    EXPECT_EQ(game.Hint(), "Taken");
    game.Wait(3);
    TapLevel(4);
    EXPECT_EQ(game.Hint(), "This takes more experience. Matches bring it.");
}

TEST_F(UserLevels, OpenABoxWhereItWasTaken) {
    server.Sql("UPDATE players SET state = json_set(state, '$.assets.Level', 5)");
    game.FetchAll();
    TapLevel(5);
    EXPECT_TRUE(game.WaitFor([&] { return game.IsThere("treasure_box_open_result_view"); }));
    EXPECT_TRUE(game.IsThere("user_level_panel"));
}

TEST_F(UserLevels, ANewDifficultyFollowsTheRewards) {
    int shown = -1;
    const Owner listener;
    MenuBus(game.app).Listen<SHOW_DIFFICULTY>(listener, [&](DifficultyArg& asked) { shown = asked.difficulty; });
    TapLevel(3);
    ASSERT_TRUE(game.WaitFor([&] { return game.IsThere("reward_fly_view"); }));
    EXPECT_FALSE(game.IsThere("tips_view_big"));
    EXPECT_TRUE(game.WaitFor([&] {
        if (game.IsThere("reward_fly_view")) game.TapAt({640, 360});
        return game.IsThere("tips_view_big");
    }));
    game.Wait(0.5);
    game.TapAt({640, 360});
    EXPECT_TRUE(game.WaitFor([&] { return shown == 1; }));
}

TEST_F(UserLevels, ALostReplyPaysOnceAndARefusalNothing) {
    const int before = Coins();
    road.Lose(UserLevelApi::ClaimLevelReward, LossyRoad::Loses::Replies);
    TapLevel(1);
    EXPECT_TRUE(game.WaitFor([&] { return Coins() == before + 60; })) << "as the next fetch tells";
    EXPECT_TRUE(game.WaitFor([&] { return Page().FirstClaimable()->GetLevel() == 2; }));
    road.Refuse(UserLevelApi::ClaimLevelReward, ErrorKind::LEVEL_REWARD_ALREADY_CLAIMED);
    game.Await(game.Account().Need<AccountCalls>().Settled());
    game.Wait(3);
    TapLevel(2);
    game.WaitForAnswers();
    EXPECT_EQ(Page().FirstClaimable()->GetLevel(), 2);
    EXPECT_EQ(Coins(), before + 60);
}

}  // namespace user_levels_test
