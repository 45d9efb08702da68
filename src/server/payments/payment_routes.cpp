#include "server/payments/payment_routes.h"

#include <fmt/format.h>

#include "online/services/error_messages.h"
#include "server/backend/iap_goods.h"
#include "server/payments/orders.h"

namespace PaymentService {
namespace {

constexpr int MostAtOnce = 99;

SKUType TypeOf(const IapConfig& offer) { return offer.consumable ? SKUType::Consumable : SKUType::OneTime; }

std::string ItemConfigOf(const std::string& iapId) { return WriteJson(GenericItemConfig{iapId, iapId}, PlainJson); }

Order Describe(const ServerCall& call, const Shop& shop, const StoredOrder& order) {
    Order described{.Id = order.id,
                    .Created_at = DateTimeOffset::FromUnixSeconds(order.createdAt),
                    .Sku_id = Guid::Parse(order.sku).value(),
                    .Player_id = order.player,
                    .Currency = Shop::Currency,
                    .Charged = order.charged,
                    .Status = order.status,
                    .Payload = ItemConfigOf(order.iapId),
                    .Third_party_order_id = order.payment};
    if (const SkuRow* sku = shop.Find(described.Sku_id)) described.Sku_name = call.Say(sku->name);
    if (const auto* offer = shop.tables.Get<IapConfig>().Find(order.iapId)) described.Sku_type = TypeOf(*offer);
    return described;
}

template <typename IsListed>
ListOrderReply DescribeOrders(PlayerCall& call, const Shop& shop, IsListed isListed) {
    ListOrderReply reply;
    for (const StoredOrder& order : OrdersOfPlayer(call)) {
        if (isListed(order)) reply.Orders.push_back(Describe(call, shop, order));
    }
    return reply;
}

ListSKUReply ListSkus(PlayerCall& call, const Shop& shop) {
    ListSKUReply reply;
    for (const SkuRow& sku : shop.skus) {
        if (!shop.IsOnSale(sku)) continue;
        reply.Skus.push_back({.Id = sku.id,
                              .Type = TypeOf(shop.OfferOf(sku.iap_id)),
                              .Name = call.Say(sku.name),
                              .Price = sku.price,
                              .Loc_price = PriceText(sku.price),
                              .Item_config = ItemConfigOf(sku.iap_id),
                              .Pay_type = PayType::PayerMax});
    }
    return reply;
}

// The player's order of this item that he can still pay or claim.
std::optional<StoredOrder> FindOpenOrder(PlayerCall& call, const SkuRow& sku) {
    for (StoredOrder& order : OrdersOfPlayer(call)) {
        const bool isOpen = order.status == OrderStatus::Placed || order.status == OrderStatus::Paid;
        if (isOpen && order.iapId == sku.iap_id) return std::move(order);
    }
    return std::nullopt;
}

struct CheckoutExtra {
    std::string redirectUrl;
    RECORD(CheckoutExtra, redirectUrl)
};

PurchaseReply BeginPurchase(PlayerCall& call, const Shop& shop, const PurchaseRequest& request) {
    const SkuRow* sku = shop.Find(request.Sku_id);
    if (!sku || !shop.IsOnSale(*sku)) throw Refusal(CommonErrorCodes::NOT_FOUND, "there is no such SKU");
    const IapConfig& offer = shop.OfferOf(sku->iap_id);
    if (request.Qty < 1 || request.Qty > (offer.consumable ? MostAtOnce : 1))
        throw Refusal::Invalid("it is not sold in this quantity");
    if (HasBought(Player(call, shop.tables), offer))
        throw Refusal(CommonErrorCodes::ALREADY_EXISTS, "it is bought already");

    std::optional<StoredOrder> order;
    if (!offer.consumable) order = FindOpenOrder(call, *sku);
    if (!order) order = PlaceOrder(call, *sku, request.Qty);
    const std::string page = fmt::format("{}{}?key={}", call.Origin(), CheckoutPath, NewCheckoutKey(call, *order));
    Order described = Describe(call, shop, *order);
    described.Extra = WriteJson(CheckoutExtra{page}, PlainJson);
    return {std::move(described)};
}

void Deliver(Player& player, const Shop& shop, StoredOrder& order) {
    const IapConfig& offer = shop.OfferOf(order.iapId);
    const bool isOwned = HasBought(player, offer);
    if (!isOwned) GrantGoods(player, offer, order.quantity);
    SetStatus(player.call, order, isOwned ? OrderStatus::Refunded : OrderStatus::Claimed);
}

// Ignores the caller's proof of payment, because the server has seen the payment itself.
ClaimReply ClaimOrder(PlayerCall& call, const Shop& shop, const ClaimRequest& request) {
    StoredOrder order = FindOrder(call, request.Order_id);
    if (order.status == OrderStatus::Claimed)
        throw Refusal(OrderAlreadyClaimed, "it is claimed already",
                      {{"Third_party_order_id", order.payment.value_or("")}});
    if (order.status == OrderStatus::New || order.status == OrderStatus::Placed)
        throw Refusal(OrderNotClaimable, "it is not paid yet");
    if (order.status != OrderStatus::Paid) throw Refusal(OrderClosed, "it is closed");

    Player player(call, shop.tables);
    Deliver(player, shop, order);
    player.Save();
    return {Describe(call, shop, order)};
}

// An order is skipped while its offer is missing from the tables.
ListOrderReply ClaimPaidOrders(PlayerCall& call, const Shop& shop) {
    ListOrderReply reply;
    std::vector<StoredOrder> orders = OrdersOfPlayer(call);
    std::erase_if(orders, [&](const StoredOrder& order) {
        return order.status != OrderStatus::Paid || !shop.tables.Get<IapConfig>().Find(order.iapId);
    });
    if (orders.empty()) return reply;

    Player player(call, shop.tables);
    for (StoredOrder& order : orders) {
        Deliver(player, shop, order);
        if (order.status == OrderStatus::Claimed) reply.Orders.push_back(Describe(call, shop, order));
    }
    player.Save();
    return reply;
}

}  // namespace
}  // namespace PaymentService

void AddPaymentRoutes(Router& router, const Shop& shop) {
    using namespace PaymentService;
    Routes routes(router, PaymentJson, CommonErrorCodes::INVALID_INPUT);
    routes.SignedIn(ListSKU, [&shop](PlayerCall& call, const ListSKURequest&) { return ListSkus(call, shop); });
    routes.SignedIn(ListOrder, [&shop](PlayerCall& call, const ListOrderRequest&) {
        return DescribeOrders(call, shop, [](const StoredOrder&) { return true; });
    });
    routes.SignedIn(ListUnshippedOrders, [&shop](PlayerCall& call) {
        return DescribeOrders(call, shop, [](const StoredOrder& order) { return order.status == OrderStatus::Paid; });
    });
    routes.SignedIn(ClaimUnshippedOrders, [&shop](PlayerCall& call) { return ClaimPaidOrders(call, shop); });
    routes.SignedIn(Purchase, [&shop](PlayerCall& call, const PurchaseRequest& request) {
        return BeginPurchase(call, shop, request);
    });
    routes.SignedIn(QueryOrder, [&shop](PlayerCall& call, const QueryOrderRequest& request) {
        return QueryOrderReply{Describe(call, shop, FindOrder(call, request.Order_id))};
    });
    routes.SignedIn(Claim,
                    [&shop](PlayerCall& call, const ClaimRequest& request) { return ClaimOrder(call, shop, request); });
    AddCheckoutPage(routes, shop);
}
