/*
 * Plays purchases through from the first request to the goods. The rule behind most tests is that
 * what was paid arrives exactly once, whatever the order of the store's answer, the payment on the
 * page and the service's replies, and even if the game restarts in between. Tests steer these
 * events one by one and judge the outcome by the diamonds, the delivered list and the number of
 * requests on the road. One group uses the scripted store, the other uses pages in a browser,
 * where regaining the focus is the sign that the player is back. The last test checks how a
 * delivered item is remembered until the game has dealt with it.
 */
#include <atomic>
#include <memory>
#include <string>

#include "engine/app/app.h"
#include "engine/base/log.h"
#include "online/payments/payment_fixture.h"
#include "online/payments/prop.h"
#include "online/payments/real_name_state_manager.h"

namespace payment_test {

using namespace PaymentService;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

class Purchases : public PaymentFixture {
protected:
    static PurchaseErrorKind ErrorOf(const PurchaseResult& result) {
        EXPECT_FALSE(result.IsOk());
        return result.Error().Error;
    }
    // Asks the server's database directly, so it shows what the server has done even while its
    // replies to the game are being lost.
    int CountOrders(OrderStatus status) const {
        return std::stoi(server.Sql("SELECT count(*) FROM orders WHERE status = " + std::to_string(int(status))));
    }
};

TEST_F(Purchases, WhatIsPaidOnThePageComesOnceAndLeavesNoSecretInTheLog) {
    std::string log;
    // The tap is in place before the sign-in, so the log of the sign-in is searched for secrets as
    // well.
    const LogTap tap([&](LogLevel, std::string_view line) { log.append(line).append("\n"); });
    StartSignedIn();
    const int before = Assets().DiamondCount;

    const auto purchase = Buy();
    const ScriptedStore::Payment asked = Store().asked.value();
    EXPECT_EQ(asked.productId, SmallPack);
    // While one purchase waits for the store, a second one ends at once as cancelled and leaves
    // the first open.
    EXPECT_EQ(ErrorOf(Play(Payments().Purchase(SkuOf(SmallPack), 1))), PurchaseErrorKind::Cancelled);

    Store().Answer(PayState::Success, "", "receipt");  // The player returns before the service knows of the payment.
    // The first claim finds no payment yet. The second shows that the game keeps asking instead of
    // ending the purchase.
    PlayUntil([&] { return road.CountRequests(Claim) == 2; });
    EXPECT_FALSE(purchase.Done());
    PayOnThePage();
    const Order order = Play(purchase).Unwrap();
    EXPECT_EQ(std::to_string(order.Id), asked.orderId);
    EXPECT_EQ(order.Status, OrderStatus::Claimed);
    EXPECT_EQ(Assets().DiamondCount, before + InSmallPack);
    EXPECT_THAT(delivered, ElementsAre(order.Id));
    EXPECT_THAT(Store().confirmed, ElementsAre(order.Third_party_order_id.value()));
    EXPECT_THAT(app->Seen(), testing::IsSupersetOf({"loading 30", "hide"}));

    const auto isReceived = [&] { return Play(Payments().ListOrder()).Unwrap().at(0).Received; };
    // Delivered and received are two things: the order counts as received once the game has called
    // ConfirmOrder for it.
    EXPECT_FALSE(isReceived());
    Payments().ConfirmOrder(order);
    EXPECT_TRUE(isReceived());
    EXPECT_EQ(ErrorOf(Play(Buy())), PurchaseErrorKind::OrderAlreadyClaimed);

    // Skips the 4 characters of "key=" and takes the 20 that follow.
    const std::string key = asked.extra.substr(asked.extra.find("key=") + 4, 20);
    // Shows that the tap did record the claim. Without this, an empty log would pass the checks
    // for secrets, too.
    EXPECT_THAT(log, HasSubstr("ClaimOrder: orderId:" + asked.orderId));
    for (const std::string& secret : {key, client.token, std::string("receipt")})
        EXPECT_THAT(log, Not(HasSubstr(secret)));
}

// The game takes payments on web pages, which send it no answer.
class PurchasesOnAPage : public Purchases {
protected:
    void SetUp() override {
        // This game has no ScriptedStore, so OpenPage and Pay replace the fixture's Buy and
        // PayOnThePage. Start is not used either, so nothing fills delivered, and these tests go
        // by the diamonds.
        app.emplace(machine / "desktop", ServiceSettings::ForEmbeddedServer(road.Url()), "scripted");
        app->Services().AddPaymentIntegration();
        app->device.network = Reachability::None;  // The server inside the game can still be reached.
        SignIn();
        before = Assets().DiamondCount;
    }

