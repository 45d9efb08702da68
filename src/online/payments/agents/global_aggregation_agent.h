#pragma once

#include <string>
#include <vector>

#include "online/payments/agents/google_play_pay_agent.h"

// Takes payments in its store, or on a page in the browser. The page does not tell whether the player has paid, so when
// he comes back, the order is reported as paid and the service checks it.
class GlobalAggregationAgent : public GooglePlayPayAgent {
public:
    explicit GlobalAggregationAgent(AgentHost& hub);

    void callSetExtra(const std::string& payType) override { _isPayerMax = payType != "GooglePlay"; }

    void callPay(const std::string& orderId, const std::string& productId, const std::string& productName, int price,
                 const std::string& extra) override;
    bool GiveUpPayment() override;
    void callConfirmPaySuccess(const std::string& thirdPartyOrderId) override;
    Task<std::vector<ParamPay>> callGetHistoryOrders(std::string extra) override;

    using GooglePlayPayAgent::callRequestProductInfo;
    void callRequestProductInfo(const std::vector<ProductRequestInfo>& requests) override;
    void recvInitProductInfos(const std::string& arg) override;
    Task<ProductPrices> callGetMetaProductsInfo() override;

private:
    void OnFocusRegained();

    bool _isPayerMax = false;
    std::string _orderOnPage;  // The order whose payment page was opened last. Empty once it is delivered.
    bool _isAwaited = false;   // True until an answer for that order was raised.
};
