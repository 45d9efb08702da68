#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/record/wire_json.h"

ENUM(ConsumeType, Consumable, UnConsumable, Subscription);

struct ProductRequestInfo {
    std::string id;  // The product's id in the store.
    ConsumeType consumeType = ConsumeType::Consumable;
    Guid skuId;
};

struct MetaProductInfo {
    std::string id, price, isoCurrencyCode;  // `price` is without the currency: "1.99".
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

// `Extra` is sent with the order. PayWayOptionType is Cancel if the player has cancelled.
struct PrePayResult {
    std::optional<std::string> Extra = {};
    ::PayWayOptionType PayWayOptionType = ::PayWayOptionType::Select;
};

struct PingppExtra {
    std::optional<std::string> Channel, ClientIp;
    RECORD(PingppExtra, Channel, ClientIp)
};

// Why GooglePlayPayAgent reports a successful payment as failed. Stored as JSON in the payment's `extra`.
struct PurchaseFailDetail {
    std::string Reason;
    int ErrorCode = 0;
    RECORD(PurchaseFailDetail, Reason, ErrorCode)
};

// A store payment that StoreOrderCache keeps until it is confirmed.
struct CacheOrderInfo {
    std::string ProductId, ThirdPartyOrderId, PurchaseToken, OrderId;
    DateTimeOffset Created_at;
    std::string Extra;
    RECORD(CacheOrderInfo, ProductId, ThirdPartyOrderId, PurchaseToken, OrderId, Created_at, Extra)
};
