#pragma once

#include <optional>
#include <string>

#include "online/platform/agents/sdk_agent.h"

// Stands for a store. The classes of the stores enter themselves in the AgentLinker.
class BasePayAgent : public SdkAgent {
public:
    explicit BasePayAgent(AgentHost& hub) : SdkAgent(hub) {
        Accept("recvInitProductInfos", &BasePayAgent::recvInitProductInfos);
    }

    virtual void callPay(const std::string& orderId, const std::string& productId, const std::string& productName,
                         int price, const std::string& extra) = 0;
    virtual void callConfirmPaySuccess(const std::string& orderId) = 0;
    virtual void callConsumeAllOrders() {}

    virtual std::optional<ParamPay> ConvertArgToPurchaseInfo(const std::string& arg) = 0;
    virtual void recvInitProductInfos(const std::string& arg) = 0;
};

// Of a store that can bring back what was paid for and never delivered.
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
