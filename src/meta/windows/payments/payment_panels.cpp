/*
 * Opens the payment windows on the canvas that the view manager keeps, and turns the closing of
 * the pay way panel into the result of a task. ChoosePayWay reads the offered flags from the SDK
 * configuration, hands them to the panel, and passes the panel's answer on through one shared
 * event.
 */
#include "meta/windows/payments/payment_panels.h"

#include <string>

#include "engine/base/log.h"
#include "engine/template/register_all.h"
#include "engine/text/numbers.h"
#include "meta/meta_components.h"
#include "meta/windows/payments/order_history_panel.h"
#include "meta/windows/payments/ping_xx_pay_way_panel.h"
#include "online/platform/kit/config/sdk_config_manager.h"
#include "view/ui/framework/screens/eui_view_manager.h"

void RegisterPaymentWindows(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<OrderHistoryPanel, OrderItem, PingXXPayWayPanel>(components, handlers);
}

PaymentPanels::PaymentPanels(Scope& app) : _app(app) { app.Lend<PaymentWindows>(*this); }

// Asks the player how he wants to pay. An open panel closes first, and its caller gets Cancel.
Task<PrePayResult> PaymentPanels::ChoosePayWay() {
    auto& views = _app.Need<EUIViewManager>();
    const auto panel = views.ShowUIView<PingXXPayWayPanel>("PingXXPayWayPanel", views.KeptCanvas());
    panel->Init(OfferedPayWays());
    panel->closing.Listen(*this, [this, panel] {
        // If the reference is empty by the time the panel closes, the caller still gets a result,
        // namely Cancel.
        _payWayChosen.Raise(panel ? panel->answer : PrePayResult{.PayWayOptionType = PayWayOptionType::Cancel});
    });
    // Taken only after ShowUIView, because closing an older panel raises this same event; a task
    // taken earlier would receive that panel's result.
    return _payWayChosen.Next();
}

void PaymentPanels::ShowHistoryOrders() {
    auto& views = _app.Need<EUIViewManager>();
    const std::vector<LocalOrderInfo>& orders = _app.Get<LocalOrderModule>().Orders();
    views.ShowUIView<OrderHistoryPanel>("OrderHistoryPanel", views.KeptCanvas())->Init(orders);
}

int PaymentPanels::OfferedPayWays() const {
    std::string setting;
    if (const GameConfig* game = _app.Need<SdkConfigManager>().FindGameConfig()) {
        for (const PayAgentConfig& agent : game->Distro.BuildConfig.payAgentConfigs) {
            const std::string* payWay = agent.sdkParams.Find("payway");
            // The loop does not stop at a match, so the last matching agent with a payway entry
            // decides.
            if (agent.vantorAgent == VantorPayAgent::PingXXPayAgent && payWay) setting = *payWay;
        }
    }
    int payWays = 0;
    // Missing or unreadable text is an error. A readable 0 only warns, and the panel then shows
    // its notice.
    if (setting.empty() || !TypeParse::TryParse(setting, payWays))
        LogError("PingXX未配置需要支持的Payway,请在中台配置面板选择需要的PayWay");
    else if (payWays == 0)
        LogWarning("PingXX配置中未选择任何支付方式，请检查是否正确");
    return payWays;
}
