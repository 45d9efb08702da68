/*
 * Tests the client of the payment service against a scripted peer. A test sets the peer's reply,
 * runs one call to its end with app.Await, and then checks either the request as the peer received
 * it or the value or error made from the reply. The exact text matters here: paths, content types
 * and the way numbers are written are what the two sides agree on. The last test leaves the client
 * aside and checks which purchase results are shown to the player.
 */
#include "online/payments/pay_client.h"

#include <gmock/gmock.h>

#include <string>

#include "engine/device/device.h"
#include "engine/files/folders.h"
#include "online/accounts/screens/account_ui.h"
#include "online/online_app.h"
#include "online/payments/purchase_result.h"
#include "online/scripted_peer.h"
#include "sim/data/localization.h"

namespace pay_client_test {

using namespace PaymentService;
using testing::StartsWith;

// All fields that an order must have.
const std::string PlainOrder = R"({"id":"9007199254740993","created_at":"2024-05-01T08:30:00+08:00","player_id":7,)"
                               R"("currency":"XTS","charged":199,"status":2})";
// The price is written as text here, unlike "charged" in an order, and must still be read as the
// number 199.
const std::string PlainSku = R"({"id":"0f8fad5b-d9cb-469f-a165-70867728950e","type":1,"name":"a","desc":"",)"
                             R"("price":"199","loc_price":"","pay_type":21})";

struct Payments : testing::Test {
    // Joins method, target, content type and body with single spaces, so that one comparison
    // covers the whole request. A missing content type shows as "-". Needs at least one earlier
    // request.
    std::string LastRequest() const {
        const PeerRequest request = peer.Requests().back();
        return request.method + " " + request.target + " " + request.headers.First("Content-Type").value_or("-") + " " +
               request.body;
    }

