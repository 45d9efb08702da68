/*
 * Tests what becomes of purchases that the store still holds, or that are paid but not yet
 * claimed. The first two tests script both sides: AnswerWith sets what the service knows, and
 * Store().held sets what the store has. The game compares the two, and the tests read the outcome
 * from claims, delivered and the store's confirmed and consumed lists. Both sides must be set
 * before SignIn, because the sign-in itself starts a restore. The last two tests buy with the
 * fixture's own server.
 */
#include <mutex>
#include <string>
#include <vector>

#include "online/payments/payment_fixture.h"

namespace order_restore_test {

using namespace PaymentService;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

// Some of these tests answer in place of the payment service.
class Restoring : public PaymentFixture {
protected:
    // The id also serves as the creation time in seconds, so a higher id means a younger order.
    static Order OrderOf(int64_t id, OrderStatus status, std::optional<std::string> storeId = {}) {
        return {.Id = id,
                .Created_at = DateTimeOffset::FromUnixSeconds(id),
                .Currency = "XTS",
                .Status = status,
                .Third_party_order_id = std::move(storeId)};
    }
    // The extra text contains the store's id, so a recorded claim shows which purchase its receipt
    // came from.
    static ParamPay Held(const std::string& storeId, const std::string& orderId, const std::string& token = "token") {
        ParamPay payment;
        payment.channelOrderId = storeId;
        payment.orderId = orderId;
        payment.purchaseToken = token;
        payment.extra = "receipt of " + storeId;
        return payment;
    }

    void AnswerWith(const std::vector<Order>& orders) {
        // The reply is written out now and copied into the handler, which is still in use after
        // the caller's list is gone.
        const std::string list = WriteJson(ListOrderReply{orders}, PaymentJson);
        road.On(ListOrder, [list](const PeerRequest&) { return PeerAnswer::Ok(list); });
        road.On(Claim, [this](const PeerRequest& request) {
            ClaimRequest claim;
            ReadJson(request.body, claim, PaymentJson);
            const std::lock_guard lock(_mutex);  // Several requests arrive at once, each on its own thread.
            claims.push_back(std::to_string(claim.Order_id) + " " + claim.Claim_extra.value_or(""));
            // Each claim succeeds and gets the store id "new". A confirmation that follows a claim
            // can thus be told from one that uses the id of the held purchase.
            const ClaimReply reply{OrderOf(claim.Order_id, OrderStatus::Claimed, "new")};
            return PeerAnswer::Ok(WriteJson(reply, PaymentJson));
        });
    }

    std::vector<std::string> StoreIds(const RestoreOrdersResult& result) {
        std::vector<std::string> ids;
        for (const LegacyOrder& order : result.LegacyOrders) ids.push_back(order.ThirdPartyOrderId);
        return ids;
    }

    std::vector<std::string> claims;

private:
    std::mutex _mutex;
};

TEST_F(Restoring, WhatTheStoreHoldsIsClaimedConfirmedOrLeftToItsOwner) {
    Start();
    // Order 1 is claimed already and needs just a confirmation. Order 2 is open and held by the
    // store, so it is claimed. Order 3 has no held purchase and is left alone. Order 4 has
    // expired, but the store holds its payment, so it is claimed all the same. The held purchase
    // for order 77 is not in this list and stays untouched.
    AnswerWith({OrderOf(1, OrderStatus::Claimed, "delivered"), OrderOf(2, OrderStatus::Placed),
                OrderOf(3, OrderStatus::Placed), OrderOf(4, OrderStatus::Expired)});
    Store().held = {Held("delivered", "1"), Held("unknown to the service", "2"), Held("another player's", "77"),
                    Held("paid late", "4")};
    SignIn();
    PlayUntil([&] { return delivered.size() == 2; });
    EXPECT_THAT(delivered, ElementsAre(2, 4));
    // The claims may reach the service in any order, while the goods must arrive in the order 2,
    // 4.
    EXPECT_THAT(claims, UnorderedElementsAre("2 receipt of unknown to the service", "4 receipt of paid late"));
    EXPECT_THAT(Store().confirmed, ElementsAre("delivered", "new", "new"));
    EXPECT_THAT(Store().consumed, ElementsAre("delivered"));
}

TEST_F(Restoring, OldPurchasesAreListedUntilTheServiceKnowsThem) {
    Start();
    AnswerWith({OrderOf(1, OrderStatus::Claimed, "bound")});
    // "bound" is known to the service by its store id, and "new" names an order, so neither is
    // listed. "old" has no link to an order and remains as a legacy purchase.
    Store().held = {Held("bound", "", ""), Held("old", "", ""), Held("new", "5", "")};
    SignIn();
    RestoreOrdersResult restored = Play(Payments().RestoreOrders()).Unwrap();
    EXPECT_THAT(StoreIds(restored), ElementsAre("old"));
    EXPECT_TRUE(restored.Orders.at(0).Received);

    AnswerWith({});
    restored = Play(Payments().RestoreOrders()).Unwrap();
    EXPECT_THAT(StoreIds(restored), ElementsAre("old"));
    // Two restores were asked for, but the store's history was requested once: the game remembers
    // it.
    EXPECT_EQ(Store().historyRequests, 1);
    Store().Answer(PayState::Fail);  // Makes the game forget the store's history.
    Play(Payments().RestoreOrders());
    EXPECT_EQ(Store().historyRequests, 2);
}

TEST_F(Restoring, UnshippedOrdersAreClaimedTogether) {
    StartSignedIn();
    // Waits until the restore after the sign-in has asked for the orders. Otherwise, it could claim the new order.
    PlayUntil([&] { return road.CountRequests(ListOrder) == 1; });
    Buy();
    PayOnThePage();
    EXPECT_EQ(Play(Payments().ListUnclaimedOrder()).Unwrap().size(), 1u);
    const auto claimed = Play(Payments().ClaimUnShippedOrders()).Unwrap();
    ASSERT_EQ(claimed.size(), 1u);
    EXPECT_THAT(delivered, ElementsAre(claimed[0].Id));
    // The first call claimed the one paid order, so a second call finds nothing and succeeds with
    // an empty list.
    EXPECT_THAT(Play(Payments().ClaimUnShippedOrders()).Unwrap(), IsEmpty());
    EXPECT_EQ(Play(Payments().QueryOrder(claimed[0].Id)).Unwrap()->Status, OrderStatus::Claimed);
    EXPECT_EQ(Play(Payments().QueryOrder(77)).Error().Error, QueryOrderErrorKind::UnknownError);
}

TEST_F(Restoring, GoodsThatComeAfterASignOutAreNotTheNextPlayers) {
    StartSignedIn();
    Buy();
    PayOnThePage();
    // The claim is under way but not waited for, so the sign-out comes before its reply is
    // handled. The caller still gets the order, but OnPurchaseResolved is not raised for it.
    const auto claiming = Payments().ClaimUnShippedOrders();
    app->Manager().Logout();
    ASSERT_EQ(Play(claiming).Unwrap().size(), 1u);
    EXPECT_THAT(delivered, IsEmpty());
}

}  // namespace order_restore_test
