#include <gmock/gmock.h>

#include <algorithm>

#include "engine/ui/text/input_field.h"
#include "meta/game_at_the_menu.h"
#include "meta/screens/mall/mall_item_info_view.h"
#include "meta/screens/mall/mall_panel.h"
#include "meta/screens/mall/recharge_item.h"
#include "meta/screens/mall/user_help_view.h"
#include "meta/screens/rewards/treasure_box_open_result_view.h"
#include "online/backend/server_time_manager.h"
#include "online/backend/user_payment_client.h"
#include "online/lossy_road.h"
#include "online/platform/kit/common_ui_util.h"
#include "online/player/assets/game_payment_manager.h"
#include "online/player/calls/account_calls.h"
#include "online/player/mall/store.h"
#include "online/services/gift_code_messages.h"
#include "server/test_server.h"
#include "sim/data/text_colors.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/widgets/menu_news.h"

namespace mall_test {

using testing::HasSubstr;

constexpr double SecondsToRead = 1.1;  // Until a price can be paid at the place of the last press.

// A player who may use the market.
struct Mall : testing::Test {
    Mall() {
        game.SignIn(road.Url());
        game.Account().Need<UserRemoteDataUtils>().SetInt(UserRemoteDataUtils::Key::GAME_WIN_COUNT, 2);
    }

    void Own(int coins, int diamonds) {
        server.Sql(
            fmt::format("UPDATE players SET state = json_set(state, '$.assets.CoinCount', {}, "
                        "'$.assets.DiamondCount', {})",
                        coins, diamonds));
        game.FetchAll();
    }
    void Settle() { game.Await(game.Account().Need<AccountCalls>().Settled()); }

    MallPanel& Open(int tab = 0) {
        EXPECT_TRUE(MenuBus(game.app).Ask<OPEN_MENU_PAGE>({DockerBtnActionType::Mall, tab}).isShown);
        game.Wait(0.5);
        return *game.app.Need<Scenes>().Find<MallPanel>();
    }
    MallItem& Free(const MallPanel& mall) {
        return **std::ranges::find_if(mall.GetMallItems(), [](const Ref<MallItem>& ware) {
            return ware->GetDailyStoreItem() && ware->GetDailyStoreItem()->Price == 0;
        });
    }
    void Finish() {
        game.WaitForAnswers();
        game.Wait(0.5);
    }
    void Confirm() {
        game.Wait(SecondsToRead);
        game.Tap("new_confirm_view_external/window/buttons/confirm");
        Finish();
    }
    bool PassReward() {
        if (!game.IsThere("reward_fly_view")) return false;
        game.Tap("reward_fly_view/SkipButton");
        game.Wait(0.5);
        return true;
    }
    GamePaymentManager& Assets() { return game.Account().Need<GamePaymentManager>(); }

