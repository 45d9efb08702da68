#pragma once

#include <optional>
#include <string>

#include "online/payments/order_restore.h"
#include "online/payments/sku_catalogue.h"
#include "online/platform/agents/sdk_callback.h"

namespace Accounts {
class CommonUiUtil;
}

namespace PaymentService {

// Purchases for money. Each has an order, a payment in the store and a claim for the goods.
class Payment : public Owner {
public:
    explicit Payment(Scope& app, bool disableLoadingScreen = false);
    ~Payment() { EndOwned(); }

    Task<ListSkuResult> ListSku() { return _catalogue.ListSku(); }
    Task<ListSkuResult> ListSkuInitPayment() const { return _catalogue.ListSkuInitPayment(); }

    // Fails if the check for minors forbids the price.
    Task<PurchaseResult> Purchase(Guid skuId, int quantity, double price);
    // Only one purchase runs at a time. Cancels the earlier one if it waits for a web page, otherwise the new one.
    Task<PurchaseResult> Purchase(Guid skuId, int quantity);

    Task<ClaimOrderResult> ClaimOrder(int64_t orderId, std::string extra) {
        return _orders.ClaimOrder(orderId, std::move(extra));
    }
    Task<ListOrderResult> ListOrder() { return _orders.ListOrder(); }
    Task<ListUnclaimedOrderResult> ListUnclaimedOrder() { return _orders.ListUnclaimedOrder(); }
    Task<ClaimUnShippedOrdersResult> ClaimUnShippedOrders() { return _orders.ClaimUnShippedOrders(); }
    Task<QueryOrderResult> QueryOrder(int64_t orderId) const { return _orders.QueryOrder(orderId); }
    Task<RestoredOrderResult> RestoreOrders() { return _restore.RestoreOrders(); }

    // The order's goods have arrived. This device stores the order until ConfirmOrder is called.
    Event<Order>& OnPurchaseResolved() { return _orders.OnPurchaseResolved; }
    void ConfirmOrder(const Order& order) { _orders.ConfirmOrder(order); }

private:
    using PayAnswer = SdkCallback::PayAnswer;
    static constexpr int ClaimAttempts = 15;

    struct NativePayment {
        int64_t orderId = 0;
        const BasePayAgent* store = nullptr;
    };

    using NativePurchaseResult = Result<OrderBook::PaidOrder, Failure<PurchaseErrorKind>>;

    // Stops waiting for the web page of the current purchase. False if it has none.
    bool GiveUpPage();

    // Runs a purchase with the three steps below. An exception in a step ends the purchase.
    Task<PurchaseResult> Buy(Guid skuId, int quantity);
    Task<PurchaseResult> CreateOrder(PurchaseRequest request) const;
    Task<NativePurchaseResult> CallNativePurchase(OwnerRef player, BasePayAgent& store, Order order);
    Task<PurchaseResult> ClaimPatiently(OwnerRef player, OrderBook::PaidOrder paid, int mostAttempts = ClaimAttempts);

    // Returns the step's result. Throws SignedOut if the player's session has ended.
    template <typename T>
    Task<T> WhileSignedIn(OwnerRef player, Task<T> step);

    void OnPay(const PayAnswer& answer);
    Task<> ClaimLatePayment(OrderBook::PaidOrder paid);
    Task<> OnSignedIn();
    void ShowLoading(float mostSeconds);
    void HideLoading();

    Scope& _app;
    const bool _disableLoadingScreen;
    MainThread& _mainThread;
    Accounts::CommonUiUtil& _ui;
    const PayClient _client;
    SkuCatalogue _catalogue;
    OrderBook _orders;
    OrderRestore _restore;

    bool _isPurchasing = false;
    std::optional<NativePayment> _paying;
    int64_t _visitedPage = 0;  // The order that is being claimed after a visit to its web page. 0 if there is none.
    int64_t _givenUpPage = 0;
    Event<PayAnswer> _paid;
    Event<> _purchaseEnded;
};

}  // namespace PaymentService
