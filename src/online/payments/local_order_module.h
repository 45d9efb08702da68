#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/scope.h"
#include "engine/task/task.h"
#include "online/platform/agents/agent_parameters.h"

class DataHelper;
class MainThread;
class WallClock;

struct LocalOrderInfo {
    std::string orderId, productName;
    int64_t timeTick = 0;  // When the payment was begun, in milliseconds since 1970.
    bool isPayed = false, isPending = false;
    RECORD(LocalOrderInfo, orderId, productName, timeTick, isPayed, isPending)
};

// Not used by the game yet. The payments that were begun on this device, for the player to look at.
class LocalOrderModule : public Owner {
public:
    // Throws if the stored payments cannot be read at the moment.
    explicit LocalOrderModule(Scope& app);

    bool Enable() const { return true; }
    const std::vector<LocalOrderInfo>& Orders() const { return _orders; }  // The oldest first.
    const LocalOrderInfo* GetOrder(std::string_view id) const;

    void StartPay(const ParamPay& payment);
    void ConfirmOrder(const ParamPay& payment);
    void CheckOrder(const std::string& /*orderId*/) {}  // Reserved for stores that report on an order.
    void RestorePendingOrders();
    void Save() const;

    void ShowHistoryOrders();

    // The payment that is being made. RestorePayingOrders clears it soon after the game has regained the focus.
    std::optional<ParamPay> payingOrder;
    void RestorePayingOrders(bool isFocus);

    static int64_t ConvertDateTimeToJava(DateTimeOffset time) { return time.UnixMilliseconds(); }

private:
    std::vector<LocalOrderInfo> Load() const;
    Task<> ForgetPayingOrder(int returns);

    Scope& _app;
    const DataHelper& _files;
    const WallClock& _clock;
    MainThread& _mainThread;
    std::vector<LocalOrderInfo> _orders;
    int _returns = 0;  // Counts how often the game has lost or regained the focus.
};