    TestServer server;
    LossyRoad road{server.Port()};
    GameAtTheMenu game;
};

TEST_F(Mall, TheFreeOfferIsTakenOnceADay) {
    const Ref<MallPanel> mall = Open();
    const int card = Free(*mall).GetDailyStoreItem()->ItemId, count = Free(*mall).GetDailyStoreItem()->ItemCount;
    const auto owned = [&] { return Assets().GetUserCardById(card).value_or(UserCardItemData()).Exp; };
    const int before = owned();

    road.Lose(UserPaymentApi::BuyDailyStoreItem, LossyRoad::Loses::Requests);
    Free(*mall).OnCoverBtnClicked();
    Confirm();
    Settle();
    EXPECT_EQ(Free(*mall).MoneyText->Text(), "Free");
    road.Lose(UserPaymentApi::BuyDailyStoreItem, LossyRoad::Loses::Replies);
    Free(*mall).OnCoverBtnClicked();
    Confirm();
    Settle();
    EXPECT_EQ(Free(*mall).MoneyText->Text(), "Bought") << "it has learnt of it";
    EXPECT_FALSE(Free(*mall).CoverBtn->interactable);
    EXPECT_EQ(owned(), before + count);

    road.Restore(std::string(UserPaymentApi::BuyDailyStoreItem.path));
    server.clock.Advance(std::chrono::hours(24));
    game.Await(game.app.Need<ServerTimeManager>().Init());
    EXPECT_TRUE(game.WaitFor([&] { return !mall->notice->GetObject().IsActive() && !mall->GetMallItems().empty(); }));
    EXPECT_EQ(Free(*mall).MoneyText->Text(), "Free") << "the new day's";
    Free(*mall).OnCoverBtnClicked();
    Confirm();
    EXPECT_TRUE(PassReward());
    EXPECT_EQ(Free(*mall).MoneyText->Text(), "Bought");
}

TEST_F(Mall, ItWarnsBeforeUselessCopiesAreBought) {
    CardChange top;
    for (const ItemConfig& item : game.app.Need<Configurator>().Get<ItemConfig>()) {
        const UserCard card = {.CardId = item.id, .CardLevel = 7};
        if (item.IsCard()) (Assets().GetUserCardById(item.id) ? top.ModifyList : top.AddList).push_back(card);
    }
    Assets().UnpackCardChange(top);
    const Ref<MallPanel> mall = Open();
    Free(*mall).OnCoverBtnClicked();
    game.Wait(0.5);
    EXPECT_THAT(game.Named<Label>("new_confirm_view_external/window/reader/viewport/text").Text(),
                HasSubstr("at the highest level"));
    game.Tap("new_confirm_view_external/window/buttons/cancel");
    for (const auto& [ware, isUseless] : {std::pair("Recruits' Trunk", true), {"Coin", false}}) {
        const auto found = std::ranges::find_if(mall->GetMallItems(), [ware = ware](const Ref<MallItem>& item) {
            return item->Title->Text().find(ware) != std::string::npos;
        });
        ASSERT_NE(found, mall->GetMallItems().end());
        game.Wait(0.5);
        (*found)->OnCoverBtnClicked();
        game.Wait(0.5);
        const Ref<MallItemInfoView> view = game.app.Need<Scenes>().Find<MallItemInfoView>();
        EXPECT_EQ(view->Desc->Text().find("You have all the copies") != std::string::npos, isUseless) << ware;
        view->Close();
    }
}

// Whatever opens at a tap has its buttons somewhere, perhaps under the same finger.
TEST_F(Mall, NothingIsBoughtByTappingTwiceAtTheSamePlace) {
    Own(9'999, 9'999);
    const Ref<MallPanel> mall = Open();
    auto& views = game.app.Need<EUIViewManager>();
    for (const Ref<MallItem>& ware : mall->GetMallItems()) {
        const Vector2 place = RectTransform::Of(ware->CoverBtn->GetObject()).WorldRect().Center();
        for (const double pause : {0.1, 0.5, 0.9}) {
            game.TapAt(place);
            game.Wait(pause);
            game.TapAt(place);
            game.WaitForAnswers();
            while (views.GetFrontScreen() != Ref<EUIBaseView>(*mall)) views.GetFrontScreen()->Close();
            game.Wait(1.5);
        }
    }
    EXPECT_EQ(road.CountRequests(UserPaymentApi::BuyDailyStoreItem), 0);
    EXPECT_EQ(road.CountRequests(UserPaymentApi::BuyCommodity), 0);
}

TEST_F(Mall, ItsPlusButtonsChangeNothingWhileItIsOpen) {
    const Ref<MallPanel> mall = Open();
    for (const char* plus : {"coins/add", "diamonds/add"}) {
        game.Tap(plus);
        game.Wait(0.5);
        EXPECT_TRUE(mall && game.IsThere("mall_panel") && !mall->GetMallItems().empty()) << plus;
    }
}

TEST_F(Mall, AWaresColourFollowsItsPrice) {
    std::vector<Color> outlines;
    for (const Ref<MallItem>& ware : Open().GetMallItems()) outlines.push_back(ware->OutlineImg->GetColor());
    EXPECT_EQ(outlines.at(0), Miscs::GetQualityColor(0)) << "10 diamonds";
    EXPECT_EQ(outlines.at(2), Miscs::GetQualityColor(1)) << "160 diamonds";
    EXPECT_EQ(outlines.at(3), Miscs::GetQualityColor(3)) << "900 coins";
}

TEST_F(Mall, AWareIsPaidWithTheMoneyOfItsButton) {
    Own(0, 15);
    const Ref<MallPanel> mall = Open();
    mall->GetMallItems().at(0)->OnCoverBtnClicked();
    game.Wait(0.5);
    EXPECT_FALSE(game.IsThere("buttons/CoinBuyBtn"));
    road.Refuse(UserPaymentApi::BuyCommodity, ErrorKind::DIAMOND_NOT_ENOUGH);
    game.Tap("buttons/DiamondBuyBtn");
    Finish();
    EXPECT_TRUE(game.IsThere("mall_item_info_view")) << "for another try";
    Settle();

    road.Restore(std::string(UserPaymentApi::BuyCommodity.path));
    const int asked = road.CountRequests(UserPaymentApi::BuyCommodity);
    const Ref<MallItemInfoView> view = game.app.Need<Scenes>().Find<MallItemInfoView>();
    view->OnDiamondBtnClicked();
    view->OnDiamondBtnClicked();
    Finish();
    EXPECT_EQ(road.CountRequests(UserPaymentApi::BuyCommodity), asked + 1);
    EXPECT_TRUE(PassReward());
    EXPECT_FALSE(game.IsThere("mall_item_info_view"));
    EXPECT_EQ(std::pair(Assets().Coin(), Assets().Diamond()), std::pair(200, 5));

    mall->GetMallItems().at(0)->OnCoverBtnClicked();
    game.Wait(0.5);
    game.WaitFor([&] { return game.Hint().empty(); });
    game.Tap("buttons/DiamondBuyBtn");
    EXPECT_EQ(game.Hint(), "Not enough diamonds");
}

TEST_F(Mall, AWareWhoseAnswerWasLostIsThereAllTheSame) {
    Own(0, 15);
    const Ref<MallPanel> mall = Open();
    mall->GetMallItems().at(0)->OnCoverBtnClicked();
    game.Wait(0.5);
    road.Lose(UserPaymentApi::BuyCommodity, LossyRoad::Loses::Requests);
    game.Tap("buttons/DiamondBuyBtn");
    Finish();
    Settle();
    EXPECT_TRUE(game.IsThere("mall_item_info_view")) << "for another try";
    road.Lose(UserPaymentApi::BuyCommodity, LossyRoad::Loses::Replies);
    game.Tap("buttons/DiamondBuyBtn");
    game.WaitFor([&] { return !game.app.Need<EUIViewManager>().IsWaiting(); });
    game.app.Need<Scenes>().Find<MallItemInfoView>()->OnDiamondBtnClicked();
    Settle();
    game.Wait(0.5);
    ASSERT_TRUE(game.IsThere("reward_fly_view")) << "else the player would buy it again";
    game.Wait(2);
    game.TapAt({640, 360});
    game.Wait(0.5);
    EXPECT_FALSE(game.IsThere("reward_fly_view")) << "once for both taps";
    EXPECT_FALSE(game.IsThere("mall_item_info_view"));
    EXPECT_EQ(std::pair(Assets().Coin(), Assets().Diamond()), std::pair(200, 5));
}

// A bought box opens at once, but other boxes wait until the market is closed.
TEST_F(Mall, ABoxOpensOverTheMarketInWhichItWasBought) {
    Own(0, 40);
    const Ref<MallPanel> mall = Open();
    const auto trunk = std::ranges::find_if(
        mall->GetMallItems(), [](const Ref<MallItem>& ware) { return ware->Title->Text() == "Recruits' Trunk"; });
    ASSERT_NE(trunk, mall->GetMallItems().end());
    for (const bool isAnswered : {true, false}) {
        SCOPED_TRACE(isAnswered);
        if (!isAnswered) road.Lose(UserPaymentApi::BuyCommodity, LossyRoad::Loses::Replies);
        (*trunk)->OnCoverBtnClicked();
        game.Wait(SecondsToRead);
        game.Tap("buttons/DiamondBuyBtn");
        ASSERT_TRUE(game.WaitFor([&] { return game.IsThere("treasure_box_open_result_view"); }));
        EXPECT_TRUE(mall) << "it is still open";
        game.app.Need<Scenes>().Find<TreasureBoxOpenResultView>()->Close();
        game.Account().Need<TreasureBoxes>().OnResultSeen();
        game.Wait(1);
    }
    EXPECT_EQ(Assets().Diamond(), 0);

    server.Sql(
        R"(UPDATE players SET state = json_set(state, '$.assets.UserTreasureBoxes', json('[{"Id":
        "00000000-0000-0000-0000-000000000001", "ItemId": 15, "OpenTime": -1, "SlotIndex": -1, "StarCount": -1}]')))");
    game.FetchAll();
    game.Wait(1);
    EXPECT_FALSE(game.IsThere("treasure_box_open_result_view")) << "nobody has asked for it here";
    mall->Close();
    EXPECT_TRUE(game.WaitFor([&] { return game.IsThere("treasure_box_open_result_view"); }));
}

