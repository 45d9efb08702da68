#pragma once

#include <optional>
#include <string>
#include <utility>
#include <variant>
#include <vector>

#include "online/platform/agents/pay_agents.h"

class AgentLinker;

// Makes the agents of all stores known to the hub that is made next.
void AddStorePayAgents(AgentLinker& linker);

// For stores that take payments in the browser. Without a browser it tells the player so, and returns false.
bool OpenCheckoutPage(Scope& app, const std::string& page);

// What sets a store apart from the others. store_pay_agents.cpp lists them.
struct StoreTraits {
    // What the hub knows of the player, or what the agent's counterpart answers to a method.
    using RoleText = const SdkAgents::UserInfo::Text& (SdkAgents::UserInfo::*)() const;
    using Source = std::variant<RoleText, const char*>;

    const char* className;
    std::vector<std::pair<const char*, Source>> prePay = {};  // What it wants to know with each order, by its keys.
    bool tellsHistory = false;
};

class StorePayAgent : public AndroidPayAgent {
public:
    StorePayAgent(AgentHost& hub, StoreTraits traits) : AndroidPayAgent(hub), _traits(std::move(traits)) {}

    std::string ClassName() const override { return _traits.className; }

    Task<PrePayResult> callPrePayInfo(PrePayExtraInfo product) override;
    Task<std::vector<ParamPay>> callGetHistoryOrders(std::string extra) override;
    void recvHistoryOrders(const std::string& orderList) override;

private:
    std::optional<std::string> ValueOf(const StoreTraits::Source& source) const;

    const StoreTraits _traits;
    Event<std::vector<ParamPay>> _historyOrders;
};

// A store whose windows lie over the game, so a success is told once the player is back.
class Game4399PayAgent : public StorePayAgent {
public:
    explicit Game4399PayAgent(AgentHost& hub);

    void callConsumeAllOrders() override { Call("callConsumeAllOrders"); }
    void callShowHistoryOrder(const std::vector<std::string>& records) override;

    void recvPaySuccess(const std::string& arg) override;
    void recvProductInfoFail(const std::string& arg) override;
    void recvLoopOrder(const std::string& thirdOrderId) { Call("callLoopOrder", thirdOrderId); }

private:
    void TellSuccesses();

    std::vector<std::string> _successes;
};

// A store of several wallets, of which the player first chooses one.
class PingXXPayAgent : public AndroidPayAgent {
public:
    using AndroidPayAgent::AndroidPayAgent;

    Task<PrePayResult> callPrePayInfo(PrePayExtraInfo product) override;
};

// This store cannot bring back what was paid earlier, and says so.
class HuaWeiOVSPayAgent : public AndroidPayAgent, public ISdkRestore {
public:
    using AndroidPayAgent::AndroidPayAgent;

    void callRestoreAllUnConsumeProducts(const std::string& extra) override;
    void callRestoreOrder(const ParamPay& order) override;
};

// Opens the page that the build names, and hears nothing of what happens there.
class PayerMaxPayAgent : public BasePayAgent {
public:
    using BasePayAgent::BasePayAgent;

    void callPay(const std::string& orderId, const std::string& productId, const std::string& productName, int price,
                 const std::string& extra) override;
    void callConfirmPaySuccess(const std::string& thirdPartyOrderId) override;
    std::optional<ParamPay> ConvertArgToPurchaseInfo(const std::string&) override { return std::nullopt; }
    void recvInitProductInfos(const std::string&) override {}
};
