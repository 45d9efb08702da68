#pragma once

#include "engine/task/task.h"
#include "online/platform/agents/pay_records.h"

// How payments ask for their windows, which stand in `meta` and lend themselves to the app's scope.
class PaymentWindows {
public:
    virtual ~PaymentWindows() = default;

    // Which wallet the player pays with. A window that ends without an answer counts as a no.
    virtual Task<PrePayResult> ChoosePayWay() = 0;

    virtual void ShowHistoryOrders() = 0;
};
