/*
 * Describes what the payment service and the game exchange. The records hold the fields of the
 * JSON bodies, and the operations at the end tie a request and a reply type to an HTTP method and
 * a path. PayClient passes these operations to its calls, and PaymentJson sets how the numbers are
 * written. Orders from the replies then travel through the purchase and restore code, where Status
 * decides the next step.
 */
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/record/wire_json.h"
#include "online/services/operation.h"

namespace PaymentService {

// 64-bit integers are sent as text, so that no reader loses digits in a double.
inline constexpr JsonDialect PaymentJson = [] {
    // Changes a copy, so WireJson stays as it is for other users. A double would turn the id
    // 9007199254740993 into 9007199254740992.
    JsonDialect dialect = WireJson;
    dialect.longsAsText = true;
    return dialect;
}();

ENUM(OrderStatus, New, Placed, Paid, Claimed, Expired, Canceled, Refunded);
ENUM(SKUType, OneTime, Consumable, Subscription);
// Counting starts at 1, so the initial value 0 of SKU::Pay_type stands for none of these names.
ENUM(PayType, PingXX = 1, HuluXia, Steam, _4399, ShangYou, GooglePlay, AppleIAP, BiliBili, _233, XiaoMi, MoMoYu,
     HeZi4399, UC, _7723, ByteDance, KuaiShou, BaiDu, PayerMax, UPay, HuaWeiOVS);

enum PaymentErrorCodes : int {
    // The next codes follow by counting: 20002, 20003 and 20004. A name inserted in between would
    // shift those after it.
    OrderClosed = 20001,
    OrderNotClaimable,
    OrderAlreadyClaimed,  // The error's details may contain the order's Third_party_order_id.
    PurchaseNeedLogin,
};

// The JSON in SKU::Item_config and Order::Payload: the product's ids in the store and in the game.
struct GenericItemConfig {
    // Both may be missing. CallNativePurchase then gives the store an empty product id, but it
    // throws if the payload yields no record at all.
    std::optional<std::string> productId, propId;
    RECORD(GenericItemConfig, productId, propId)
};

struct SKU {
    Guid Id;
    SKUType Type{};
    std::string Name, Desc;
    int Price = 0;
    std::string Loc_price;  // The price with its currency: "USD 4.99".
    std::optional<std::string> Item_config;
    PayType Pay_type{};
    RECORD(SKU, Required(Id), Required(Type), Required(Name), Required(Desc), Required(Price), Required(Loc_price),
           Item_config, Pay_type)
};

struct Order {
    int64_t Id = 0;
    DateTimeOffset Created_at;
    Guid Sku_id;
    std::optional<std::string> Sku_name;
    SKUType Sku_type{};
    int64_t Player_id = 0;
    std::string Currency;
    int Charged = 0;
    OrderStatus Status{};
    std::optional<std::string> Extra;
    // CallNativePurchase reads the store's product id from this JSON.
    std::optional<std::string> Payload;
    std::optional<std::string> Third_party_order_id;  // The order's id in the platform's store.
    RECORD(Order, Required(Id), Required(Created_at), Sku_id, Sku_name, Sku_type, Required(Player_id),
           Required(Currency), Required(Charged), Required(Status), Extra, Payload, Third_party_order_id)
};

// Has no fields, which lets ListSKUAsync use `{}` as its default body.
struct ListSKURequest {
    RECORD(ListSKURequest)
};

struct ListSKUReply {
    std::vector<SKU> Skus;
    RECORD(ListSKUReply, Required(Skus))
};

struct ListOrderRequest {
    RECORD(ListOrderRequest)
};

struct ListOrderReply {
    std::vector<Order> Orders;
    RECORD(ListOrderReply, Required(Orders))
};

struct PurchaseRequest {
    Guid Sku_id;
    int Qty = 0;
    std::optional<std::string> Extra;
    RECORD(PurchaseRequest, Required(Sku_id), Required(Qty), Extra)
};

struct PurchaseReply {
    // The type needs its namespace here, because the member has the same name. A reply without an
    // order can be read, and CreateOrder then throws.
    std::optional<PaymentService::Order> Order;
    RECORD(PurchaseReply, Order)
};

struct QueryOrderRequest {
    int64_t Order_id = 0;
    RECORD(QueryOrderRequest, Required(Order_id))
};

struct QueryOrderReply {
    std::optional<PaymentService::Order> Order;
    RECORD(QueryOrderReply, Order)
};

struct ClaimRequest {
    int64_t Order_id = 0;
    std::optional<std::string> Claim_extra;  // What the platform's agent has reported with the payment.
    RECORD(ClaimRequest, Required(Order_id), Claim_extra)
};

struct ClaimReply {
    std::optional<PaymentService::Order> Order;
    RECORD(ClaimReply, Order)
};

// ReadingOnly marks the operations that only query, since Post is used for those as well.
inline constexpr auto ListSKU =
    Operation<ListSKURequest, ListSKUReply>(HttpMethod::Post, "/v1/Pay/ListSKU").ReadingOnly().TriedOffline();
inline constexpr auto ListOrder =
    Operation<ListOrderRequest, ListOrderReply>(HttpMethod::Post, "/v1/Pay/ListOrder").ReadingOnly().TriedOffline();
inline constexpr auto ListUnshippedOrders =
    Operation<Nothing, ListOrderReply>(HttpMethod::Post, "/v1/Pay/ListUnshippedOrders").ReadingOnly().TriedOffline();
inline constexpr auto ClaimUnshippedOrders =
    Operation<Nothing, ListOrderReply>(HttpMethod::Post, "/v1/Pay/ClaimUnshippedOrders").TriedOffline();
// Not marked ReadingOnly, because a call creates an order.
inline constexpr auto Purchase =
    Operation<PurchaseRequest, PurchaseReply>(HttpMethod::Post, "/v1/Pay/Purchase").TriedOffline();
inline constexpr auto QueryOrder =
    Operation<QueryOrderRequest, QueryOrderReply>(HttpMethod::Post, "/v1/Pay/QueryOrder").ReadingOnly().TriedOffline();
// A claim changes the order, so it is not marked ReadingOnly either. ClaimPatiently repeats it
// when needed.
inline constexpr auto Claim = Operation<ClaimRequest, ClaimReply>(HttpMethod::Post, "/v1/Pay/Claim");

}  // namespace PaymentService
