#include "meta/windows/payments/payment_panels.h"

#include <gmock/gmock.h>

#include "engine/time/wall_clock.h"
#include "meta/windows/payments/order_history_panel.h"
#include "meta/windows/payments/ping_xx_pay_way_panel.h"
#include "meta/windows/windows_fixture.h"
#include "online/platform/kit/config/sdk_config_manager.h"
#include "support/expected_log.h"
#include "view/ui/framework/screens/eui_view_manager.h"

namespace payment_panels_test {

using testing::ElementsAre;

class PaymentPanelsTest : public WindowsFixture {
protected:
    Task<PrePayResult> Ask(const std::string& payWay) {
        auto& config = app.Get<SdkConfigManager>();
        config.ChooseDistribution("guest");
        PayAgentConfig agent;
        agent.vantorAgent = VantorPayAgent::PingXXPayAgent;
        if (!payWay.empty()) agent.sdkParams["payway"] = payWay;
        config.gameConfig().Distro.BuildConfig.payAgentConfigs = {agent};
        Task<PrePayResult> answer = app.Need<PaymentWindows>().ChoosePayWay();
        Wait(UntilTapsCount);
        return answer;
    }
    PingXXPayWayPanel& Panel() { return *app.Need<EUIViewManager>().GetVisibleUI<PingXXPayWayPanel>(); }
    std::vector<std::string> Ways() {
        std::vector<std::string> names;
        for (const Ref<Object>& way : Panel().Center->Children()) names.push_back(way->name);
        return names;
    }
};

TEST_F(PaymentPanelsTest, ThePlayerChoosesAmongTheWalletsOfTheDistribution) {
    auto answer = Ask("3");
    EXPECT_THAT(Ways(), ElementsAre("微信App支付", "支付宝App支付"));
    TapIn(Panel().GetObject(), "微信App支付");
    ASSERT_TRUE(answer.Done());
    EXPECT_EQ(answer.Answer().PayWayOptionType, PayWayOptionType::Select);
    EXPECT_EQ(answer.Answer().Extra, R"({"Channel":"wx","ClientIp":""})");

    answer = Ask("7");
    EXPECT_EQ(Ways().size(), 3u);
    TapIn(Panel().GetObject(), "window/close");
    ASSERT_TRUE(answer.Done());
    EXPECT_EQ(answer.Answer().PayWayOptionType, PayWayOptionType::Cancel);
    EXPECT_EQ(answer.Answer().Extra, R"({"Channel":"","ClientIp":""})");
}

TEST_F(PaymentPanelsTest, NobodyWaitsForeverForAWalletThatIsNotChosen) {
    const auto replaced = Ask("4"), open = Ask("4");
    ASSERT_TRUE(replaced.Done());
    EXPECT_EQ(replaced.Answer().PayWayOptionType, PayWayOptionType::Cancel);
    EXPECT_FALSE(open.Done());
    Panel().GetObject().Destroy();
    Wait(0.1);
    ASSERT_TRUE(open.Done());
    EXPECT_EQ(open.Answer().PayWayOptionType, PayWayOptionType::Cancel);

    const ExpectedLog unset("PingXX未配置需要支持的Payway");
    Ask("");
    EXPECT_TRUE(Panel().notice->IsActive());
}

TEST_F(PaymentPanelsTest, TheHistoryTellsWhatWasPaid) {
    auto& views = app.Need<EUIViewManager>();
    const auto panel = views.ShowUIView<OrderHistoryPanel>("OrderHistoryPanel", views.KeptCanvas());
    panel->Init({{.orderId = "1", .timeTick = 1000, .isPayed = true}, {.orderId = "2", .isPending = true}});
    const auto rows = panel->content->Children();
    ASSERT_EQ(rows.size(), 2u);
    const OrderItem &paid = *rows[0]->Get<OrderItem>(), &open = *rows[1]->Get<OrderItem>();
    EXPECT_EQ(paid.StateText->ParsedText(), "Paid");
    EXPECT_EQ(open.StateText->ParsedText(), "Not paid");
    EXPECT_TRUE(paid.DoneButton->IsActive() && !open.DoneButton->IsActive());
    EXPECT_EQ(paid.GetTime(1000), app.Get<WallClock>().InZone(DateTimeOffset::FromUnixSeconds(1)).Local());
}

}  // namespace payment_panels_test
