#include <gmock/gmock.h>

#include "engine/template/templates.h"
#include "meta/game_at_the_menu.h"
#include "meta/screens/heroes/hero_info_view.h"
#include "online/backend/store_messages.h"
#include "online/lossy_road.h"
#include "online/player/assets/game_payment_manager.h"
#include "online/player/calls/account_calls.h"
#include "online/player/cards/hero_manager.h"
#include "server/test_server.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/widgets/heroes/hero_button.h"
#include "view/ui/widgets/menu_events.h"

namespace heroes_test {

constexpr int Mayor = 0, Lamplighter = 1, Rainwalker = 2;

struct Heroes : testing::Test {
    Heroes() { game.SignIn(road.Url()); }

    void Give(const std::string& member, const std::string& json) {
        server.Sql("UPDATE players SET state = json_set(state, '$.assets." + member + "', json('" + json + "'))");
        game.FetchAll();
    }
    void GiveFriendsOf(int hero) {
        std::string cards;
        for (const int id : game.app.Need<Configurator>().Get<HeroConfig>().At(hero)->card_list)
            cards += (cards.empty() ? "" : ",") + fmt::format(R"({{"CardId": {}}})", id);
        Give("UserCards", "[" + cards + "]");
    }
    void LookAt(int hero) {
        EXPECT_TRUE(MenuBus(game.app).Ask<SHOW_HERO>({hero}).isShown);
        game.Wait(0.5);
    }
    HeroManager& Manager() { return game.Account().Need<HeroManager>(); }
    void Confirm() {
        game.Wait(0.5);
        game.Tap("new_confirm_view_external/window/buttons/confirm");
        game.WaitForAnswers();
        game.Wait(0.5);
    }

    TestServer server;
    LossyRoad road{server.Port()};
    GameAtTheMenu game;
};

TEST_F(Heroes, ThePlayerChoosesAmongThoseThatHeHas) {
    Give("Heroes", "[0, 2]");
    int confirmed = 0;
    MenuBus(game.app).Ask<CHOOSE_HERO>({[&] { ++confirmed; }});
    game.Wait(0.5);
    const auto tapHero = [&](int place) {
        game.TapAt(RectTransform::Of(*game.Named("heroes/viewport/content").Child(place)).WorldRect().Center());
    };
    tapHero(2);
    EXPECT_EQ(game.Hint(), "You do not have this leader yet") << "the Lamplighter stands last";
    EXPECT_EQ(Manager().GetSelectedHero(), Mayor);
    tapHero(1);
    EXPECT_EQ(Manager().GetSelectedHero(), Rainwalker);
    const Ref<Button> confirm = game.Named("change_hero_view/window/ConfirmBtn").Get<Button>();
    confirm->onClick.Raise();
    confirm->onClick.Raise();
    EXPECT_EQ(confirmed, 1);
    game.Wait(0.5);
    EXPECT_FALSE(game.IsThere("change_hero_view"));

    Object& box = *game.app.Need<Templates>().Instantiate("leader_box", game.app.Need<EUIViewManager>().PanelHolder());
    const auto shown = [&] { return box.Child("HeroNameText")->Get<Label>()->Text(); };
    EXPECT_EQ(shown(), "The Rainwalker");
    game.Frame();
    game.Tap("ChangeHeroRightBtn");
    EXPECT_EQ(shown(), "The Mayor") << "the ends meet";
    game.Tap("ChangeHeroLeftBtn");
    EXPECT_EQ(shown(), "The Rainwalker");
}

TEST_F(Heroes, ALeaderIsWonOverOnceHisFriendsAreThere) {
    LookAt(Lamplighter);
    EXPECT_TRUE(game.IsThere("banner/BuyBtn"));
    EXPECT_FALSE(game.IsThere("banner/UnlockBtn"));
    game.Tap("banner/BuyBtn");
    EXPECT_EQ(game.Hint(), "Wins still needed for Market: 2");
    EXPECT_TRUE(game.IsThere("hero_info_view")) << "the market is locked";

    GiveFriendsOf(Lamplighter);
    game.Tap("banner/UnlockBtn");
    game.Wait(0.5);
    EXPECT_FALSE(game.IsThere("new_confirm_view_external")) << "there is no money";
    Give("CoinCount", "5400");

    road.Lose(UserPaymentApi::UnlockHero, LossyRoad::Loses::Requests);
    game.Tap("banner/UnlockBtn");
    Confirm();
    game.Await(game.Account().Need<AccountCalls>().Settled());
    EXPECT_FALSE(Manager().IsHeroUnlocked(Lamplighter));
    road.Lose(UserPaymentApi::UnlockHero, LossyRoad::Loses::Replies);
    game.Tap("banner/UnlockBtn");
    Confirm();
    EXPECT_TRUE(game.WaitFor([&] { return !game.IsThere("banner/UnlockBtn"); })) << "it has learnt of it";
    EXPECT_TRUE(game.WaitFor([&] { return game.Hint() == "The Lamplighter is on your side!"; })) << game.Hint();
    EXPECT_TRUE(Manager().IsHeroUnlocked(Lamplighter));
    EXPECT_EQ(game.Account().Need<GamePaymentManager>().Coin(), 400);
}

TEST_F(Heroes, OneComesToThoseWhoComeEveryDay) {
    LookAt(Rainwalker);
    game.Tap("banner/BuyBtn");
    game.Wait(0.5);
    EXPECT_FALSE(game.IsThere("hero_info_view"));
    EXPECT_TRUE(game.IsThere("attendance_panel"));

    constexpr int DaysWithCards = 0b1010101;
    server.Sql(
        fmt::format("UPDATE players SET state = json_set(state, '$.attendance.RewardIndex', {})", DaysWithCards));
    game.FetchAll();
    LookAt(Rainwalker);
    EXPECT_EQ(game.Named<Label>("banner/BuyBtn/label").Text(), "Find cards") << "the other gifts hold none of hers";
}

}  // namespace heroes_test