    Task<PurchaseResult> OpenPage(const std::string& iapId = SmallPack) {
        // The count from before the purchase keeps an older page from being taken for the new one.
        // Unlike Buy, the wait below does not end if the purchase fails before a page opens.
        const size_t open = app->device.pages.size();
        const Task<PurchaseResult> purchase = Payments().Purchase(SkuOf(iapId), 1);
        PlayUntil([&] { return app->device.pages.size() > open; });
        return purchase;
    }
    void Pay() const { EXPECT_EQ(NewClient().Post(app->device.pages.back(), "").status, 200); }
    void Return() { app->Get<EventBus>().Dispatch<ON_FOCUS_REGAINED>(); }

    int before = 0;
};

TEST_F(PurchasesOnAPage, ThePlayerPaysInHisBrowserAndReturnsToTheGame) {
    const auto purchase = OpenPage();
    Pay();
    Return();
    EXPECT_TRUE(Play(purchase).IsOk());
    EXPECT_EQ(Assets().DiamondCount, before + InSmallPack);
    // The device reports no network, but the player must not be shown a message about it: the
    // searched word means "network".
    EXPECT_THAT(app->Seen(), Not(Contains(HasSubstr("网络"))));
}

TEST_F(PurchasesOnAPage, WhoPaysAtTheSecondVisitGetsHisGoodsWhenHeReturns) {
    const auto purchase = OpenPage();
    Return();  // The player returns without having paid.
    EXPECT_EQ(ErrorOf(Play(purchase)), PurchaseErrorKind::UnKnowError);
    const int claims = road.CountRequests(Claim);
    Return();
    // The purchase has ended, yet the order is still remembered: another return makes the game ask
    // for it again.
    PlayUntil([&] { return road.CountRequests(Claim) > claims; });
    Pay();
    Return();
    PlayUntil([&] { return Assets().DiamondCount == before + InSmallPack; });
    // The count was taken after the first purchase had ended. Two returns follow, so at most two
    // more claims may be sent.
    EXPECT_LE(road.CountRequests(Claim), claims + 2) << "one for each return";
}

TEST_F(PurchasesOnAPage, APageThatWasClosedKeepsNobodyFromBuying) {
    const auto closed = OpenPage();
    const auto next = OpenPage("com.pandrel.vellaro.diamond1");
    // The game cannot see that a page was closed, so the next purchase ends the one that was still
    // waiting.
    EXPECT_EQ(ErrorOf(Play(closed)), PurchaseErrorKind::Cancelled);

    // Takes out what has been shown so far, so that the check below sees just what the return
    // brings up.
    app->Seen();
    const int claims = road.CountRequests(Claim);
    Return();
    EXPECT_THAT(app->Seen(), ElementsAre("loading 5"));
    // Buying the same pack again ends the check that the return has started. The number of claims
    // then shows that it stopped after one.
    const auto sameAgain = OpenPage("com.pandrel.vellaro.diamond1");
    EXPECT_TRUE(next.Done());
    EXPECT_EQ(road.CountRequests(Claim), claims + 1) << "it does not ask to the end whether he has paid";
    Return();
    PlayUntil([&] { return road.CountRequests(Claim) > claims + 1; });
    // No further return is needed after this payment, because the game is already repeating its
    // claim.
    Pay();
    EXPECT_TRUE(Play(sameAgain).IsOk());
}

TEST_F(Purchases, WhateverIsLostWhatWasPaidComesOnce) {
    for (const OperationInfo& call :
         std::initializer_list<OperationInfo>{ListSKU, PaymentService::Purchase, Claim, QueryOrder, ListOrder}) {
        for (const auto loses : {LossyRoad::Loses::Requests, LossyRoad::Loses::Replies}) {
            SCOPED_TRACE(fmt::format("{} {}", call.path, int(loses)));
            // Each round gets a folder of its own, "one+", "one++" and so on. The new guest has no
            // orders yet, which the count of one order at the end relies on.
            device += "+";
            Start();
            // Set before the sign-in, so the restore that the sign-in starts suffers from the loss
            // as well.
            road.Lose(call, loses);
            SignIn();
            const int before = Assets().DiamondCount;
            const auto disturbed = Buy();
            // If the loss ends the purchase early, the store has not been asked, and there is
            // nothing to pay.
            if (Store().asked) {
                PayOnThePage();
                Store().Answer(PayState::Success);
            }
            Play(disturbed);
            road.Restore(std::string(call.path));

            // The same folder is used again, so this is a restart on the same device, now with a
            // working connection.
            StartSignedIn();
            Play(Payments().RestoreOrders());
            if (Assets().DiamondCount == before) {  // The player has not paid yet.
                const auto purchase = Buy();
                PayOnThePage();
                Store().Answer(PayState::Success);
                EXPECT_TRUE(Play(purchase).IsOk());
            }
            EXPECT_EQ(Assets().DiamondCount, before + InSmallPack);
            // If just the reply to the purchase was lost, the server has an order that the game
            // does not know of. Buying again must not leave a second one.
            EXPECT_EQ(Play(Payments().ListOrder()).Unwrap().size(), 1u);
        }
    }
}

TEST_F(Purchases, ALostReplyToTheClaimIsNoFailure) {
    StartSignedIn();
    const auto purchase = Buy();
    PayOnThePage();
    // The claims still reach the server, but the game hears nothing back.
    road.Lose(Claim, LossyRoad::Loses::Replies);
    Store().Answer(PayState::Success);
    // Waits for the server's own record, because the game cannot tell yet that its claim has
    // worked. Restoring the road earlier could let the first reply through and leave nothing to
    // test.
    PlayUntil([&] { return CountOrders(OrderStatus::Claimed) == 1; });
    road.Restore(std::string(Claim.path));
    const Order order = Play(purchase).Unwrap();
    EXPECT_EQ(order.Status, OrderStatus::Claimed);
    EXPECT_THAT(delivered, ElementsAre(order.Id));
    // On a slow machine, the order may be confirmed twice: the restore after the sign-in confirms it, too.
    EXPECT_THAT(Store().confirmed, Contains(order.Third_party_order_id.value()));
}

TEST_F(Purchases, AStoreThatCannotBeToldOfADeliveryHoldsNothingUp) {
    StartSignedIn();
    // From here on, the store fails when it is told of a delivery. The purchase must still
    // succeed, with just a line in the log.
    Store().isDeaf = true;
    const ExpectedLog unheard("the store is deaf");
    const auto purchase = Buy();
    PayOnThePage();
    Store().Answer(PayState::Success);
    const Order order = Play(purchase).Unwrap();
    EXPECT_THAT(delivered, ElementsAre(order.Id));

    // Builds the payment as the store would still hold it, since it has not learned that the goods
    // were delivered.
    ParamPay kept;
    kept.orderId = std::to_string(order.Id);
    kept.channelOrderId = order.Third_party_order_id.value();
    kept.purchaseToken = "token";
    Store().held = {kept};
    // With the store still deaf, the restore succeeds but consumes nothing. The next one makes up
    // for it, which gives the single entry checked at the end.
    EXPECT_TRUE(Play(Payments().RestoreOrders()).IsOk());
    Store().isDeaf = false;
    EXPECT_TRUE(Play(Payments().RestoreOrders()).IsOk());
    EXPECT_THAT(Store().consumed, ElementsAre(kept.channelOrderId));
}

TEST_F(Purchases, AnOrderThatIsClaimedTwiceAtOnceIsToldOnceAndStaysConfirmed) {
    StartSignedIn();
    const auto purchase = Buy();
    PayOnThePage();
    Store().Answer(PayState::Success);
    const Order order = Play(purchase).Unwrap();
    Payments().ConfirmOrder(order);

    // The handler answers on another thread, so the counter is atomic, and sharing it lets the
    // test read the same count.
    const auto asked = std::make_shared<std::atomic<int>>(0);
    road.On(QueryOrder, [order, asked](const PeerRequest&) {
        Order known = order;
        // The first answer is out of date and says Paid, the later ones say Claimed. The game is
        // thus led to claim an order that it has already delivered and confirmed.
        if ((*asked)++ == 0) known.Status = OrderStatus::Paid;
        return PeerAnswer::Ok(WriteJson(QueryOrderReply{known}, PaymentJson));
    });
    // No purchase is open now, so the store's answer has to be matched by its order number alone.
    Store().Answer(PayState::Success, std::to_string(order.Id));
    PlayUntil([&] { return *asked == 2; });
    Play(Payments().QueryOrder(order.Id));  // Gives the second answer time to arrive.
    // A repeated claim must neither take back the confirmation nor announce the goods a second
    // time.
    EXPECT_TRUE(Play(Payments().ListOrder()).Unwrap().at(0).Received);
    EXPECT_EQ(delivered.size(), 1u);
}

TEST_F(Purchases, AGameThatEndedAfterThePaymentBringsTheGoodsAtTheNextStart) {
    StartSignedIn();
    const int before = Assets().DiamondCount;
    Buy();
    StartSignedIn();  // The game ended before he had paid.
    Play(Payments().RestoreOrders());
    EXPECT_THAT(delivered, IsEmpty());

    Buy();
    PayOnThePage();
    // The store has not answered, so nothing but the restore after this sign-in can bring the
    // goods.
    StartSignedIn();
    PlayUntil([&] { return !delivered.empty(); });
    EXPECT_EQ(Assets().DiamondCount, before + InSmallPack);

    StartSignedIn();
    Play(Payments().RestoreOrders());
    // Start has cleared the list, so an empty list means that the third game did not announce the
    // goods again.
    EXPECT_THAT(delivered, IsEmpty());
    EXPECT_EQ(Assets().DiamondCount, before + InSmallPack);
}

TEST_F(Purchases, AGameThatEndedBeforeItHeardOfItsGoodsTellsOfThemAtTheNextStart) {
    StartSignedIn();
    Buy();
    PayOnThePage();
    road.Lose(Claim, LossyRoad::Loses::Replies);
    Store().Answer(PayState::Success);
    PlayUntil([&] { return CountOrders(OrderStatus::Claimed) == 1; });
    // The replies are still being lost while the game restarts, so the old game cannot learn of
    // the claim before it ends.
    StartSignedIn();
    road.Restore(std::string(Claim.path));
    PlayUntil([&] { return !delivered.empty(); });
    // The goods have been announced, but the test has not called ConfirmOrder, so the order is not
    // yet received.
    EXPECT_FALSE(Play(Payments().ListOrder()).Unwrap().at(0).Received);
    EXPECT_EQ(delivered.size(), 1u);
}

TEST_F(Purchases, AnotherPlayersSignInLeavesAnOpenPurchaseAlone) {
    StartSignedIn();
    const auto purchase = Buy();
    const std::string order = Store().asked.value().orderId;
    const int before = Assets().DiamondCount;
    PayOnThePage();

    RawClient bob = NewClient();
    // Puts Bob's session in place while the first player's purchase is open. That purchase ends
    // with an error, but the order still belongs to the first player.
    app->Manager().Login(UniversalSdkType::Guest, bob.Keep(bob.CallAsGuest("bob")));
    EXPECT_EQ(ErrorOf(Play(purchase)), PurchaseErrorKind::UnKnowError);
    app->Manager().Events.OnLoginResultAction(AccountSuccessResult());
    Store().Answer(PayState::Success, order);
    // Waits until the game has looked up the order that the store named and has listed the orders
    // again for the new sign-in. Only then does the lack of claims below mean anything.
    PlayUntil([&] { return road.CountRequests(QueryOrder) == 1 && road.CountRequests(ListOrder) == 2; });
    Play(Payments().RestoreOrders());
    EXPECT_EQ(road.CountRequests(Claim), 0);
    EXPECT_THAT(Store().confirmed, IsEmpty());

    app->Manager().Logout();
    // The first player is back, and the restore after his sign-in brings what he had paid for.
    SignIn();
    PlayUntil([&] { return !delivered.empty(); });
    EXPECT_EQ(std::to_string(delivered.at(0)), order);
    EXPECT_EQ(Assets().DiamondCount, before + InSmallPack);
}

TEST_F(Purchases, OnlyTheStoresAnswerForThisOrderEndsAPurchase) {
    StartSignedIn();
    // An answer from before the purchase must not end the purchase that starts next.
    Store().Answer(PayState::Cancel);
    const auto first = Buy();
    const std::string late = Store().asked.value().orderId;
    PayOnThePage();
    Store().Answer(PayState::Fail, late, "no money");
    const PurchaseResult failed = Play(first);
    EXPECT_EQ(ErrorOf(failed), PurchaseErrorKind::NativePayFailure);
    EXPECT_EQ(failed.Error().Details.at("Reason"), "no money");

    const auto second = Buy("com.pandrel.vellaro.diamond1");
    // This answer names the earlier order, so its goods arrive while the second purchase stays
    // open.
    Store().Answer(PayState::Success, late);  // The store takes the money after all.
    PlayUntil([&] { return !delivered.empty(); });
    EXPECT_FALSE(second.Done());
    Store().Answer(PayState::Cancel, Store().asked.value().orderId);
    EXPECT_EQ(ErrorOf(Play(second)), PurchaseErrorKind::Cancelled);
}

TEST_F(Purchases, EachWayToEndEarlySendsNoMoreThanItMust) {
    StartSignedIn();
    // The limit depends on the price alone: Buy passes 0.99 and is allowed, while the direct call
    // with a price of 5 is refused with this message.
    app->Get<RealNameStateManager>().SetCanPurchaseFunc([](double price) -> Task<CheckCanPurchase> {
        if (price < 1) co_return CanPurchaseResult();
        co_return CanPurchaseError{.LocalizationMessage = "too much"};
    });
    const Guid sku = SkuOf(SmallPack);
    const PurchaseResult refused = Play(Payments().Purchase(sku, 1, 5));
    EXPECT_EQ(ErrorOf(refused), PurchaseErrorKind::AntiaddictionLimit);
    EXPECT_EQ(refused.Error().Description, "too much");

    Store().prePay = {.PayWayOptionType = PayWayOptionType::Cancel};
    EXPECT_EQ(ErrorOf(Play(Buy())), PurchaseErrorKind::Cancelled);
    // Here the store brings a payment along, but its order number is not a number, so the purchase
    // fails.
    Store().prePay = {.Extra = R"({"ParamPay":"{\"orderId\":\"none\"}"})"};
    EXPECT_EQ(ErrorOf(Play(Buy())), PurchaseErrorKind::NativePayFailure);
    // All three purchases so far were stopped in the game, before the service was asked for an
    // order.
    EXPECT_EQ(road.CountRequests(PaymentService::Purchase), 0);

    // Back to a plain start of payment, so that the next errors come from the SKU and the
    // quantity.
    Store().prePay = {};
    EXPECT_EQ(ErrorOf(Play(Payments().Purchase(Guid::NewGuid(), 1))), PurchaseErrorKind::SkuNotFound);
    EXPECT_EQ(ErrorOf(Play(Payments().Purchase(sku, 0))), PurchaseErrorKind::InvalidArguments);
    app->Manager().Logout();
    EXPECT_EQ(ErrorOf(Play(Payments().Purchase(sku, 1))), PurchaseErrorKind::UnKnowError);
}

TEST_F(Purchases, AStoreThatHasTakenTheMoneyAlreadyIsNotAskedAgain) {
    StartSignedIn();
    const auto left = Buy();
    PayOnThePage();
    const std::string order = Store().asked.value().orderId;
    Store().Answer(PayState::Cancel);
    Play(left);
    // The store now reports a payment for the order that was left open. Here ParamPay is an
    // object, while the test above wrote it as text.
    Store().prePay = {.Extra = R"({"ParamPay":{"orderId":")" + order + R"(","extra":"x"}})"};
    EXPECT_EQ(std::to_string(Play(Buy()).Unwrap().Id), order);
    // Buy cleared this field at its start, so it is empty because the store was not asked for
    // money a second time.
    EXPECT_FALSE(Store().asked);
}

TEST_F(Purchases, WithoutAPaymentTheClaimIsGivenUpInTheEnd) {
    StartSignedIn();
    const auto purchase = Buy();
    const double start = app->time.Seconds();
    Store().Answer(PayState::Success);
    EXPECT_EQ(ErrorOf(Play(purchase)), PurchaseErrorKind::UnKnowError);
    // Fifteen claims have 14 pauses between them. At least 28 seconds in all makes about 2 seconds
    // for each pause.
    EXPECT_EQ(road.CountRequests(Claim), 15);
    EXPECT_GE(app->time.Seconds() - start, 28);
}

TEST_F(Purchases, APropIsRememberedUntilTheGameIsDoneWithIt) {
    StartSignedIn();
    Prop prop(*app);
    SdkCache& cache = app->Need<PandrelServiceCore>().Cache;
    // Keeps the function that the item's handler is given, so the test can report the item as done
    // later, as a game might.
    std::function<void()> finish;
    const auto receive = [&](OrderStatus status) {
        prop.Receive<GenericItemConfig>({.Id = 7, .Status = status, .Payload = R"({"propId":"gem"})"},
                                        [&](const auto& item, const std::function<void()>& done) {
                                            EXPECT_EQ(item->propId, "gem");
                                            finish = done;
                                        });
    };
    receive(OrderStatus::Paid);
    // A paid order is not yet claimed, so the handler has not been called.
    EXPECT_FALSE(finish);
    receive(OrderStatus::Claimed);
    // The order was cached when its item was handed over and stays there until finish is called.
    // If the game ended in between, the item would not be forgotten.
    EXPECT_THAT(OrderCache(cache, "").Orders(), ElementsAre(testing::Field(&Order::Id, 7)));
    EXPECT_THAT(OrderCache(cache, "Orders").Orders(), IsEmpty());
    finish();
    EXPECT_THAT(OrderCache(cache, "").Orders(), IsEmpty());
}

}  // namespace payment_test
