/*
 * Sends each payment call either to the store or to a checkout page in the browser, depending on
 * the last callSetExtra. The page gives no result of its own, so regaining focus counts as
 * success. Two fields track this: callPay sets _orderOnPage and _isAwaited when the page opens,
 * OnFocusRegained ends the waiting, and callConfirmPaySuccess forgets the order.
 */
#include "online/payments/agents/global_aggregation_agent.h"

#include <utility>

#include "engine/app/app.h"
#include "engine/base/log.h"
#include "online/payments/agents/store_pay_agents.h"
#include "online/platform/kit/storage/json_helper.h"

namespace {

struct CheckoutPage {
    std::string redirectUrl;  // Contains the key that opens the order: never log it.
    RECORD(CheckoutPage, redirectUrl)
};

}  // namespace

GlobalAggregationAgent::GlobalAggregationAgent(AgentHost& hub) : GooglePlayPayAgent(hub) {
    hub.app.Get<EventBus>().Listen<ON_FOCUS_REGAINED>(*this, [this] { OnFocusRegained(); });
}

void GlobalAggregationAgent::callPay(const std::string& orderId, const std::string& productId,
                                     const std::string& productName, int price, const std::string& extra) {
    // Forgets an earlier page's order even when this payment goes to the store; otherwise the next
    // return to the game would report the old one.
    _orderOnPage.clear();
    if (!_isPayerMax) return GooglePlayPayAgent::callPay(orderId, productId, productName, price, extra);
    const std::string page = JsonHelper::ToJsonOrDefault(extra, CheckoutPage()).redirectUrl;
    if (page.empty()) {
        LogWarning("服务器返回的重定向URL为空！！！ Order {}", orderId);
        RaisePayLater(orderId, PayState::Fail, "the order has no page to pay on");
        return;
    }
    _isAwaited = OpenCheckoutPage(Hub.app, page);
    if (!_isAwaited) return void(RaisePayLater(orderId, PayState::Fail, "no browser opens the page"));
    // Set only once the page is open, so returning to the game after a failed start reports
    // nothing.
    _orderOnPage = orderId;
}

bool GlobalAggregationAgent::GiveUpPayment() {
    // Clearing the flag while reading it lets a payment be cancelled only once. _orderOnPage
    // stays, so OnFocusRegained still reports the order if the player comes back.
    if (!std::exchange(_isAwaited, false)) return false;
    RaisePayLater(_orderOnPage, PayState::Cancel, "the player buys something else");
    return true;
}

void GlobalAggregationAgent::callConfirmPaySuccess(const std::string& thirdPartyOrderId) {
    // Store purchases must be confirmed to the store, while a page's order only has to be
    // forgotten here. Once it is, regaining focus no longer reports it.
    if (!_isPayerMax) return GooglePlayPayAgent::callConfirmPaySuccess(thirdPartyOrderId);
    if (!_isAwaited) _orderOnPage.clear();  // While _isAwaited, OnFocusRegained still needs it.
}

Task<std::vector<ParamPay>> GlobalAggregationAgent::callGetHistoryOrders(std::string extra) {
    // The store's history does not cover page payments, so these use the base agent's answer.
    return _isPayerMax ? BasePayAgent::callGetHistoryOrders(extra) : GooglePlayPayAgent::callGetHistoryOrders(extra);
}

void GlobalAggregationAgent::callRequestProductInfo(const std::vector<ProductRequestInfo>& requests) {
    if (!_isPayerMax) GooglePlayPayAgent::callRequestProductInfo(requests);
}

void GlobalAggregationAgent::recvInitProductInfos(const std::string& arg) {
    if (!_isPayerMax) GooglePlayPayAgent::recvInitProductInfos(arg);
}

Task<ProductPrices> GlobalAggregationAgent::callGetMetaProductsInfo() {
    return _isPayerMax ? BasePayAgent::callGetMetaProductsInfo() : GooglePlayPayAgent::callGetMetaProductsInfo();
}

void GlobalAggregationAgent::OnFocusRegained() {
    // Empty when no page was opened or its order is already confirmed. Until then, each return
    // reports the same order again.
    if (_orderOnPage.empty()) return;
    _isAwaited = false;
    ParamPay payment;
    payment.orderId = _orderOnPage;
    RaisePay(payment, PayState::Success);
}