TEST_F(Mall, AWareThatAnotherDeviceHasBoughtIsRefused) {
    Own(0, 120);
    const Ref<MallPanel> mall = Open();
    const auto& wares = game.Account().Need<Store>().GetCommodityList();
    const auto pack = std::ranges::find(wares, 1, &CommodityConfig::buy_max);
    ASSERT_NE(pack, wares.end());
    game.Await(game.Account().Need<UserPaymentClient>().BuyCommodityAsync(pack->id, int(PayType::Diamond)));
    mall->GetMallItems().at(size_t(pack - wares.begin()))->OnCoverBtnClicked();
    game.Wait(0.5);
    game.Tap("buttons/DiamondBuyBtn");
    EXPECT_TRUE(game.WaitFor([&] { return game.Hint() == "You have bought this already"; })) << game.Hint();
    Settle();
    game.Wait(1);
    EXPECT_FALSE(game.IsThere("treasure_box_open_result_view"));
    EXPECT_EQ(Assets().Diamond(), 60);
}

TEST_F(Mall, DiamondsAreThereOnce) {
    const Ref<MallPanel> mall = Open(1);
    const auto packs = mall->regularHolder->GetAllWithin<RechargeItem>();
    ASSERT_EQ(packs.size(), 3u) << "the passes are sold elsewhere";
    EXPECT_EQ(packs[0]->buttonText->Text(), "No price");
    const int before = Assets().Diamond();
    packs[0]->OnButtonClick();
    packs[0]->OnButtonClick();
    Finish();
    EXPECT_EQ(Assets().Diamond(), before + 30);
    const auto now = mall->regularHolder->GetAllWithin<RechargeItem>();
    EXPECT_EQ(now.at(0)->buttonText->Text(), "Taken");

    road.Refuse(UserPaymentApi::FakePurchase, ErrorKind::IAP_ALREADY_PURCHASED);
    now.at(1)->OnButtonClick();
    Finish();
    const auto isTaken = [&](size_t place) {  // Searches again, because each fetch of the account rebuilds the page.
        const auto items = mall->regularHolder->GetAllWithin<RechargeItem>();
        return items.size() > place && items[place]->buttonText->Text() == "Taken";
    };
    EXPECT_TRUE(game.WaitFor([&] { return isTaken(1); })) << "on another device";

    Settle();
    road.Restore(std::string(UserPaymentApi::FakePurchase.path));
    road.Lose(UserPaymentApi::FetchCommodityList, LossyRoad::Loses::Requests);
    mall->regularHolder->GetAllWithin<RechargeItem>().at(2)->OnButtonClick();
    Finish();
    road.Restore(std::string(UserPaymentApi::FetchCommodityList.path));
    Settle();
    EXPECT_EQ(Assets().Diamond(), before + 230) << "they arrive late";
}

