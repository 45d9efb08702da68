#pragma once

#include "engine/task/task.h"
#include "online/platform/agents/pay_records.h"

// Opens the payment windows. Implemented by PaymentPanels.
class PaymentWindows {
public:
    virtual ~PaymentWindows() = default;

    // Asks the player which wallet to pay with. Closing the window cancels the payment.
    virtual Task<PrePayResult> ChoosePayWay() = 0;

    virtual void ShowHistoryOrders() = 0;
};
