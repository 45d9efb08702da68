#include "server/payments/orders.h"

#include "engine/random/guid.h"
#include "online/services/error_messages.h"
#include "server/calls/refusal.h"
#include "server/calls/secrets.h"

using PaymentService::OrderStatus;

namespace {

StoredOrder AsOfNow(const ServerCall& call, StoredOrder order) {
    const bool isDue = call.now >= order.createdAt + SecondsInADay;
    if (isDue && order.status == OrderStatus::Placed) order.status = OrderStatus::Expired;
    return order;
}

}  // namespace

std::vector<StoredOrder> OrdersOfPlayer(PlayerCall& call) {
    auto orders = call.db.All<StoredOrder>("SELECT * FROM orders WHERE player = ? ORDER BY id", call.player);
    for (StoredOrder& order : orders) order = AsOfNow(call, std::move(order));
    return orders;
}

StoredOrder FindOrder(PlayerCall& call, int64_t id) {
    auto order = call.db.One<StoredOrder>("SELECT * FROM orders WHERE id = ? AND player = ?", id, call.player);
    if (!order) throw Refusal(CommonErrorCodes::NOT_FOUND, "there is no such order");
    return AsOfNow(call, std::move(*order));
}

StoredOrder PlaceOrder(PlayerCall& call, const SkuRow& sku, int quantity) {
    return call.db
        .One<StoredOrder>(
            "INSERT INTO orders (player, sku, iap_id, quantity, charged, status, created_at) "
            "VALUES (?, ?, ?, ?, ?, ?, ?) RETURNING *",
            call.player, sku.id.ToString(), sku.iap_id, quantity, sku.price * quantity, OrderStatus::Placed, call.now)
        .value();
}

void SetStatus(ServerCall& call, StoredOrder& order, OrderStatus status) {
    call.db.Run("UPDATE orders SET status = ? WHERE id = ?", status, order.id);
    order.status = status;
}

std::string NewCheckoutKey(ServerCall& call, const StoredOrder& order) {
    std::string key = NewSecret();
    call.db.Run("UPDATE orders SET page_digest = NULL WHERE player = ? AND status = ?", order.player,
                OrderStatus::Placed);
    call.db.Run("UPDATE orders SET page_digest = ? WHERE id = ?", DigestOfSecret(key), order.id);
    return key;
}

std::optional<StoredOrder> FindOrderOfPage(ServerCall& call, std::string_view key) {
    auto order = call.db.One<StoredOrder>("SELECT * FROM orders WHERE page_digest = ?", DigestOfSecret(key));
    if (order) order = AsOfNow(call, std::move(*order));
    return order;
}

void MarkPaid(ServerCall& call, StoredOrder& order) {
    order.payment = Guid::NewGuid().ToString();
    call.db.Run("UPDATE orders SET payment = ? WHERE id = ?", order.payment, order.id);
    SetStatus(call, order, OrderStatus::Paid);
}