TEST_F(Mall, WithoutAnAnswerThePlayerMayTryAgain) {
    server.clock.Advance(std::chrono::hours(24));
    game.Await(game.app.Need<ServerTimeManager>().Init());
    road.Lose(UserPaymentApi::FetchCommodityList, LossyRoad::Loses::Requests);
    const Ref<MallPanel> mall = Open();
    EXPECT_TRUE(game.WaitFor([&] { return game.IsThere("mall_panel/sheet/content/notice/retry"); }));
    road.Restore(std::string(UserPaymentApi::FetchCommodityList.path));
    game.Tap("mall_panel/sheet/content/notice/retry");
    EXPECT_TRUE(game.WaitFor([&] { return !mall->GetMallItems().empty(); }));
}

TEST_F(Mall, AGiftCodeIsExchangedForItsGift) {
    auto& views = game.app.Need<EUIViewManager>();
    views.ShowUIView<EUIBaseView>("gift_code_view");
    game.Wait(0.5);
    const auto type = [&](const std::string& code) {
        game.Tap("window/input");
        game.Frame([&](Input& input) { input.strokes = {{KeyStroke::SelectAll}, {KeyStroke::Text, code}}; });
        game.Tap("gift_code_view/window/confirm");
    };
    type("<b>nothing");
    game.WaitForAnswers();
    EXPECT_EQ(game.Hint(), "There is no such gift code.");
    EXPECT_TRUE(game.Named<InputField>("window/input").IsFocused());
    type(" ");
    EXPECT_TRUE(game.Named<InputField>("window/input").IsFocused());
    EXPECT_EQ(road.CountRequests(GiftCodeApi::Exchange), 1);
    road.Lose(GiftCodeApi::Exchange, LossyRoad::Loses::Requests);
    type("firststone");
    EXPECT_TRUE(game.WaitFor([&] { return game.Hint() == "The server does not answer"; }));
    road.Restore(std::string(GiftCodeApi::Exchange.path));
    type("firststone");
    EXPECT_TRUE(game.WaitFor([&] { return game.IsThere("reward_fly_view"); }));
    EXPECT_FALSE(views.IsWaiting());
}

