#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "online/payments/payment_messages.h"
#include "server/calls/server_call.h"
#include "server/payments/shop.h"

// A row of the orders table: all columns, in the table's order.
struct StoredOrder {
    int64_t id = 0, player = 0;
    std::string sku, iapId;
    int quantity = 0, charged = 0;
    PaymentService::OrderStatus status{};
    int64_t createdAt = 0;
    std::optional<std::string> payment, pageDigest;
    RECORD(StoredOrder, id, player, sku, iapId, quantity, charged, status, createdAt, payment, pageDigest)
};

// The player's orders, the oldest first. An order that was not paid within a day has expired.
std::vector<StoredOrder> OrdersOfPlayer(PlayerCall& call);

// Refuses an id that is not an order of the player.
StoredOrder FindOrder(PlayerCall& call, int64_t id);

StoredOrder PlaceOrder(PlayerCall& call, const SkuRow& sku, int quantity);
void SetStatus(ServerCall& call, StoredOrder& order, PaymentService::OrderStatus status);

// Makes a key for the order's checkout page. Closes the pages of the player's other unpaid orders.
std::string NewCheckoutKey(ServerCall& call, const StoredOrder& order);
std::optional<StoredOrder> FindOrderOfPage(ServerCall& call, std::string_view key);
void MarkPaid(ServerCall& call, StoredOrder& order);
