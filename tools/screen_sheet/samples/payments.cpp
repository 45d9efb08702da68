/*
 * Fills the order history and the choice of payment ways, each with a full and an empty sample.
 */
#include <string>
#include <vector>

#include "meta/windows/payments/order_history_panel.h"
#include "meta/windows/payments/ping_xx_pay_way_panel.h"
#include "screen_sheet/samples/sample_lists.h"

namespace {

void ListPayments(Object& screen) {
    std::vector<LocalOrderInfo> orders;
    for (int i = 0; i < 9; ++i) {
        LocalOrderInfo& order = orders.emplace_back();
        // The ids start just above 2^53, where a double can't hold every whole number. As text
        // they keep all digits.
        order.orderId = std::to_string(9007199254740993 + i);
        // Orders 0, 3 and 6 are battle passes; the others alternate between diamond1 and diamond2.
        order.productName = i % 3 ? "com.pandrel.vellaro.diamond" + std::to_string(i % 3) : "battlepass0";
        // Each order is one day later than the one before, counted in milliseconds.
        order.timeTick = 1'700'000'000'000 + i * 86'400'000LL;
        // Only orders 1 and 5 are unpaid.
        order.isPayed = i % 4 != 1;
    }
    screen.Get<OrderHistoryPanel>()->Init(orders);
}

void ListNoPayments(Object& screen) { screen.Get<OrderHistoryPanel>()->Init({}); }
// The argument combines three separate bits, while the next sample passes none.
void OfferWallets(Object& screen) { screen.Get<PingXXPayWayPanel>()->Init(1 + 2 + 4); }
void OfferNoWallet(Object& screen) { screen.Get<PingXXPayWayPanel>()->Init(0); }

}  // namespace

SampleList PaymentSamples() {
    return {
        {"OrderHistoryPanel", ListPayments},
        {"OrderHistoryPanel:empty", ListNoPayments},
        {"PingXXPayWayPanel", OfferWallets},
        {"PingXXPayWayPanel:none", OfferNoWallet},
    };
}
