#pragma once

#include <optional>
#include <string>
#include <vector>

#include "online/platform/agents/sdk_agent.h"
#include "online/platform/agents/store_manager_iap.h"

// Stands for a store: it takes the player's payment for an order of the service, which alone decides what was paid. All
// answers are raised on the hub's SdkCallback, and none comes inside the call that it answers. What a store does not
// offer has the neutral answer that stands here.
class BasePayAgent : public SdkAgent {
public:
    explicit BasePayAgent(AgentHost& hub);

    // First, for each order: what the store wants to have sent to the service with it.
    virtual Task<PrePayResult> callPrePayInfo(PrePayExtraInfo product);

    // Begins the payment itself. Its outcome is raised as `onPay`.
    virtual void callPay(const std::string& orderId, const std::string& productId, const std::string& productName,
                         int price, const std::string& extra) = 0;

    // Ends a payment of which the store may never hear again, as cancelled. False where it has a window of its own.
    virtual bool GiveUpPayment() { return false; }

    // The service has delivered the order: the store may forget it.
    virtual void callConfirmPaySuccess(const std::string& thirdPartyOrderId) = 0;
    virtual void callConsumeChannelOrder(const std::string& /*thirdOrderId*/) {}
    virtual void callConsumeAllOrders() {}

    // What was paid, and not yet consumed.
    virtual Task<std::vector<ParamPay>> callGetHistoryOrders(std::string extra);
    virtual void callSaveOrder2KeyChain(const std::vector<CacheOrderInfo>& /*orders*/) {}
    virtual void callShowHistoryOrder(const std::vector<std::string>& /*records*/) {}

    // Asks for the prices of these products, and once more whenever the store has started anew.
    virtual void callRequestProductInfo(const std::vector<ProductRequestInfo>& requests);
    virtual void callRequestProductInfo(ConsumeType /*type*/, const std::vector<std::string>& /*ids*/) {}
    virtual Task<ProductPrices> callGetMetaProductsInfo();

    virtual void callSetExtra(const std::string& /*payType*/) {}  // Of what is on sale: "GooglePlay".
    virtual std::string GetExtraData() { return ""; }

    // The store's answers. One that cannot be read ends its payment as unknown, unless it has failed anyway.
    virtual void recvPaySuccess(const std::string& arg) { RaisePay(ConvertArgToPurchaseInfo(arg), PayState::Success); }
    virtual void recvPayFail(const std::string& arg) { RaisePay(ConvertArgToPurchaseInfo(arg), PayState::Fail); }
    virtual void recvPayCancel(const std::string& arg) { RaisePay(ConvertArgToPurchaseInfo(arg), PayState::Cancel); }
    virtual void recvPayUnknown(const std::string& arg) { RaisePay(ConvertArgToPurchaseInfo(arg), PayState::Unknown); }
    virtual void recvRestoreOrder(const std::string& arg);
    virtual void recvHistoryOrders(const std::string& /*orderList*/) {}
    virtual void recvInitProductInfos(const std::string& arg) = 0;
    virtual void recvProductInfoSuccess(const std::string& /*arg*/) {}
    virtual void recvProductInfoFail(const std::string& /*arg*/) {}

    // Nullopt for a text that cannot be read.
    virtual std::optional<ParamPay> ConvertArgToPurchaseInfo(const std::string& arg) = 0;
    virtual std::vector<ProductInfoIAP> ArgToProductInfos(const std::string& /*arg*/) { return {}; }

protected:
    void RaisePay(const std::optional<ParamPay>& order, PayState state);

    // In the next frame, for a payment that cannot begin or of which nothing more will be heard.
    Task<> RaisePayLater(std::string orderId, PayState state, std::string reason);

    std::optional<std::vector<ProductRequestInfo>> requestInfoCaches;
};

// A store that can bring back what was paid for and never delivered.
class ISdkRestore {
public:
    virtual ~ISdkRestore() = default;

    virtual void callRestoreAllUnConsumeProducts(const std::string& extra) = 0;
    virtual void callRestoreOrder(const ParamPay& order) = 0;
};

class EmptyPayAgent : public BasePayAgent {
public:
    using BasePayAgent::BasePayAgent;

    bool SdkInited() const override { return true; }

    void callPay(const std::string&, const std::string&, const std::string&, int, const std::string&) override {}
    void callConfirmPaySuccess(const std::string&) override {}
    std::optional<ParamPay> ConvertArgToPurchaseInfo(const std::string&) override { return std::nullopt; }
    void recvInitProductInfos(const std::string&) override {}
};

// Passes every call on to its counterpart, which answers with "ORDER;PRODUCT;EXTRA".
class AndroidPayAgent : public BasePayAgent {
public:
    using BasePayAgent::BasePayAgent;

    void callPay(const std::string& orderId, const std::string& productId, const std::string& productName, int price,
                 const std::string& extra) override;
    void callConfirmPaySuccess(const std::string& thirdPartyOrderId) override;

    using BasePayAgent::callRequestProductInfo;
    void callRequestProductInfo(ConsumeType type, const std::vector<std::string>& ids) override;
    void recvInitProductInfos(const std::string& arg) override;
    void recvProductInfoFail(const std::string& arg) override;

    std::optional<ParamPay> ConvertArgToPurchaseInfo(const std::string& arg) override;
};
