#include <gmock/gmock.h>

#include "engine/app/app.h"
#include "engine/files/temporary_folder.h"
#include "online/accounts/account_app.h"
#include "online/payments/payment_messages.h"
#include "online/platform/agents/agent_hub.h"
#include "online/platform/kit/config/sdk_config_manager.h"
#include "server/backend/backend_fixture.h"

namespace checkout_page_test {

using namespace PaymentService;

class CheckoutPage : public BackendFixture {};

TEST_F(CheckoutPage, IsWhereTheScriptedDistributionPays) {
    const TemporaryFolder kept;
    AccountApp app(kept / "player", ServiceSettings::ForEmbeddedServer(server.Url()), "scripted");
    auto& hub = app.Need<AgentHub>();
    BasePayAgent& store = *hub.GetPayAgent(app.Get<SdkConfigManager>().gameConfig().GetDefaultPayTypeKey());
    EXPECT_TRUE(store.SdkInited());

    // The desktop has no store except the checkout page.
    EXPECT_TRUE(app.Await(store.callGetHistoryOrders("")).empty());
    const auto refused = hub.Callback.onPay.Next();
    store.callPay("1", "gold", "Gold", 199, "");
    EXPECT_EQ(app.Await(refused).state, PayState::Fail);

    const SKU sku = client.Call(ListSKU).Value().Skus.front();
    store.callSetExtra(EnumName(sku.Pay_type));
    const Order order = client.Call(Purchase, {sku.Id, 1}).Value().Order.value();
    const auto paid = hub.Callback.onPay.Next();
    store.callPay(std::to_string(order.Id), "", order.Sku_name.value(), order.Charged, order.Extra.value());
    ASSERT_EQ(app.device.pages.size(), 1u);
    EXPECT_EQ(NewClient().Post(app.device.pages[0], "").status, 200);
    EXPECT_FALSE(paid.Done());
    app.Get<EventBus>().Dispatch<ON_FOCUS_REGAINED>();
    EXPECT_EQ(paid.Answer().state, PayState::Success);
    EXPECT_EQ(client.Call(Claim, {order.Id}).Value().Order->Status, OrderStatus::Claimed);
}

}  // namespace checkout_page_test
