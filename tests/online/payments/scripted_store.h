/*
 * Stands in for a platform's pay agent, with plain members in place of an SDK. A test fills
 * prePay, prices and held with what the store shall return, and reads in the other members what
 * the game asked for. Paying is split in two: callPay only records the request, and the game
 * learns the outcome when the test calls Answer, which reports through the hub's OnPay callback.
 */
#pragma once

#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

#include "online/platform/agents/agent_linker.h"
#include "online/platform/agents/pay_agents.h"
#include "online/platform/kit/config/game_config.h"

// A platform's store that takes money whenever the test says so.
class ScriptedStore : public BasePayAgent {
public:
    using BasePayAgent::BasePayAgent;

    struct Payment {
        std::string orderId, productId, extra;
    };

    // The name has to match the agent that SellThrough selects in the config.
    static void Install(Scope& app) { app.Get<AgentLinker>().Add<ScriptedStore>("GooglePlayPayAgent"); }
    static void SellThrough(GameConfig& config) {
        config.Distro.PayTypes = {{"GooglePlay"}};
        PayAgentConfig agent;
        agent.universalType = UniversalSdkType::GooglePlay;
        agent.vantorAgent = VantorPayAgent::GooglePlayPayAgent;
        config.Distro.BuildConfig.payAgentConfigs = {agent};
    }

    // Answers the game, even if it has not asked for money.
    void Answer(PayState state, const std::string& orderId = "", const std::string& extra = "") {
        // Only the order id and the extra text are filled in; the other fields of ParamPay keep
        // their defaults.
        ParamPay payment;
        payment.orderId = orderId;
        payment.extra = extra;
        Hub.Callback.OnPay(payment, state, this);
    }

    PrePayResult prePay;
    ProductPrices prices{.isOk = true};
    // Consuming an order does not remove it from here, so the next history request returns it
    // again unless the test erases it.
    std::vector<ParamPay> held;  // Paid, but not yet consumed.

    std::optional<Payment> asked;  // The last payment that the game requested.
    std::vector<ProductRequestInfo> products;
    std::string payType;
    std::vector<std::string> confirmed, consumed;
    bool isDeaf = false;  // Whether confirming and consuming orders throws.
    int priceRequests = 0, historyRequests = 0;

    bool SdkInited() const override { return true; }
    Task<PrePayResult> callPrePayInfo(PrePayExtraInfo) override { co_return prePay; }
    void callPay(const std::string& orderId, const std::string& productId, const std::string&, int,
                 const std::string& extra) override {
        asked = {orderId, productId, extra};
    }
    void callConfirmPaySuccess(const std::string& id) override { Hear(confirmed, id); }
    void callConsumeChannelOrder(const std::string& id) override { Hear(consumed, id); }
    Task<std::vector<ParamPay>> callGetHistoryOrders(std::string) override {
        ++historyRequests;
        co_return held;
    }
    using BasePayAgent::callRequestProductInfo;
    // Replaces the list, so products shows the latest request and not a sum of them.
    void callRequestProductInfo(const std::vector<ProductRequestInfo>& requests) override { products = requests; }
    Task<ProductPrices> callGetMetaProductsInfo() override {
        ++priceRequests;
        co_return prices;
    }
    void callSetExtra(const std::string& type) override { payType = type; }
    std::optional<ParamPay> ConvertArgToPurchaseInfo(const std::string&) override { return std::nullopt; }
    void recvInitProductInfos(const std::string&) override {}

private:
    // Throws before the id is stored, so confirmed and consumed list only the calls that
    // succeeded.
    void Hear(std::vector<std::string>& ids, const std::string& id) const {
        if (isDeaf) throw std::runtime_error("the store is deaf");
        ids.push_back(id);
    }
};