TEST_F(Mall, TheWindowOfAGiftCodeGoesWithThePageBelow) {
    Open();
    game.app.Need<EUIViewManager>().ShowUIView<EUIBaseView>("gift_code_view");
    game.Wait(0.5);
    game.Tap("mall_panel/sheet/close");
    game.Wait(0.5);
    EXPECT_FALSE(game.IsThere("mall_panel") || game.IsThere("gift_code_view"));
}

TEST_F(Mall, TheBackKeyPressesTheXOfTheFrontWindow) {
    const auto press = [this] { game.Frame([](Input& input) { input.strokes = {{KeyStroke::Escape}}; }); };
    const auto goBack = [&] {
        press();
        game.Wait(0.5);
    };
    auto& views = game.app.Need<EUIViewManager>();
    Open();
    views.ShowUIView<EUIBaseView>("gift_code_view");
    game.Wait(0.5);
    int confirmed = 0;
    const auto confirm = [&] { ++confirmed; };
    const auto isAsked = [&] { return game.IsThere("new_confirm_view_external"); };
    views.ShowConfirmView({.content = "?", .confirmCall = confirm, .cancelText = "Give it up"});
    game.Wait(0.5);
    goBack();
    EXPECT_TRUE(game.IsThere("gift_code_view") && isAsked()) << "each answer does something";
    game.Tap("new_confirm_view_external/window/buttons/confirm");
    game.Wait(0.5);
    views.ShowConfirmView({.content = "Cancel it?", .confirmCall = confirm});
    game.Wait(0.5);
    goBack();
    EXPECT_TRUE(!isAsked() && confirmed == 1);
    views.ShowConfirmView({.content = "A notice.", .hideCancel = true, .confirmCall = confirm});
    game.Wait(0.5);
    goBack();
    EXPECT_TRUE(!isAsked() && confirmed == 2);
    press();
    game.Wait(0.2);
    goBack();  // Two quick presses count as one.
    EXPECT_TRUE(!game.IsThere("gift_code_view") && game.IsThere("mall_panel"));

    views.ShowUIView<EUIBaseView>("gift_code_view");
    game.Wait(0.5);
    game.Frame([](Input& input) { input.strokes = {{KeyStroke::Text, "half a code"}}; });
    goBack();
    EXPECT_TRUE(game.IsThere("gift_code_view")) << "it leaves the field";
    game.Tap("gift_code_view/window/confirm");
    game.WaitForAnswers();
    EXPECT_TRUE(game.Named<InputField>("window/input").IsFocused());
    goBack();
    EXPECT_FALSE(game.IsThere("gift_code_view")) << "the window had taken the focus back by itself";
    goBack();
    EXPECT_FALSE(game.IsThere("mall_panel"));

    bool hasQuit = false;
    game.app.Get<CommonUiUtil>().ApplicationQuit.Listen(game.app, [&] { hasQuit = true; });
    goBack();
    EXPECT_TRUE(isAsked()) << "whether to leave the game";
    goBack();
    EXPECT_FALSE(isAsked());
    goBack();
    game.Tap("new_confirm_view_external/window/buttons/confirm");
    EXPECT_TRUE(hasQuit);
}

