#include <filesystem>
#include <future>
#include <string>
#include <vector>

#include "engine/base/log.h"
#include "online/payments/payment_messages.h"
#include "server/backend/backend_fixture.h"
#include "sim/data/tables/config_file.h"

namespace payment_routes_test {

using namespace PaymentService;
using testing::HasSubstr;
using testing::Not;

constexpr int InvalidInput = 1, NotFound = 2, AlreadyExists = 3;
const std::string SmallPack = "com.pandrel.vellaro.diamond0", Pass = "com.pandrel.vellaro.battlepass0";

class Payments : public BackendFixture {
protected:
    SKU Find(const std::string& iapId) const {
        for (const SKU& sku : client.Call(ListSKU).Value().Skus) {
            if (sku.Item_config->find(iapId) != std::string::npos) return sku;
        }
        throw std::runtime_error("not on sale: " + iapId);
    }

    TypedAnswer<PurchaseReply> Buy(const std::string& iapId, int quantity = 1) const {
        return client.Call(Purchase, {Find(iapId).Id, quantity});
    }

    static std::string PageOf(const Order& order) {
        const std::string& extra = order.Extra.value();
        const std::string start = R"({"redirectUrl":")";
        EXPECT_THAT(extra, testing::StartsWith(start));
        return extra.substr(start.size(), extra.size() - start.size() - 2);
    }

    // Pays as the player would in a browser, which has no token.
    RawAnswer Pay(const Order& order) const { return NewClient().Post(PageOf(order), ""); }

    Order BuyAndPay(const std::string& iapId) const {
        const Order order = Buy(iapId).Value().Order.value();
        EXPECT_THAT(Pay(order).body, HasSubstr("is paid"));
        return order;
    }

    int ClaimError(int64_t order) const { return client.Call(Claim, {order}).Error(); }
    OrderStatus StatusOf(int64_t order) const { return client.Call(QueryOrder, {order}).Value().Order->Status; }
};

TEST_F(Payments, AnOrderIsPaidOnItsPageAndItsGoodsComeOnce) {
    std::string log;
    const LogTap tap([&](LogLevel, std::string_view line) { log.append(line).append("\n"); });

    const int before = Assets().DiamondCount;
    const SKU sku = Find(SmallPack);
    EXPECT_EQ(sku.Name, "30 diamonds");
    EXPECT_EQ(sku.Loc_price, "XTS 0.99");
    EXPECT_EQ(sku.Pay_type, PaymentService::PayType::PayerMax);

    const Order order = client.Call(Purchase, {sku.Id, 1, "anything"}).Value().Order.value();
    EXPECT_EQ(order.Status, OrderStatus::Placed);
    EXPECT_EQ(order.Charged, 99);
    EXPECT_EQ(ClaimError(order.Id), OrderNotClaimable);

    const std::string page = PageOf(order), key = page.substr(page.find("key=") + 4);
    EXPECT_THAT(NewClient().Get(page).body, HasSubstr("Nothing is charged"));
    EXPECT_EQ(ClaimError(order.Id), OrderNotClaimable);  // Opening the page does not pay the order.
    EXPECT_THAT(Pay(order).body, HasSubstr("is paid"));
    EXPECT_THAT(Pay(order).body, HasSubstr("is paid"));
    EXPECT_EQ(NewClient().Post("/checkout?key=guessed", "").status, 404);

    const RawClient other = NewPlayer("Bob");
    EXPECT_EQ(other.Call(Claim, {order.Id}).Error(), NotFound);
    EXPECT_EQ(other.Call(QueryOrder, {order.Id}).Error(), NotFound);
    EXPECT_TRUE(other.Call(ClaimUnshippedOrders).Value().Orders.empty());

    const Order claimed = client.Call(Claim, {order.Id, "receipt"}).Value().Order.value();
    EXPECT_EQ(claimed.Status, OrderStatus::Claimed);
    EXPECT_EQ(Assets().DiamondCount, before + 30);
    const Errors::ErrorResponse again = client.Call(Claim, {order.Id}).Refused();
    EXPECT_EQ(again.Error, OrderAlreadyClaimed);
    EXPECT_EQ(again.Errordetails.At("Third_party_order_id"), claimed.Third_party_order_id);
    EXPECT_EQ(Assets().DiamondCount, before + 30);
    EXPECT_EQ(Buy(SmallPack).Error(), AlreadyExists);

    EXPECT_THAT(AllRows(), Not(HasSubstr(key)));
    EXPECT_THAT(log, HasSubstr("POST /checkout 200"));
    for (const std::string& secret : {key, client.token, std::string("receipt")})
        EXPECT_THAT(log, Not(HasSubstr(secret)));
}

