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

// Connects the identity check to the game.
class RealNameProgram : public Owner {
public:
    explicit RealNameProgram(Scope& app) : _app(app) {}

    // Call it in the first scene. Further calls do nothing.
    void InitCommon();

    // Call it when the services are ready.
    void LoadSettings();

    // Starts the check for the signed-in player. Stops waiting for the server after some seconds.
    Task<> Start(std::string uid);

    // Whether the player may go on: Start has ended, and the game's own identity check lets him play now.
    bool LetsPlay() const;

    Event<> OpenDebugWindow;  // For testers. Raised if the settings ask for it.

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
