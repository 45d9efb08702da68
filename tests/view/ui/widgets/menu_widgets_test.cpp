#include <algorithm>

#include "online/backend/server_time_manager.h"
#include "online/platform/kit/log/analytics.h"
#include "online/player/assets/game_payment_manager.h"
#include "sim/data/lookups/card_lookups.h"
#include "support/allocation_counter.h"
#include "view/ui/framework/screens/screens_fixture.h"
#include "view/ui/widgets/basic/clock_label.h"
#include "view/ui/widgets/cards/card_grid_component.h"
#include "view/ui/widgets/menu_events.h"
#include "view/ui/widgets/money/money_button_group.h"
#include "view/ui/widgets/money/price_button.h"

namespace menu_widgets_test {

using testing::ElementsAre;
using testing::HasSubstr;

// Tests set the player's coins and diamonds through `assets`.
struct MenuWidgets : MenuScreensFixture {
    static GamePaymentManager& SignIn(Scope& app) {
        app.Get<Analytics>();
        app.Get<ServerTimeManager>();
        return app.Get<GamePaymentManager>();
    }
    GamePaymentManager& assets = SignIn(app);
};

TEST_F(MenuWidgets, APriceFollowsWhatThePlayerHas) {
    Show(R"({"name": "buy", "base": "kit_button_price", "PriceButton": {"price": 90}})");
    auto& price = Named<PriceButton>("buy");
    int bought = 0, refused = 0;
    Named<Button>("buy").onClick.Listen(app, [&] { ++bought; });
    Named<Button>("buy").onRefused.Listen(app, [&] { ++refused; });
    Tap("buy");
    EXPECT_EQ(std::pair(bought, refused), std::pair(0, 1));
    assets.UnpackAssetChange(UserAssetsChange{.NewCoin = 90});
    Tap("buy");
    price.SetPrice(MoneyType::Diamond, 1);
    Tap("buy");
    price.SetPrice(MoneyType::Diamond, 0);
    Tap("buy");
    EXPECT_EQ(std::pair(bought, refused), std::pair(2, 2));
}

TEST_F(MenuWidgets, MoneyPlatesLeadToWhereMoreIsSold) {
    Show(R"({"base": "money_buttons"})");
    std::vector<int> asked;
    MenuBus(app).Listen<OPEN_MENU_PAGE>(app, [&](MenuPageArg& page) {
        EXPECT_EQ(page.page, DockerBtnActionType::Mall);
        asked.push_back(page.tab);
    });
    assets.UnpackAssetChange(UserAssetsChange{.NewCoin = 640, .NewDiamond = 15});
    EXPECT_EQ(Named<Label>("coins/plate/count").Text(), "640");
    EXPECT_EQ(Named<Label>("diamonds/plate/count").Text(), "15");
    Tap("coins/add");
    Tap("diamonds/add");
    EXPECT_THAT(asked, ElementsAre(0, 1));
    Tap("diamonds/plate");
    EXPECT_TRUE(Exists("tool_tips_view_external"));
}

TEST_F(MenuWidgets, ARunningTimeIsWrittenOnceASecondAndCostsNothingBetween) {
    auto& clock = *Show(R"({"rect": [200, 40], "Label": {"text": ""}, "ClockLabel": {}})").Get<ClockLabel>();
    int asked = 0;
    clock.Follow([&] { return std::to_string(++asked); });
    EXPECT_EQ(clock.GetObject().Get<Label>()->Text(), "1");
    Wait(0.5);
    EXPECT_EQ(asked, 1);
    Wait(2);
    EXPECT_EQ(asked, 3);
    clock.Follow([] { return std::string("a long text that does not change"); });
    Frames(3);
    const AllocationCounter allocations;
    Frames(3);
    EXPECT_EQ(allocations.Count(), 0);
}

// Only visible cards have objects. To find an upgradable card, the list scrolls to it.
TEST_F(MenuWidgets, CardsStandUnderTheirHeadings) {
    Show(R"({"name": "cards", "base": "card_list", "rect": [800, 500]})");
    auto& cards = Named<CardGridComponent>("cards");
    constexpr int Gatekeeper = 4, Heron = 5;
    const std::vector<UserCardItemData> plain(40, {{.ItemId = Gatekeeper}, 1});
    const UserCardItemData many = {{.ItemId = Heron, .Exp = 1000}, 1};
    cards.Show({{"first", plain}, {"none", {}}, {"last", {many}}});
    Frame();
    const auto headings = [&] {
        std::vector<std::string> shown;
        for (const auto& line : Named("cards/viewport/content").Children()) {
            if (line->IsActive() && !line->Get<PresetCardItem>()) shown.emplace_back(line->GetWithin<Label>()->Text());
        }
        return shown;
    };
    EXPECT_THAT(headings(), ElementsAre("{first}"));
    EXPECT_LT(Named("cards/viewport/content").ChildCount(), 30);

    EXPECT_FALSE(cards.FindUpgradableCardItem()) << "no coins";
    assets.UnpackAssetChange(UserAssetsChange{.NewCoin = 100'000});
    const Ref<PresetCardItem> found = cards.FindUpgradableCardItem();
    ASSERT_TRUE(found);
    EXPECT_EQ(found->ItemData.ItemId, Heron);
    EXPECT_THAT(headings(), testing::Contains("{last}"));

    UserCardItemData tapped;
    MenuBus(app).Listen<SHOW_CARD>(app, [&](ShowCardArg& card) { tapped = card.card; });
    Wait(0.1);
    TapAt(RectTransform::Of(found->GetObject()).WorldRect().Center());
    EXPECT_EQ(tapped.ItemId, Heron);
}

}  // namespace menu_widgets_test
