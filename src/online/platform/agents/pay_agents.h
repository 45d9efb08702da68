#pragma once

#include <optional>
#include <string>
#include <vector>

#include "online/platform/agents/sdk_agent.h"
#include "online/platform/agents/store_manager_iap.h"

// A store that takes payments for orders. Their results are raised later, on the hub's SdkCallback.
class BasePayAgent : public SdkAgent {
public:
    explicit BasePayAgent(AgentHost& hub);

    // Called before each order is created. The result's `Extra` is sent to the service with the order.
    virtual Task<PrePayResult> callPrePayInfo(PrePayExtraInfo product);

    // Starts the payment. Its result is raised as `onPay`.
    virtual void callPay(const std::string& orderId, const std::string& productId, const std::string& productName,
                         int price, const std::string& extra) = 0;

    // Cancels the open payment if its result may never come. Otherwise does nothing and returns false.
    virtual bool GiveUpPayment() { return false; }

    // The first two tell the store that the service has delivered the order.
    virtual void callConfirmPaySuccess(const std::string& thirdPartyOrderId) = 0;
    virtual void callConsumeChannelOrder(const std::string& /*thirdOrderId*/) {}
    virtual void callConsumeAllOrders() {}

    // Returns the earlier payments that the store reports.
    virtual Task<std::vector<ParamPay>> callGetHistoryOrders(std::string extra);
    virtual void callSaveOrder2KeyChain(const std::vector<CacheOrderInfo>& /*orders*/) {}
    virtual void callShowHistoryOrder(const std::vector<std::string>& /*records*/) {}

    // Call it with the products on sale, before callGetMetaProductsInfo.
    virtual void callRequestProductInfo(const std::vector<ProductRequestInfo>& requests);
    virtual void callRequestProductInfo(ConsumeType /*type*/, const std::vector<std::string>& /*ids*/) {}
    virtual Task<ProductPrices> callGetMetaProductsInfo();

    virtual void callSetExtra(const std::string& /*payType*/) {}  // The goods' payment type, such as "GooglePlay".
    virtual std::string GetExtraData() { return ""; }

    // The first four raise the result of a payment. A success whose details can't be read counts as unknown.
    virtual void recvPaySuccess(const std::string& arg) { RaisePay(ConvertArgToPurchaseInfo(arg), PayState::Success); }
    virtual void recvPayFail(const std::string& arg) { RaisePay(ConvertArgToPurchaseInfo(arg), PayState::Fail); }
    virtual void recvPayCancel(const std::string& arg) { RaisePay(ConvertArgToPurchaseInfo(arg), PayState::Cancel); }
    virtual void recvPayUnknown(const std::string& arg) { RaisePay(ConvertArgToPurchaseInfo(arg), PayState::Unknown); }
    virtual void recvRestoreOrder(const std::string& arg);
    virtual void recvHistoryOrders(const std::string& /*orderList*/) {}
    virtual void recvInitProductInfos(const std::string& arg) = 0;
    virtual void recvProductInfoSuccess(const std::string& /*arg*/) {}
    virtual void recvProductInfoFail(const std::string& /*arg*/) {}

    // Nullopt if the text can't be read.
    virtual std::optional<ParamPay> ConvertArgToPurchaseInfo(const std::string& arg) = 0;
    virtual std::vector<ProductInfoIAP> ArgToProductInfos(const std::string& /*arg*/) { return {}; }

protected:
    void RaisePay(const std::optional<ParamPay>& order, PayState state);

    // Raises the result in the next frame, for a payment that can't start or won't get an answer.
    Task<> RaisePayLater(std::string orderId, PayState state, std::string reason);

    std::optional<std::vector<ProductRequestInfo>> requestInfoCaches;
};

// Asks a store to restore earlier payments.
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

// Forwards payments and requests for prices to its counterpart. A payment's result is "ORDER;PRODUCT;EXTRA".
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
