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

// Connects the identity check to the game: the device's data, the check's windows, and its start. If the check is
// switched off, it opens no window, and only asks the server for its settings.
class RealNameProgram : public Owner {
public:
    explicit RealNameProgram(Scope& app) : _app(app) {}

    // Call it in the first scene. Further calls do nothing.
    void InitCommon();

    // Call it when the services are ready. The settings of an earlier start are used until new ones arrive.
    void LoadSettings();

    // Starts the check for the player who has signed in. Returns at once for a known adult, or if the check is switched
    // off. Other players wait for the server, but only for seconds: then the device's own records count.
    Task<> Start(std::string uid);

    // Whether the player may go on. False while he is asked for his identity, or may not play now.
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
