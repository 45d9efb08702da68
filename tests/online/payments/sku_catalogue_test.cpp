/*
 * Checks how the game lists its goods, by playing it against a scripted payment service and a
 * scripted store. The service supplies the goods through Sell, the store supplies local prices,
 * and ListSku joins the two. The tests cover shared and throttled listings, the conversion of
 * prices, and a store that is late or absent. The last test starts the app without the payment
 * integration and expects no payment traffic.
 */
#include <string>
#include <vector>

#include "online/payments/payment_fixture.h"

namespace sku_catalogue_test {

using namespace PaymentService;
using testing::ElementsAre;

class Catalogue : public PaymentFixture {
protected:
    // Signs in, and waits until the game has asked for the player's orders.
    void StartQuietly() {
        StartSignedIn();
        PlayUntil([&] { return road.CountRequests(ListOrder) > 0; });
        app->time.Advance(2);
    }

    ListSkuErrorKind ErrorOf(const ListSkuResult& result) {
        EXPECT_FALSE(result.IsOk());
        return result.Error().Error;
    }

    // Sets the service's list of goods.
    void Sell(const std::vector<SKU>& skus) {
        // The reply is written once and captured by value, because the handler runs after skus may
        // be gone.
        const std::string reply = WriteJson(ListSKUReply{skus}, PaymentJson);
        road.On(ListSKU, [reply](const PeerRequest&) { return PeerAnswer::Ok(reply); });
    }
    // An id such as "a" gives the item config {"productId":"a"}, while an empty id gives {} and so
    // a product that the store cannot know.
    static SKU Named(const std::string& productId, PaymentService::PayType type = PaymentService::PayType::GooglePlay) {
        return {.Id = Guid::NewGuid(),
                .Name = productId,
                .Loc_price = "as sent",
                .Item_config = productId.empty() ? "{}" : R"({"productId":")" + productId + R"("})",
                .Pay_type = type};
    }
};

TEST_F(Catalogue, CallersShareAListingAndTooManyInARowAreRefused) {
    StartQuietly();
    // Counted from here because signing in may already have asked for the list.
    const int before = road.CountRequests(ListSKU);
    // Both calls start before either is awaited, so the second joins the request under way: two
    // results, one request.
    const auto first = Payments().ListSku(), second = Payments().ListSku();
    EXPECT_EQ(app->Await(first).Unwrap().size(), app->Await(second).Unwrap().size());
    EXPECT_EQ(road.CountRequests(ListSKU), before + 1);

    // With the shared listing these make three in a row, and the next one is refused. It is still
    // refused 5.9 later but passes at 6.1, so the refused attempt in between does not restart the
    // wait.
    EXPECT_TRUE(app->Await(Payments().ListSku()).IsOk());
    EXPECT_TRUE(app->Await(Payments().ListSku()).IsOk());
    EXPECT_EQ(ErrorOf(app->Await(Payments().ListSku())), ListSkuErrorKind::ListSkutThrottled);
    app->time.Advance(5.9);
    EXPECT_EQ(ErrorOf(app->Await(Payments().ListSku())), ListSkuErrorKind::ListSkutThrottled);
    app->time.Advance(0.2);
    EXPECT_TRUE(app->Await(Payments().ListSku()).IsOk());
}

TEST_F(Catalogue, TheStoreHearsWhatIsSoldAndTellsItsPrices) {
    StartQuietly();
    Sell({Named("a"), Named("b"), Named("c"), Named("d"), Named(""), Named("e", PaymentService::PayType::AppleIAP)});
    // Halves are rounded to the even cent: 4.995 becomes 5.00 and 4.985 becomes 4.98. A whole 5
    // gets no decimals. The goods with an empty price, with no product id, or missing from this
    // table keep the text that the service sent.
    Store().prices.Data = {{"a", "4.995", "USD"}, {"b", "4.985", "USD"}, {"c", "5", "USD"}, {"d", "", "USD"}};
    const ExpectedLog unnamed("的itemConfig为null");
    std::vector<std::string> prices;
    for (const SKU& sku : Play(Payments().ListSku()).Unwrap()) prices.push_back(sku.Loc_price);
    EXPECT_THAT(prices, ElementsAre("USD 5.00", "USD 4.98", "USD 5", "as sent", "as sent", "as sent"));
    EXPECT_EQ(Store().payType, "AppleIAP");
    // Six goods are sold, but the one without a product id is not passed on.
    EXPECT_EQ(Store().products.size(), 5u);
}

TEST_F(Catalogue, AStoreThatKnowsNoPricesIsAskedAgainBeforeAPurchase) {
    Start();
    Store().prices.isOk = false;
    SignIn();
    PlayUntil([&] { return Store().priceRequests == 3; });
    app->time.Advance(10);
    EXPECT_EQ(ErrorOf(Play(Payments().ListSku())), ListSkuErrorKind::PaymentModuleNotReady);

    app->Seen();
    const auto purchase = Buy();
    EXPECT_THAT(app->Seen(), testing::Contains("loading -1"));  // This loading window has no time limit.
    EXPECT_EQ(Play(purchase).Error().Error, PurchaseErrorKind::PaymentModuleNotReady);
    // Once prices can be had, a new purchase gets through to callPay, which sets asked; the
    // earlier failure is not final.
    Store().prices.isOk = true;
    Buy();
    EXPECT_TRUE(Store().asked);
}

TEST_F(Catalogue, WithoutAStoreNothingIsSold) {
    // Replaces the fixture's app by one with its own folder, which gets the payment integration
    // but no store here.
    app.emplace(machine / "plain", ServiceSettings::ForEmbeddedServer(road.Url()));
    app->Services().AddPaymentIntegration();
    SignIn();
    EXPECT_EQ(ErrorOf(Play(Payments().ListSku())), ListSkuErrorKind::PaymentModuleNotReady);
    const Guid sku = SkuOf(SmallPack);
    EXPECT_EQ(Play(Payments().Purchase(sku, 1)).Error().Error, PurchaseErrorKind::PaymentModuleNotReady);
}

TEST_F(Catalogue, TheGameItselfSendsNothingToThePaymentService) {
    app.emplace(machine / "shipped", ServiceSettings::ForEmbeddedServer(road.Url()));
    SignIn();
    for (int frame = 0; frame < 100; ++frame) PlayUntil([] { return true; });
    // Nothing has called AddPaymentIntegration on this app, unlike in the test above.
    EXPECT_EQ(app->Services().Payment, nullptr);
    for (const OperationInfo& call : std::initializer_list<OperationInfo>{ListSKU, ListOrder, Purchase, Claim})
        EXPECT_EQ(road.CountRequests(call), 0) << call.path;
}

}  // namespace sku_catalogue_test
