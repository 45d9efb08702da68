#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/record/wire_json.h"

// What a payment and a store's agent tell each other, beside ParamPay.

ENUM(ConsumeType, Consumable, UnConsumable, Subscription);

// A product whose price the store is to tell.
struct ProductRequestInfo {
    std::string id;  // The store's own.
    ConsumeType consumeType = ConsumeType::Consumable;
    Guid skuId;
};

struct MetaProductInfo {
    std::string id, price, isoCurrencyCode;  // The price as the player reads it: "1.99".
};

template <typename T>
struct IResult {
    bool isOk = false;
    std::string extra = "";
    std::optional<T> Data = {};
};
using ProductPrices = IResult<std::vector<MetaProductInfo>>;

struct PrePayExtraInfo {
    std::string ProductId;
    Guid SkuId;
};

enum class PayWayOptionType { Select, Cancel };

// What is to be sent along when the order is made, or the player's no.
struct PrePayResult {
    std::optional<std::string> Extra = {};
    ::PayWayOptionType PayWayOptionType = ::PayWayOptionType::Select;
};

// The wallet that the player has chosen.
struct PingppExtra {
    std::optional<std::string> Channel, ClientIp;
    RECORD(PingppExtra, Channel, ClientIp)
};

// Stands in the `extra` of a payment that has failed.
struct PurchaseFailDetail {
    std::string Reason;
    int ErrorCode = 0;
    RECORD(PurchaseFailDetail, Reason, ErrorCode)
};

// What was paid in the store, and belongs to no order of the service yet.
struct CacheOrderInfo {
    std::string ProductId, ThirdPartyOrderId, PurchaseToken, OrderId;
    DateTimeOffset Created_at;
    std::string Extra;
    RECORD(CacheOrderInfo, ProductId, ThirdPartyOrderId, PurchaseToken, OrderId, Created_at, Extra)
};