TEST_F(Payments, TwentyClaimsAtOnceBringTheGoodsOnce) {
    const int before = Assets().DiamondCount;
    const Order order = BuyAndPay(SmallPack);
    std::vector<std::future<int>> claims;
    for (int i = 0; i < 20; ++i)
        claims.push_back(std::async(std::launch::async, [&, all = i % 4 == 0] {
            return all ? int(client.Call(ClaimUnshippedOrders).Value().Orders.size())
                       : int(client.Call(Claim, {order.Id}).status == 200);
        }));
    int succeeded = 0;
    for (std::future<int>& claim : claims) succeeded += claim.get();
    EXPECT_EQ(succeeded, 1);
    EXPECT_EQ(Assets().DiamondCount, before + 30);
}

TEST_F(Payments, AThingIsSoldOnceHoweverItIsPaidFor) {
    const int before = Assets().DiamondCount;
    EXPECT_EQ(ClaimError(BuyAndPay(SmallPack).Id), Accepted);
    EXPECT_EQ(Call(UserPaymentApi::FakePurchase, {SmallPack}).Error(), int(ErrorKind::IAP_ALREADY_PURCHASED));
    EXPECT_EQ(Assets().DiamondCount, before + 30);

    const Order late = BuyAndPay("com.pandrel.vellaro.diamond1");
    EXPECT_EQ(Call(UserPaymentApi::FakePurchase, {"com.pandrel.vellaro.diamond1"}).Error(), Accepted);
    EXPECT_EQ(client.Call(Claim, {late.Id}).Value().Order->Status, OrderStatus::Refunded);
    EXPECT_EQ(ClaimError(late.Id), OrderClosed);
    EXPECT_EQ(Assets().DiamondCount, before + 30 + 80);

    EXPECT_EQ(ClaimError(BuyAndPay(Pass).Id), Accepted);
    EXPECT_EQ(Call(UserPaymentApi::FakePurchase, {Pass}).Error(), int(ErrorKind::IAP_ALREADY_PURCHASED));
}

TEST_F(Payments, AnOrderWhoseReplyWasLostGoesOnInsteadOfASecondOne) {
    const Order lost = Buy(SmallPack).Value().Order.value(), order = Buy(SmallPack).Value().Order.value();
    EXPECT_EQ(order.Id, lost.Id);
    EXPECT_EQ(Pay(lost).status, 404);
    EXPECT_EQ(Pay(order).status, 200);
    EXPECT_EQ(Buy(SmallPack).Value().Order->Status, OrderStatus::Paid);

    EXPECT_EQ(client.Call(ListUnshippedOrders).Value().Orders.at(0).Id, order.Id);
}

TEST_F(Payments, OnlyTheOrderThatWasBegunLastCanBePaid) {
    const Order left = Buy(SmallPack).Value().Order.value(), paid = BuyAndPay("com.pandrel.vellaro.diamond1"),
                last = Buy(Pass).Value().Order.value();
    EXPECT_EQ(NewPlayer("Bob").Call(Purchase, {Find(Pass).Id, 1}).Error(), Accepted);
    EXPECT_EQ(Pay(left).status, 404);
    EXPECT_EQ(StatusOf(left.Id), OrderStatus::Placed);
    for (const Order& order : {paid, last}) EXPECT_THAT(Pay(order).body, HasSubstr("is paid"));
}

