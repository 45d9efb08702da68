#include "online/payments/agents/store_pay_agents.h"

#include <gmock/gmock.h>

#include "engine/files/files.h"
#include "engine/screen/input.h"
#include "online/accounts/screens/account_ui.h"
#include "online/payments/agents/google_play_pay_agent.h"
#include "online/payments/agents/store_app.h"
#include "online/payments/payment_windows.h"
#include "online/platform/agents/store_manager_iap.h"
#include "online/platform/kit/storage/json_util.h"
#include "support/expected_log.h"

namespace store_pay_agents_test {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

std::vector<ProductRequestInfo> Products(const std::vector<std::string>& ids) {
    std::vector<ProductRequestInfo> requests;
    for (const std::string& id : ids) requests.push_back({id, ConsumeType::Consumable, {}});
    return requests;
}

std::vector<std::string> ChannelOrders(const Task<std::vector<ParamPay>>& task) {
    std::vector<std::string> ids;
    for (const ParamPay& order : task.Answer()) ids.push_back(order.channelOrderId + " " + order.productId);
    return ids;
}

TEST(AndroidPayAgent, PassesCallsOnAndRaisesEveryAnswer) {
    StoreApp app(VantorPayAgent::AndroidPayAgent);
    app.Link().Store().callPay("7", "gold", "Gold", 199, "x");
    app.Store().callConfirmPaySuccess("77");
    EXPECT_THAT(app.phone->TakeCalls(),
                ElementsAre("store.callPay(7, gold, Gold, 199, x)", "store.callConfirmPaySuccess(77)"));
    app.Answer("recvPaySuccess", "7;gold;more;rest");
    app.Answer("recvPayFail", "7;gold");
    app.Answer("recvPayCancel", "7");
    app.Answer("recvPayUnknown");
    EXPECT_THAT(app.told, ElementsAre("Success orderId:7 productId:gold more", "Fail orderId:7 productId:gold ",
                                      "Cancel orderId:7 productId: ", "Unknown orderId: productId: "));
    const auto restored = app.Need<AgentHub>().Callback.onRestoreSuccess.Next();
    app.Answer("recvRestoreOrder", "8");
    EXPECT_EQ(restored.Answer().order.orderId, "8");
}

TEST(AndroidPayAgent, AsksForPricesByKindAndAgainAfterTheStoreHasStartedAnew) {
    StoreApp app(VantorPayAgent::AndroidPayAgent);
    app.Store().callRequestProductInfo(Products({"early"}));
    app.Link().Answer("recvInitProductInfos");
    EXPECT_THAT(app.phone->TakeCalls(),
                ElementsAre("store.callRequestProductInfo(0, early)", "store.callRequestProductInfo(1, )"));
    app.Store().callRequestProductInfo({{"a", ConsumeType::Consumable, {}},
                                        {"pass", ConsumeType::Subscription, {}},
                                        {"hero", ConsumeType::UnConsumable, {}},
                                        {"b", ConsumeType::Consumable, {}}});
    EXPECT_THAT(app.phone->TakeCalls(),
                ElementsAre("store.callRequestProductInfo(0, a,b)", "store.callRequestProductInfo(1, hero)"));
}

TEST(AndroidPayAgent, APaymentWithoutAStoreFailsInALaterFrame) {
    const ExpectedLog log("AndroidAgent not linked");
    StoreApp app(VantorPayAgent::AndroidPayAgent);
    app.Store().callPay("7", "gold", "Gold", 199, "");
    EXPECT_THAT(app.told, IsEmpty());
    app.RunUntil([&] { return !app.told.empty(); });
    EXPECT_THAT(app.told, ElementsAre(HasSubstr("Fail orderId:7")));
}

TEST(StorePayAgents, SendWhatTheirStoreWantsToKnowWithAnOrder) {
    const std::pair<VantorPayAgent, const char*> extras[] = {
        {VantorPayAgent::BaiDuPayAgent, R"({"userId":"u"})"},
        {VantorPayAgent::ByteDancePayAgent, R"({"risk_control_info":"low","sdk_open_id":"u"})"},
        {VantorPayAgent::Game7723PayAgent,
         R"({"userID":"u","roleID":null,"roleName":null,"roleLevel":"9","serverID":null,"serverName":null})"},
        {VantorPayAgent::KuaiShouPayAgent,
         R"({"channelId":"11","userId":"u","roleId":null,"roleName":null,"roleLevel":"9","serverId":null,"serverName":null})"},
        {VantorPayAgent::ShangYouPayAgent, R"({"account":"t","third_account":"u","role_id":null,"extra":"more"})"},
        {VantorPayAgent::UCPayAgent, R"({"accountId":"u"})"},
        {VantorPayAgent::BiliBiliPayAgent, ""},
    };
    for (const auto& [store, extra] : extras) {
        StoreApp app(store);
        app.Link();
        EXPECT_EQ(app.Store().Name(), EnumName(store) + "_0");
        app.phone->answers["getRiskControlInfo"] = "low";
        app.phone->answers["callGetChannelId"] = "11";
        app.phone->answers["callGetPrePayInfo"] = "more";
        SdkAgents::UserInfo& player = app.Need<AgentHub>().userInfo;
        player.SetUserId("u");
        player.SetThirdPartyUserId("t");
        player.RoleLevel = "9";
        const PrePayResult result = app.Store().callPrePayInfo({}).Answer();
        EXPECT_EQ(result.PayWayOptionType, PayWayOptionType::Select);
        EXPECT_EQ(result.Extra.value_or(""), *extra ? IndentJson(extra) : "");
    }
    StoreApp unlinked(VantorPayAgent::ShangYouPayAgent);
    EXPECT_THAT(unlinked.Store().callPrePayInfo({}).Answer().Extra.value(), HasSubstr(R"("extra": null)"));
}

TEST(StorePayAgents, TellWhatWasPaidEarlierToAllWhoAsk) {
    StoreApp app(VantorPayAgent::BiliBiliPayAgent);
    EXPECT_THAT(app.Store().callGetHistoryOrders("5").Answer(), IsEmpty());  // Not connected to the phone's store yet.
    const auto one = app.Link().Store().callGetHistoryOrders("5"), other = app.Store().callGetHistoryOrders("5");
    EXPECT_EQ(app.phone->TakeCalls().front(), "store.callGetHistoryOrders(5)");
    app.Answer("recvHistoryOrders", R"([{"orderId":"a","productId":"gold"},{"orderId":12}])");
    EXPECT_THAT(ChannelOrders(one), ElementsAre("a gold", "12 "));
    EXPECT_EQ(ChannelOrders(other), ChannelOrders(one));

    const ExpectedLog log("Not the expected JSON");
    const auto unreadable = app.Store().callGetHistoryOrders("5");
    app.Answer("recvHistoryOrders", "{");
    EXPECT_THAT(unreadable.Answer(), IsEmpty());
}

TEST(Game4399PayAgent, TellsOfEachSuccessWhenThePlayerIsBack) {
    StoreApp app(VantorPayAgent::Game4399PayAgent);
    auto& input = app.Link().Get<Input>();
    app.Answer("recvPaySuccess", "6");  // The game has focus, so the success is reported at once.
    EXPECT_THAT(app.TakeTold(), ElementsAre(HasSubstr("Success orderId:6")));
    input.hasFocus = false;
    app.Answer("recvPaySuccess", "7");
    app.Answer("recvPaySuccess", "8");
    app.Answer("recvPayCancel", "9");
    EXPECT_THAT(app.TakeTold(), ElementsAre(HasSubstr("Cancel orderId:9")));
    app.ReturnToTheGame();
    app.ReturnToTheGame();
    EXPECT_THAT(app.told, ElementsAre(HasSubstr("Success orderId:7"), HasSubstr("Success orderId:8")));

    app.Answer("recvLoopOrder", "77");
    app.Store().callConsumeAllOrders();
    app.Store().callShowHistoryOrder({"gold;2024"});
    EXPECT_THAT(app.phone->TakeCalls(),
                ElementsAre("store.callLoopOrder(77)", "store.callConsumeAllOrders()",
                            "com.pandrelsdk.purchaserecorder.PurchaseManager.showInfos(activity, [gold;2024])"));
}

TEST(PingXXPayAgent, LetsThePlayerChooseAWallet) {
    struct Windows : PaymentWindows {
        Task<PrePayResult> ChoosePayWay() override { co_return PrePayResult{"wx"}; }
        void ShowHistoryOrders() override {}
    } windows;
    StoreApp app(VantorPayAgent::PingXXPayAgent);
    EXPECT_EQ(app.Store().callPrePayInfo({}).Answer().PayWayOptionType, PayWayOptionType::Cancel);
    app.Lend<PaymentWindows>(windows);
    EXPECT_EQ(app.Store().callPrePayInfo({}).Answer().Extra, "wx");
}

TEST(PayerMaxPayAgent, RefusesToPayWithoutAPage) {
    StoreApp app(VantorPayAgent::PayerMaxPayAgent);
    app.Store().callPay("7", "gold", "Gold", 199, "");
    app.RunUntil([&] { return !app.told.empty(); });
    EXPECT_THAT(app.told, ElementsAre(HasSubstr("Fail orderId:7")));
    EXPECT_THAT(app.device.pages, IsEmpty());
}

TEST(GlobalAggregationAgent, TakesThePlayersReturnFromThePageForThePayment) {
    StoreApp app(VantorPayAgent::GlobalAggregationAgent);
    BasePayAgent& store = app.Link().Store();
    store.callSetExtra("PayerMax");
    store.callRequestProductInfo(Products({"gold"}));
    EXPECT_FALSE(store.callGetMetaProductsInfo().Answer().Data);
    EXPECT_THAT(store.callGetHistoryOrders("").Answer(), IsEmpty());
    app.ReturnToTheGame();  // Has no effect, because no payment page is open.

    const ExpectedLog paying("");  // Matches all lines, because the page's key must not appear in any of them.
    store.callPay("7", "gold", "Gold", 199, R"({"redirectUrl":"https://example.org/pay?key=secret"})");
    EXPECT_THAT(app.device.pages, ElementsAre("https://example.org/pay?key=secret"));
    EXPECT_THAT(app.told, IsEmpty());
    app.ReturnToTheGame();
    app.ReturnToTheGame();  // Reports success again, because the player may have paid since the first return.
    EXPECT_THAT(app.TakeTold(), ElementsAre("Success orderId:7 productId: ", "Success orderId:7 productId: "));
    EXPECT_FALSE(store.GiveUpPayment());  // The payment was already answered.
    store.callConfirmPaySuccess("77");
    app.ReturnToTheGame();
    EXPECT_THAT(app.TakeTold(), IsEmpty());

    for (const char* extra : {"", "{}", R"({"redirectUrl":null})", "{secret"}) {
        store.callPay("8", "gold", "Gold", 199, extra);
        app.RunUntil([&] { return !app.told.empty(); });
        app.ReturnToTheGame();
        EXPECT_THAT(app.TakeTold(), ElementsAre(HasSubstr("Fail orderId:8"))) << extra;
    }
    EXPECT_THAT(app.phone->TakeCalls(), IsEmpty());
    EXPECT_THAT(paying.Lines(), Each(Not(HasSubstr("secret"))));

    store.callSetExtra("GooglePlay");
    store.callPay("9", "gold", "Gold", 199, "");
    EXPECT_THAT(app.phone->TakeCalls(), ElementsAre("store.callPay(9, gold, Gold, 199, )"));
}

TEST(GlobalAggregationAgent, EndsAPaymentThatNoBrowserOpens) {
    StoreApp app(VantorPayAgent::GlobalAggregationAgent);
    std::string advice;
    app.Get<Accounts::CommonUiUtil>().ShowMsgAction.Listen(
        app, [&](const MessageRequest& request) { advice = request.msg; });
    app.device.hasBrowser = false;
    app.Store().callSetExtra("PayerMax");
    app.Store().callPay("7", "gold", "Gold", 199, R"({"redirectUrl":"https://example.org/pay"})");
    app.RunUntil([&] { return !app.told.empty(); });
    app.ReturnToTheGame();
    EXPECT_THAT(app.TakeTold(), ElementsAre(HasSubstr("Fail orderId:7")));
    EXPECT_THAT(advice, HasSubstr("没有浏览器"));
}

TEST(StoreManagerIAP, ReplacesProductsInTheirPlaces) {
    struct Catalogue : StoreManagerIAP {
        void AdjustProducts() override { ReplaceProducts({{.id = "own"}}, false); }
    } catalogue;
    const auto texts = [&] {
        std::vector<std::string> all;
        for (const ProductInfoIAP& product : catalogue.products()) all.push_back(product.id + product.PriceText());
        return all;
    };
    ProductInfoIAP gold;
    gold.SetId("gold").SetPrice(199).SetChannelId("g");
    catalogue.ReplaceProducts({gold, {.id = "gem", .price = 5}, gold.SetPrice(2'147'483'647)}, false);
    EXPECT_THAT(texts(), ElementsAre("own", "gold21474836.47", "gem0.05"));
    EXPECT_EQ(catalogue.GetProductByChannelId("g")->id, "gold");
    catalogue.SetProductsInvalid();
    EXPECT_THAT(texts(), ElementsAre("own", "gold", "gem"));
    catalogue.ReplaceProducts({gold.SetPrice(100)}, true);
    EXPECT_THAT(texts(), ElementsAre("gold1.00"));
    const ExpectedLog log("IAP product not fount by id : gem, products list count : 1");
    EXPECT_EQ(catalogue.GetProduct("gem"), nullptr);
}

class GooglePlay : public testing::Test {
protected:
    GooglePlay() { app.Link(); }

    std::string PricesOf(const Task<ProductPrices>& task) {
        const ProductPrices prices = task.Answer();
        std::string text = prices.isOk ? "ok" : "failed";
        for (const auto& product : prices.Data.value())
            text += " " + product.id + ":" + product.price + product.isoCurrencyCode;
        return text;
    }

    StoreApp app{VantorPayAgent::GooglePlayPayAgent};
    GooglePlayPayAgent& store = dynamic_cast<GooglePlayPayAgent&>(app.Store());
};

TEST_F(GooglePlay, TellsPricesWhenTheListHasEnded) {
    {
        const ExpectedLog nothingOnSale("还未设置需要向谷歌拉取的商品列表");
        EXPECT_EQ(PricesOf(store.callGetMetaProductsInfo()), "failed");
    }
    store.callRequestProductInfo(Products({"b", "a", "unknown"}));
    const auto one = store.callGetMetaProductsInfo(), other = store.callGetMetaProductsInfo();
    app.Answer("recvProductInfoSuccess", R"([{"id":"a","receipt":"secret","metadata":{"localizedTitle":"A",
        "isoCurrencyCode":"EUR","localizedPrice":0.995}}, {"id":"unknown","isFinish":false}])");
    EXPECT_FALSE(one.Done());
    const ExpectedLog unknown("IAP product not fount by id : unknown");
    app.Answer("recvProductInfoSuccess",
               R"([{"id":"b","metadata":{"isoCurrencyCode":"EUR","localizedPrice":4.35}},{"isFinish":true}])");
    EXPECT_EQ(PricesOf(one), "ok b:4.35EUR a:0.99EUR");
    EXPECT_EQ(PricesOf(other), PricesOf(one));

    const auto again = store.callGetMetaProductsInfo();
    app.phone->answers["hasFetchProductFinish"] = true;
    app.Answer("recvProductInfoSuccess", "no new product to request");
    EXPECT_EQ(PricesOf(again), PricesOf(one));
    EXPECT_EQ(PricesOf(store.callGetMetaProductsInfo()), PricesOf(one));
}

TEST_F(GooglePlay, NobodyWaitsForPricesInVain) {
    store.callRequestProductInfo(Products({"a"}));
    const ExpectedLog failure("onPayInfoFail: no network"), unreadable("recvProductInfoSuccess Catch Exception!");
    for (const auto& [method, arg] :
         {std::pair{"recvSdkNotInit", ""}, {"recvProductInfoFail", "no network"}, {"recvProductInfoSuccess", "[{"}}) {
        const auto prices = store.callGetMetaProductsInfo();
        app.Answer(method, arg);
        EXPECT_EQ(PricesOf(prices), "failed") << method;
    }
}

TEST_F(GooglePlay, ReadsPricesToTheLastDigit) {
    const std::pair<const char*, const char*> prices[] = {
        {"1.15", "1.15"}, {"131072.07", "131072.07"}, {"21474835", "21474835.00"}, {"21474837", ""}, {"1e300", ""},
        {"-1", ""}};
    for (const auto& [price, text] : prices) {
        app.Answer("recvProductInfoSuccess",
                   std::string(R"([{"id":"a","metadata":{"localizedPrice":)") + price + "}}]");
        EXPECT_EQ(app.Get<StoreManagerIAP>().GetProduct("a")->PriceText(), text);
    }
}

TEST_F(GooglePlay, EveryAnswerEndsItsPayment) {
    const ExpectedLog unreadable("The store's answer to a payment cannot be read");
    app.Answer("recvPaySuccess",
               R"({"orderId":7,"productId":"gold","purchaseToken":"t","channelOrderId":"G","extra":{"a":1}})");
    app.Answer("recvPaySuccess", R"({"productId":"gold"})");
    app.Answer("recvPaySuccess");
    app.Answer("recvPaySuccess", "{");
    app.Answer("recvPayFail", "[]");
    app.Answer("recvPayCancel", R"({"orderId":"7"})");
    EXPECT_THAT(
        app.told,
        ElementsAre(R"(Success orderId:7 productId:gold thirdOrderId:G {"a":1})",
                    R"(Fail orderId: productId:gold {"Reason":"Has A Legacy Order Need To Band!","ErrorCode":10001})",
                    "Unknown orderId: productId: ", "Unknown orderId: productId: ", "Fail orderId: productId: ",
                    "Cancel orderId:7 productId: "));
}

TEST_F(GooglePlay, FetchesEarlierPaymentsUntilAllHaveCome) {
    const auto fetch = [this] {
        const auto task = store.callGetHistoryOrders("5");
        app.phone->answers["hasSendPurchaseFinish"] = false;
        return task;
    };
    const auto none = fetch();
    EXPECT_EQ(app.phone->TakeCalls().back(), "store.callRestoreAllUnConsumeProducts(5)");
    const auto joined = store.callGetHistoryOrders("5");
    EXPECT_THAT(app.phone->TakeCalls(), IsEmpty());
    app.Answer("recvHistoryOrders", R"([{"orderId":"-1","extra":"0"}])");
    EXPECT_THAT(none.Answer(), IsEmpty());
    EXPECT_TRUE(joined.Done());

    const auto two = fetch();
    app.Answer("recvHistoryOrders", R"([{"channelOrderId":"a","productId":"gold"}])");
    app.Answer("recvHistoryOrders", R"([{"orderId":"-1","extra":"2"}])");
    EXPECT_FALSE(two.Done());
    app.Answer("recvHistoryOrders", R"([{"channelOrderId":"b"}])");
    EXPECT_THAT(ChannelOrders(two), ElementsAre("a gold", "b "));

    app.phone->answers["hasSendPurchaseFinish"] = false;  // The store is already fetching orders.
    app.Answer("recvHistoryOrders", R"([{"channelOrderId":"a"}])");
    const auto unasked = store.callGetHistoryOrders("5");
    EXPECT_FALSE(unasked.Done());
    app.Answer("recvHistoryOrders", R"([{"orderId":"-1","extra":"1"}])");
    EXPECT_THAT(ChannelOrders(unasked), ElementsAre("a "));

    const auto uncounted = fetch();
    app.Answer("recvHistoryOrders", R"([{"channelOrderId":"b"},{"orderId":"-1","extra":"?"}])");
    EXPECT_THAT(ChannelOrders(uncounted), ElementsAre("b "));
    const ExpectedLog log("Earlier payments cannot be read");
    const auto damaged = fetch();
    app.Answer("recvHistoryOrders", R"([{"orderId":"-1","extra":"2"},{"channelOrderId":"c"}, 5)");
    EXPECT_THAT(ChannelOrders(damaged), ElementsAre("c "));
}

TEST_F(GooglePlay, KeepsPaymentsWithoutAnOrderUntilTheyAreConfirmed) {
    const std::filesystem::path file = app.Need<Folders>().persistent / "OCahce.txt";
    store.callConfirmPaySuccess("A");
    EXPECT_FALSE(exists(file));
    CacheOrderInfo order;
    order.ThirdPartyOrderId = "A";
    order.PurchaseToken = "secret";
    store.callSaveOrder2KeyChain({order, order});
    order.ThirdPartyOrderId = "B";
    store.callSaveOrder2KeyChain({order});
    using std::filesystem::perms;
    EXPECT_EQ(status(file).permissions(), perms::owner_read | perms::owner_write);
    EXPECT_THAT(ReadFile(file).value(), Not(HasSubstr("secret")));

    const StoreOrderCache cache(app);
    EXPECT_EQ(cache.Load().size(), 3u);
    store.callConsumeChannelOrder("A");
    ASSERT_EQ(cache.Load().size(), 1u);
    EXPECT_EQ(cache.Load()[0].PurchaseToken, "secret");

    const ExpectedLog log("OCahce.txt");
    WriteFile(file, "torn");
    store.callSaveOrder2KeyChain({order});
    EXPECT_EQ(cache.Load().size(), 1u);
    EXPECT_EQ(ReadFile(file.native() + ".damaged"), "torn");
}

}  // namespace store_pay_agents_test
