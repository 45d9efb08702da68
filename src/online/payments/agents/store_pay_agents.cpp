/*
 * Connects the payment agents of the single stores to the common agent interface. Stores that
 * differ only in the values they send and in whether they list earlier payments share
 * StorePayAgent and are described by a table; the others have classes of their own.
 * AddStorePayAgents registers both kinds with the linker, which makes an agent from a hub later.
 * Requests go to the native agent through Call, and answers come back through the recv methods.
 */
#include "online/payments/agents/store_pay_agents.h"

#include <memory>
#include <stdexcept>

#include "engine/app/app.h"
#include "engine/base/log.h"
#include "engine/device/device.h"
#include "engine/screen/input.h"
#include "online/accounts/screens/account_ui.h"
#include "online/accounts/session/account_texts.h"
#include "online/payments/agents/global_aggregation_agent.h"
#include "online/payments/payment_windows.h"
#include "online/platform/agents/agent_linker.h"
#include "online/platform/bridge/purchase_recorder.h"
#include "online/platform/kit/storage/json_text.h"
#include "online/platform/kit/storage/json_util.h"
#include "settings.h"

namespace {

using PlayerRole = SdkAgents::UserInfo;

// Each row holds the native class name, the values for callPrePayInfo and, if given, whether the
// store lists earlier payments. A value is either a getter of the user info or, as text, the name
// of a native method. BaiDuPayAgent, for example, sends the player's user id under "userId" and
// has no history.
std::vector<StoreTraits> AllStoreTraits() {
    return {
        {"BaiDuPayAgent", {{"userId", &PlayerRole::GetUserId}}},
        {"BiliBiliPayAgent", {}, true},
        {"ByteDancePayAgent", {{"risk_control_info", "getRiskControlInfo"}, {"sdk_open_id", &PlayerRole::GetUserId}}},
        {"Game7723PayAgent",
         {{"userID", &PlayerRole::GetUserId},
          {"roleID", &PlayerRole::GetRoleId},
          {"roleName", &PlayerRole::GetRoleName},
          {"roleLevel", &PlayerRole::GetRoleLevel},
          {"serverID", &PlayerRole::GetServerId},
          {"serverName", &PlayerRole::GetServerName}}},
        {"KuaiShouPayAgent",
         {{"channelId", "callGetChannelId"},
          {"userId", &PlayerRole::GetUserId},
          {"roleId", &PlayerRole::GetRoleId},
          {"roleName", &PlayerRole::GetRoleName},
          {"roleLevel", &PlayerRole::GetRoleLevel},
          {"serverId", &PlayerRole::GetServerId},
          {"serverName", &PlayerRole::GetServerName}}},
        {"ShangYouPayAgent",
         {{"account", &PlayerRole::GetThirdPartyUserId},
          {"third_account", &PlayerRole::GetUserId},
          {"role_id", &PlayerRole::GetRoleId},
          {"extra", "callGetPrePayInfo"}},
         true},
        {"UCPayAgent", {{"accountId", &PlayerRole::GetUserId}}},
    };
}

// The ids stay raw JSON here, and recvHistoryOrders turns them into text with TextOfJson.
struct PaidInStore {
    RawJson orderId, productId;
    RECORD(PaidInStore, orderId, productId)
};

}  // namespace

void AddStorePayAgents(AgentLinker& linker) {
    // The lambda must copy the traits. It runs when an agent is made, and by then the list that
    // this loop walks through is gone.
    for (const StoreTraits& traits : AllStoreTraits())
        linker.Add(traits.className, [traits](AgentHost& hub) { return std::make_unique<StorePayAgent>(hub, traits); });
    linker.Add<Game4399PayAgent>();
    linker.Add<GlobalAggregationAgent>();
    linker.Add<GooglePlayPayAgent>();
    linker.Add<HuaWeiOVSPayAgent>();
    linker.Add<PayerMaxPayAgent>();
    linker.Add<PingXXPayAgent>();
}

// The message assures the player that nothing was charged, so call this only before any money can
// have moved.
bool OpenCheckoutPage(Scope& app, const std::string& page) {
    if (app.Need<Device>().OpenLink(page)) return true;
    const std::string advice =
        app.Get<Accounts::Localization>().Text("没有浏览器可以打开付款页面。您没有被扣款，请安装浏览器后再试。");
    app.Get<Accounts::CommonUiUtil>().Toast(advice);
    return false;
}

// Builds Extra as a JSON object with one entry for each row of the store's table. With the user id
// 42, BaiDuPayAgent gives {"userId":"42"}. A store without such rows leaves Extra at its default.
Task<PrePayResult> StorePayAgent::callPrePayInfo(PrePayExtraInfo) {
    PrePayResult result;
    if (_traits.prePay.empty()) co_return result;
    OrderedMap<std::string, std::optional<std::string>> values;
    for (const auto& [key, source] : _traits.prePay) values[key] = ValueOf(source);
    result.Extra = JsonUtil::ToJson(values);
    co_return result;
}