    // The order of these members matters: http is built from app and peer, and client from peer
    // and http.
    ScriptedPeer peer;
    OnlineApp app;
    HttpClient http{app.Get<HttpStack>(), app.device, peer.Url("")};
    // The address ends with extra slashes on purpose. The expected targets below begin with a
    // single slash, so the client has to trim them.
    PayClient client{peer.Url("//"), http};
};

TEST_F(Payments, EachOperationHasItsForm) {
    // One reply serves every call in this test, since members that a reply type does not know are
    // ignored. It has no "order", which is why the purchase below succeeds without one.
    peer.On("", PeerAnswer::Ok(R"({"skus":[],"orders":[]})"));
    // Parsed from capital letters, but sent in small ones.
    const Guid sku = Guid::Parse("0F8FAD5B-D9CB-469F-A165-70867728950E").value();
    // The spaces at both ends are the separators that LastRequest puts in. Calls that take a
    // request send at least "{}" as JSON, and calls without one send an empty body with the longer
    // content type.
    const std::string json = " application/json ", noBody = " application/json; charset=utf-8 ";

    EXPECT_TRUE(app.Await(client.ListSKUAsync()).IsOk());
    EXPECT_EQ(LastRequest(), "POST /v1/Pay/ListSKU" + json + "{}");
    EXPECT_TRUE(app.Await(client.ListOrderAsync()).IsOk());
    EXPECT_EQ(LastRequest(), "POST /v1/Pay/ListOrder" + json + "{}");
    EXPECT_TRUE(app.Await(client.ListUnshippedOrdersAsync()).IsOk());
    EXPECT_EQ(LastRequest(), "POST /v1/Pay/ListUnshippedOrders" + noBody);
    EXPECT_TRUE(app.Await(client.ClaimUnshippedOrdersAsync()).IsOk());
    EXPECT_EQ(LastRequest(), "POST /v1/Pay/ClaimUnshippedOrders" + noBody);
    EXPECT_FALSE(app.Await(client.PurchaseAsync({sku, 2})).Unwrap().Order);
    EXPECT_EQ(LastRequest(),
              "POST /v1/Pay/Purchase" + json + R"({"sku_id":"0f8fad5b-d9cb-469f-a165-70867728950e","qty":2})");
    EXPECT_TRUE(app.Await(client.QueryOrderAsync({42})).IsOk());
    EXPECT_EQ(LastRequest(), "POST /v1/Pay/QueryOrder" + json + R"({"order_id":"42"})");
    // This id is 2^53 + 1, which a double cannot hold, so ids travel as text. An empty claim_extra
    // is sent, too, and not left out.
    EXPECT_TRUE(app.Await(client.ClaimAsync({9'007'199'254'740'993, ""})).IsOk());
    EXPECT_EQ(LastRequest(), "POST /v1/Pay/Claim" + json + R"({"order_id":"9007199254740993","claim_extra":""})");
}

TEST_F(Payments, AnOrderIsReadExactlyOrNotAtAll) {
    const auto list = [&](const std::string& order) {
        peer.On("", PeerAnswer::Ok("{\"orders\":[" + order + "]}"));
        return app.Await(client.ListOrderAsync());
    };
    const Order order = list(PlainOrder).Unwrap().Orders.at(0);
    // If the id went through a double on the way, it would end in 992 instead of 993.
    EXPECT_EQ(order.Id, 9'007'199'254'740'993);
    EXPECT_EQ(order.Player_id, 7);
    EXPECT_EQ(order.Status, OrderStatus::Paid);
    EXPECT_EQ(order.Created_at.ToString(), "2024-05-01T08:30:00+08:00");
    // Members that are missing from the reply but not required keep their defaults.
    EXPECT_EQ(order.Sku_id, Guid());
    EXPECT_FALSE(order.Third_party_order_id);

    // Each round renames one required member, so the JSON stays valid but the field is missing.
    // The quotes are part of the search text: without them, a search for id could also hit the end
    // of player_id.
    for (const std::string member : {"\"id\"", "\"created_at\"", "\"player_id\"", "\"charged\"", "\"status\""}) {
        std::string without = PlainOrder;
        without.replace(without.find(member), member.size(), "\"other\"");
        const auto reply = list(without);
        ASSERT_FALSE(reply.IsOk()) << member;
        EXPECT_THAT(reply.Error().what(), StartsWith("Could not deserialize the response body stream as "
                                                     "Pandrel.Payment.V1.ListOrderReply."));
    }
    // Cutting off the opening brace lets another member be put in front. A null is refused for
    // sku_id, although leaving it out is fine, while sku_name may be null.
    EXPECT_FALSE(list(R"({"sku_id":null,)" + PlainOrder.substr(1)).IsOk());
    EXPECT_TRUE(list(R"({"sku_name":null,)" + PlainOrder.substr(1)).IsOk());
}

TEST_F(Payments, ASkuMayHaveAPayTypeThatIsNew) {
    peer.On("", PeerAnswer::Ok("{\"skus\":[" + PlainSku + "]}"));
    const SKU sku = app.Await(client.ListSKUAsync()).Unwrap().Skus.at(0);
    EXPECT_EQ(sku.Type, SKUType::Consumable);
    EXPECT_EQ(sku.Price, 199);
    // A number without a name in the enumeration is kept as it is, so one such SKU does not make
    // the whole list unreadable.
    EXPECT_EQ(int(sku.Pay_type), 21);
    peer.On("", PeerAnswer::Ok(R"({"skus":null})"));
    // A list may be empty, but null in its place makes the reply fail.
    EXPECT_FALSE(app.Await(client.ListSKUAsync()).IsOk());
}

TEST_F(Payments, OnlyAClaimIsNotEvenTriedOffline) {
    peer.On("", PeerAnswer::Ok(R"({"skus":[]})"));
    // Names under .invalid are reserved and do not resolve, so no server could have answered this
    // claim.
    HttpClient far(app.Get<HttpStack>(), app.device, "https://pay.invalid");
    app.device.network = Reachability::None;
    const auto claim = app.Await(PayClient("", far).ClaimAsync({1}));
    EXPECT_THAT(claim.Error().what(), StartsWith("Network Unreachable"));
    EXPECT_EQ(claim.Error().Result.Error, CommonErrorCodes::NETWORK_UNREACHABLE);
    // There was no HTTP reply to take a status from, so this special code stands in its place.
    EXPECT_EQ(claim.Error().StatusCode, Errors::ApiException::NoNetwork);
}

TEST_F(Payments, OnlyWhoOwnsTheThingAlreadyIsToldSo) {
    app.Make<Localization>().LoadPacked(PackedDataFolder());
    // The language is fixed because the test compares the text that the player reads.
    app.Need<Localization>().SetLanguage(Localization::English);
    std::string shown;
    const Owner listener;
    // Messages are appended, so a message for the successful order or for SkuNotFound would make
    // the final text longer and fail the comparison.
    app.Get<Accounts::CommonUiUtil>().ShowMsgAction.Listen(
        listener, [&](const MessageRequest& message) { shown += message.msg; });
    ShowUINotification(app, Order());
    ShowUINotification(app, Failure<PurchaseErrorKind>{PurchaseErrorKind::SkuNotFound});
    ShowUINotification(app, Failure<PurchaseErrorKind>{PurchaseErrorKind::OrderAlreadyClaimed});
    EXPECT_EQ(shown, "You own this already");
}

}  // namespace pay_client_test