TEST(Help, ThePlayerCanTellWhoeverRunsTheServer) {
    TestServer server;
    GameAtTheMenu game;
    game.SignIn(server.Url());
    game.Tap("daily/help");
    game.Wait(1.5);
    EXPECT_FALSE(game.IsThere("user_help_view/window/QqGroupBtn")) << "the settings name none";
    EXPECT_FALSE(game.IsThere("user_help_view/window/HelpBtn")) << "the player is alone on this server";
    EXPECT_EQ(game.Named("user_help_view/window/confirm").LocalScale().x, 1) << "it has come in last";
    server.RestartForFriends();
    game.app.Need<Scenes>().Find<UIUserHelpView>()->OnHelpBtnClicked();
    EXPECT_TRUE(game.WaitFor([&] { return game.IsThere("web_page_view"); }));
    EXPECT_TRUE(game.WaitFor([&] { return !game.IsThere("web_page_view/window/notice"); })) << "the page moves the X";
    game.Wait(0.5);
    game.Tap("web_page_view/window/close");
    game.Wait(0.5);
    game.Tap("user_help_view/window/BoxRatioBtn");
    game.Wait(0.5);
    EXPECT_TRUE(game.IsThere("box_ratio_view"));

    QuestionnaireArg invitation = {server.Url() + "/questionnaire?ticket=none"};
    MenuBus(game.app).Dispatch<SHOW_QUESTIONNAIRE>(invitation);
    EXPECT_TRUE(invitation.isShown);
    game.Wait(0.5);
    game.Tap("questionnaire_view/window/confirm");
    EXPECT_TRUE(game.WaitFor([&] { return game.IsThere("web_page_view") && !game.IsThere("questionnaire_view"); }));
}

TEST(Questionnaire, IsOfferedOnceInARunOfTheGame) {
    TestServer server;
    server.RestartForFriends();
    GameAtTheMenu game;
    game.SignIn(server.Url());
    game.Account().Need<UserRemoteDataUtils>().SetInt(UserRemoteDataUtils::Key::GAME_FINISH_COUNT, 3);
    const auto visitMenu = [&] {
        game.app.Need<Scenes>().Load(MenuSceneName);
        game.Wait(1);
    };
    visitMenu();
    ASSERT_TRUE(game.WaitFor([&] { return game.IsThere("questionnaire_view"); }));
    game.app.Need<EUIViewManager>().HideAllUI();
    visitMenu();
    game.Await(game.Account().Need<PlayerAccount>().Refresh());
    game.Wait(3);
    EXPECT_FALSE(game.IsThere("questionnaire_view"));
}

}  // namespace mall_test