std::optional<std::string> StorePayAgent::ValueOf(const StoreTraits::Source& source) const {
    // get_if returns a pointer to the stored member function pointer. One asterisk therefore
    // belongs to the operator .* and the other dereferences that pointer.
    if (const auto* text = std::get_if<StoreTraits::RoleText>(&source)) return (Hub.userInfo.**text)();
    // Without a linked native agent there is no method to ask. The key is still entered, but
    // without a value.
    if (!Linked()) return std::nullopt;
    return Call<std::string>(std::get<const char*>(source));
}

// The native call returns no orders itself. They arrive in recvHistoryOrders, which raises the
// event that is awaited here. Stores without a history, and agents that are not linked, get an
// empty list at once instead of waiting for an answer.
Task<std::vector<ParamPay>> StorePayAgent::callGetHistoryOrders(std::string extra) {
    if (!_traits.tellsHistory || !Linked()) co_return std::vector<ParamPay>();
    LogInfo("get history orders");
    Call("callGetHistoryOrders", extra);
    co_return co_await _historyOrders.Next();
}

// An unreadable list counts as empty, so that the caller does not wait forever.
void StorePayAgent::recvHistoryOrders(const std::string& orderList) {
    const auto paid = JsonHelper::ToJsonOrDefault(orderList, std::vector<PaidInStore>());
    std::vector<ParamPay> orders(paid.size());
    // The store reports only these two ids, so the other fields of each ParamPay keep their
    // defaults.
    for (size_t index = 0; index < paid.size(); ++index) {
        orders[index].channelOrderId = TextOfJson(paid[index].orderId);
        orders[index].productId = TextOfJson(paid[index].productId);
    }
    _historyOrders.Raise(orders);
}

Game4399PayAgent::Game4399PayAgent(AgentHost& hub) : StorePayAgent(hub, {"Game4399PayAgent", {}, true}) {
    Accept("recvLoopOrder", &Game4399PayAgent::recvLoopOrder);
    // Reports the successes that came in while the game was without focus.
    hub.app.Get<EventBus>().Listen<ON_FOCUS_REGAINED>(*this, [this] { TellSuccesses(); });
}

void Game4399PayAgent::callShowHistoryOrder(const std::vector<std::string>& records) {
    PurchaseRecorder::ShowRecords(Hub.bridge, records);
}

// Each success goes through the queue, even if the game has the focus, so that they are reported
// in the order of arrival.
void Game4399PayAgent::recvPaySuccess(const std::string& arg) {
    _successes.push_back(arg);
    if (Hub.app.Get<Input>().hasFocus) TellSuccesses();
}

void Game4399PayAgent::recvProductInfoFail(const std::string& arg) {
    LogError("recvConfirmMissingOrderFailed: {}", arg);
}

void Game4399PayAgent::TellSuccesses() {
    // The queue is emptied before the first report, so a success that arrives during the loop
    // neither changes the list being walked nor repeats an old one. The call names the base class
    // because the override would queue the success again.
    for (const std::string& success : std::exchange(_successes, {})) StorePayAgent::recvPaySuccess(success);
}

Task<PrePayResult> PingXXPayAgent::callPrePayInfo(PrePayExtraInfo) {
    // The wallets are chosen in the payment windows. Without them no choice is possible, and the
    // answer is Cancel.
    if (auto* windows = Hub.app.Find<PaymentWindows>()) co_return co_await windows->ChoosePayWay();
    PrePayResult noWallet;
    noWallet.PayWayOptionType = PayWayOptionType::Cancel;
    co_return noWallet;
}

void HuaWeiOVSPayAgent::callRestoreAllUnConsumeProducts(const std::string&) {
    throw std::logic_error("this store brings back no payments");
}

void HuaWeiOVSPayAgent::callRestoreOrder(const ParamPay&) {
    throw std::logic_error("this store brings back no payments");
}

void PayerMaxPayAgent::callPay(const std::string& orderId, const std::string&, const std::string&, int,
                               const std::string&) {
    LogInfo("[中台] PayerMax callPay {}", orderId);
    const std::string page(Settings::PayerMaxPage);
    // A page that opens gives Unknown, since the player may or may not pay there. Fail is kept for
    // the cases where no page was shown: the setting is empty, or no browser could open it.
    const bool isOpen = !page.empty() && OpenCheckoutPage(Hub.app, page);
    RaisePayLater(orderId, isOpen ? PayState::Unknown : PayState::Fail, "the page does not tell of payments");
}

void PayerMaxPayAgent::callConfirmPaySuccess(const std::string& thirdPartyOrderId) {
    LogInfo("[中台] PayerMax callConfirmPaySuccess Extra:{}", thirdPartyOrderId);
}
