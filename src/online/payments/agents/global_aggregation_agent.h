#pragma once

#include <string>
#include <vector>

#include "online/payments/agents/google_play_pay_agent.h"

// Takes payments in the store or on a web page. For a web page, it reports success when the player comes back to the
// game, even if he has not paid.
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
    std::string _orderOnPage;  // The order to report as paid when the player returns to the game. Can be empty.
    bool _isAwaited = false;   // True while the payment of _orderOnPage has no result yet.
};
