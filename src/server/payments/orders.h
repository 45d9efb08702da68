#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "online/payments/payment_messages.h"
#include "server/calls/server_call.h"
#include "server/payments/shop.h"

// An order as it is kept, with the columns of its table in their order.
struct StoredOrder {
    int64_t id = 0, player = 0;
    std::string sku, iapId;
    int quantity = 0, charged = 0;
    PaymentService::OrderStatus status{};
    int64_t createdAt = 0;
    std::optional<std::string> payment;
    RECORD(StoredOrder, id, player, sku, iapId, quantity, charged, status, createdAt, payment)
};

// The player's orders, the oldest first. One that was not paid within a day has expired.
std::vector<StoredOrder> OrdersOfPlayer(PlayerCall& call);

// Refuses what is not an order of the player.
StoredOrder FindOrder(PlayerCall& call, int64_t id);

StoredOrder PlaceOrder(PlayerCall& call, const SkuRow& sku, int quantity);
void SetStatus(ServerCall& call, StoredOrder& order, PaymentService::OrderStatus status);

// Only the last order that a player has begun can be paid: a game judges each purchase by what was bought before it, so
// no earlier one may follow. The key of its page is known only to whoever has placed the order.
std::string NewCheckoutKey(ServerCall& call, const StoredOrder& order);
std::optional<StoredOrder> FindOrderOfPage(ServerCall& call, std::string_view key);
void MarkPaid(ServerCall& call, StoredOrder& order);
