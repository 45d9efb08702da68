#pragma once

#include "engine/time/date_time.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/text/label.h"
#include "online/payments/local_order_module.h"
#include "view/ui/framework/screens/eui_base_view.h"

// The payments that were begun on this device. Not used by the game yet.
class OrderHistoryPanel : public EUIBaseView {
public:
    Ref<Object> reader, content;  // The scroll view, and the parent of its rows.
    Ref<Object> notice;           // Shown when there are no rows.

    void Init(const std::vector<LocalOrderInfo>& orders);

    RECORD_OF_BASE(OrderHistoryPanel, EUIBaseView, reader, content, notice)
};

class OrderItem : public Component {
public:
    Ref<Label> OrderIdText, DateText, ProductNameText, StateText;
    Ref<Button> CheckButton;
    Ref<Object> DoneButton;

    OrderItem& Setup(const LocalOrderInfo& order);

    // Converts Unix time to the local time on the device.
    DateTime GetTime(int64_t milliseconds) const;

    RECORD(OrderItem, OrderIdText, DateText, ProductNameText, StateText, CheckButton, DoneButton)
    HANDLERS(OrderItem, OnClickCheckOrder)

private:
    void OnClickCheckOrder();

    std::string _orderId;
};
