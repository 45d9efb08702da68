#pragma once

#include "engine/base/scope.h"
#include "engine/task/event.h"
#include "online/payments/payment_windows.h"

// Shows the payment windows in front of any scene.
class PaymentPanels : public PaymentWindows, public Owner {
public:
    explicit PaymentPanels(Scope& app);

    Task<PrePayResult> ChoosePayWay() override;
    void ShowHistoryOrders() override;

private:
    int OfferedPayWays() const;

    Scope& _app;
    Event<PrePayResult> _payWayChosen;
};
