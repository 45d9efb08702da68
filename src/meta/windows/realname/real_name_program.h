#pragma once

#include <cstdint>
#include <optional>
#include <set>
#include <string>

#include "engine/base/scope.h"
#include "engine/task/event.h"
#include "engine/task/task.h"
#include "online/payments/payment_messages.h"
#include "online/payments/real_name_state_manager.h"

// Brings the identity check into the game: what it is told of the device, the windows that answer it, and its start.
// The app has one. Where the check is switched off it opens nothing, and asks the server for its settings alone.
class RealNameProgram : public Owner {
public:
    explicit RealNameProgram(Scope& app) : _app(app) {}

    // Once, in the first scene.
    void InitCommon();

    // Once the services stand. What an earlier start has fetched counts until it is fetched anew.
    void LoadSettings();

    // For the player who has signed in. For a known adult, and where the check is switched off, it waits for nobody.
    // Others wait for the server, but never for long: then what this device knows counts.
    Task<> Start(std::string uid);

    // Whether he may go on. While he is asked who he is, or may not play now, he can't.
    bool LetsPlay() const;

    Event<> OpenDebugWindow;  // For testers, where the settings ask for it.

private:
    Task<> FetchSettings();
    void TakeOverSettings();
    void Init();
    void ConnectWindows();
    void FollowEvents();
    void GuardPurchases();
    Task<PaymentService::CheckCanPurchase> CanPurchase(double price);
    Task<bool> CountOrders();
    void AddPurchase(const PaymentService::Order& order);
    void ImportTexts();
    void ExplainRules();
    void ShowRealNameWindow(const std::string& calledFrom);
    void ReportChild();
    Task<> Ask();
    void EndAccount();

    Scope& _app;
    bool _isInitCommon = false;
    bool _isInit = false;
    std::optional<Task<>> _fetching;
    std::optional<std::string> _startedFor;
    std::set<int64_t> _countedOrders;
};