TEST_F(Payments, OnlyUnpaidOrdersExpire) {
    const Order paid = BuyAndPay(Pass), unpaid = Buy(SmallPack).Value().Order.value();
    server.clock.Advance(std::chrono::hours(24));
    EXPECT_EQ(StatusOf(unpaid.Id), OrderStatus::Expired);
    EXPECT_THAT(Pay(unpaid).body, HasSubstr("is closed"));
    EXPECT_EQ(ClaimError(unpaid.Id), OrderClosed);
    EXPECT_NE(Buy(SmallPack).Value().Order->Id, unpaid.Id);
    EXPECT_EQ(client.Call(ClaimUnshippedOrders).Value().Orders.at(0).Id, paid.Id);
    EXPECT_EQ(StatusOf(paid.Id), OrderStatus::Claimed);
    EXPECT_EQ(client.Call(ListOrder).Value().Orders.size(), 3u);
}

TEST_F(Payments, AnOfferThatHasLeftTheTablesHoldsUpNoOtherOrder) {
    const Order gone = BuyAndPay(SmallPack), other = BuyAndPay(Pass);
    server.Sql("UPDATE orders SET iap_id = 'gone' WHERE id = " + std::to_string(gone.Id));
    const std::vector<Order> claimed = client.Call(ClaimUnshippedOrders).Value().Orders;
    ASSERT_EQ(claimed.size(), 1u);
    EXPECT_EQ(claimed[0].Id, other.Id);
    EXPECT_EQ(StatusOf(gone.Id), OrderStatus::Paid);
}

TEST_F(Payments, RefusalsHaveTheNumbersOfTheService) {
    const std::string sku = Find(SmallPack).Id.ToString();
    const auto buy = [&](const std::string& body) { return client.Request("POST", Purchase.path, body).Error(); };
    EXPECT_EQ(buy(R"({"sku_id":")" + sku + R"(","qty":2})"), InvalidInput);
    EXPECT_EQ(buy(R"({"sku_id":")" + sku + R"(","qty":0})"), InvalidInput);
    EXPECT_EQ(buy(R"({"sku_id":")" + sku + R"("})"), InvalidInput);
    EXPECT_EQ(buy(R"({"sku_id":"' OR 1","qty":1})"), InvalidInput);
    EXPECT_EQ(buy(R"({"sku_id":"00000000-0000-0000-0000-000000000000","qty":1})"), NotFound);
    EXPECT_EQ(ClaimError(-1), NotFound);
    EXPECT_EQ(NewClient().Call(ListSKU).status, 401);
}

TEST_F(Payments, WhatIsUsedUpIsSoldOnlyForTests) {
    const TemporaryFolder folder;
    for (const char* table : {"env_config.json", "map_generator_config.json", "terrain_config.json"})
        std::filesystem::create_symlink(PackedDataFolder() / table, folder / table);
    ConfigFile file = ReadConfigFile(PackedDataFolder() / "Common.json");
    std::string offers = file.Find("iap_config")->content;
    offers.replace(offers.find("\"consumable\":false"), 18, "\"consumable\":true");  // Changes the small pack.
    file.config_list.push_back({.config_key = "iap_config", .content = offers});
    WriteConfigFile(folder / "Common.json", file);
    server.RestartWith([&](ServerSettings& settings) { settings.tables = folder / "Common.json"; });
    EXPECT_THROW(Find(SmallPack), std::runtime_error);

    server.RestartWithTestCalls();
    const int before = Assets().DiamondCount;
    EXPECT_EQ(Buy(SmallPack, 100).Error(), InvalidInput);
    const Order first = Buy(SmallPack, 99).Value().Order.value();
    EXPECT_EQ(first.Charged, 99 * 99);
    EXPECT_THAT(Pay(first).body, HasSubstr("99 × 30 diamonds"));
    const Order second = BuyAndPay(SmallPack);
    EXPECT_EQ(client.Call(ClaimUnshippedOrders).Value().Orders.size(), 2u);
    EXPECT_EQ(Assets().DiamondCount, before + 100 * 30);
    EXPECT_NE(first.Id, second.Id);
}

}  // namespace payment_routes_test
