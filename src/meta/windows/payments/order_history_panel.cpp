/*
 * Fills a scrolling list with one row per local payment order, or shows a notice in its place when
 * there are none. Init rebuilds the rows from a template, and each row keeps its order's id so
 * that its check button can later ask LocalOrderModule about that order.
 */
#include "meta/windows/payments/order_history_panel.h"

#include "engine/app/app.h"
#include "engine/base/log.h"
#include "engine/template/templates.h"
#include "engine/time/wall_clock.h"
#include "sim/data/localization.h"

void OrderHistoryPanel::Init(const std::vector<LocalOrderInfo>& orders) {
    content->DestroyChildren();
    reader->SetActive(!orders.empty());
    notice->SetActive(orders.empty());
    for (const LocalOrderInfo& order : orders)
        GetScope().Need<Templates>().Instantiate("OrderItem", *content)->Get<OrderItem>()->Setup(order);
}

OrderItem& OrderItem::Setup(const LocalOrderInfo& order) {
    _orderId = order.orderId;
    OrderIdText->SetText(order.orderId);
    DateText->SetText(FormatDateTime(GetTime(order.timeTick), "%Y-%m-%d %H:%M:%S"));
    ProductNameText->SetText(order.productName);
    StateText->SetText(GetScope().Need<Localization>().Translate(order.isPayed ? "支付成功" : "支付失败"));
    // A paid order shows DoneButton and an unpaid one shows CheckButton, so exactly one of the two
    // is active.
    DoneButton->SetActive(order.isPayed);
    CheckButton->GetObject().SetActive(!order.isPayed);
    return *this;
}

DateTime OrderItem::GetTime(int64_t milliseconds) const {
    return GetScope().Need<WallClock>().InZone(DateTimeOffset::FromUnixMilliseconds(milliseconds)).Local();
}

void OrderItem::OnClickCheckOrder() {
    LogInfo("OnClick_CheckOrder : {}", _orderId);
    GetScope().Need<App>().Get<LocalOrderModule>().CheckOrder(_orderId);
}
