#pragma once

#include <optional>
#include <string>
#include <utility>
#include <variant>
#include <vector>

#include "online/platform/agents/pay_agents.h"

class AgentLinker;

// Registers the stores' agents. Call it before the hub is made.
void AddStorePayAgents(AgentLinker& linker);

// Opens a payment page in the browser. If there is no browser, tells the player and returns false.
bool OpenCheckoutPage(Scope& app, const std::string& page);

struct StoreTraits {
    // Where a value comes from: the hub's user info, or a method of the native agent.
    using RoleText = const SdkAgents::UserInfo::Text& (SdkAgents::UserInfo::*)() const;
    using Source = std::variant<RoleText, const char*>;

    const char* className;
    // Values to send with each order. The store defines the keys.
    std::vector<std::pair<const char*, Source>> prePay = {};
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

// A store whose windows cover the game. A success is reported once the player is back.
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

// A store with several wallets. The player first chooses one.
class PingXXPayAgent : public AndroidPayAgent {
public:
    using AndroidPayAgent::AndroidPayAgent;

    Task<PrePayResult> callPrePayInfo(PrePayExtraInfo product) override;
};

// This store cannot restore earlier payments, and throws if asked to.
class HuaWeiOVSPayAgent : public AndroidPayAgent, public ISdkRestore {
public:
    using AndroidPayAgent::AndroidPayAgent;

    void callRestoreAllUnConsumeProducts(const std::string& extra) override;
    void callRestoreOrder(const ParamPay& order) override;
};

// Opens the page that the build's settings name, but never learns whether the player has paid there.
class PayerMaxPayAgent : public BasePayAgent {
public:
    using BasePayAgent::BasePayAgent;

    void callPay(const std::string& orderId, const std::string& productId, const std::string& productName, int price,
                 const std::string& extra) override;
    void callConfirmPaySuccess(const std::string& thirdPartyOrderId) override;
    std::optional<ParamPay> ConvertArgToPurchaseInfo(const std::string&) override { return std::nullopt; }
    void recvInitProductInfos(const std::string&) override {}
};
