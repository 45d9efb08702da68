#include <gtest/gtest.h>

#include "meta/game_at_the_menu.h"
#include "meta/screens/progress/user_achievement_panel.h"
#include "online/player/assets/account_level.h"
#include "server/test_server.h"

namespace achievements_test {

TEST(Achievements, AreClaimedOnceFromTheirPage) {
    TestServer server;
    GameAtTheMenu game;
    game.SignIn(server.Url());
    server.Sql(R"(UPDATE players SET state = json_set(state, '$.achievements', json('[
        {"PlayerId": 0, "ConfigId": 0, "Target": "forest", "CurrentIndex": 0, "Progress": 0, "Received": false},
        {"PlayerId": 0, "ConfigId": 8, "Target": "enemy_0", "CurrentIndex": 0, "Progress": 1200, "Received": false}]')))");
    using Key = UserRemoteDataUtils::Key;
    game.Account().Need<UserRemoteDataUtils>().SetInt(Key::GAME_WIN_COUNT, 1);  // Unlocks the page.
    game.FetchAll();

    game.Tap("signs/achievements");
    game.Wait(0.5);
    const auto page = game.app.Need<Scenes>().Find<UserAchievementPanel>();
    ASSERT_TRUE(page);
    const Ref<TabAchievementItem> row = page->FirstClaimable();
    ASSERT_TRUE(row) << "it begins with the enemies";
    const auto tapReward = [&] { game.TapAt(RectTransform::Of(row->TaskButton->GetObject()).WorldRect().Center()); };
    tapReward();
    tapReward();
    EXPECT_TRUE(game.WaitFor([&] { return !row->CheckClaimable(); }));
    EXPECT_EQ(game.Account().Need<AccountLevel>().LevelInfo()->Level, 4) << "its 70 experience pay for four";
    EXPECT_FALSE(page->FirstClaimable());

    // A late tap does not count for the next stage, which is now at the same place.
    tapReward();
    EXPECT_FALSE(game.IsThere("hint_text_external"));
    game.Wait(0.5);
    tapReward();
    EXPECT_TRUE(game.IsThere("hint_text_external"));

    game.Wait(0.5);
    game.Tap("achievement_panel/sheet/close");
    game.Wait(0.5);
    EXPECT_FALSE(page);
}

}  // namespace achievements_test
