#include "online/platform/agents/pay_agents.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include "engine/base/log.h"
#include "engine/base/scope.h"
#include "engine/task/main_thread.h"
#include "engine/text/strings.h"

BasePayAgent::BasePayAgent(AgentHost& hub) : SdkAgent(hub) {
    Accept("recvPaySuccess", &BasePayAgent::recvPaySuccess);
    Accept("recvPayFail", &BasePayAgent::recvPayFail);
    Accept("recvPayCancel", &BasePayAgent::recvPayCancel);
    Accept("recvPayUnknown", &BasePayAgent::recvPayUnknown);
    Accept("recvRestoreOrder", &BasePayAgent::recvRestoreOrder);
    Accept("recvHistoryOrders", &BasePayAgent::recvHistoryOrders);
    Accept("recvInitProductInfos", &BasePayAgent::recvInitProductInfos);
    Accept("recvProductInfoSuccess", &BasePayAgent::recvProductInfoSuccess);
    Accept("recvProductInfoFail", &BasePayAgent::recvProductInfoFail);
}

Task<PrePayResult> BasePayAgent::callPrePayInfo(PrePayExtraInfo) { co_return PrePayResult(); }

Task<std::vector<ParamPay>> BasePayAgent::callGetHistoryOrders(std::string) { co_return std::vector<ParamPay>(); }

void BasePayAgent::callRequestProductInfo(const std::vector<ProductRequestInfo>& requests) {
    requestInfoCaches = requests;
    recvInitProductInfos("");
}

Task<ProductPrices> BasePayAgent::callGetMetaProductsInfo() {
    ProductPrices asTheServiceHasThem;
    asTheServiceHasThem.isOk = true;
    co_return asTheServiceHasThem;
}

void BasePayAgent::recvRestoreOrder(const std::string& arg) {
    if (const auto order = ConvertArgToPurchaseInfo(arg)) Hub.Callback.OnRestoreSuccess(*order, this);
}

void BasePayAgent::RaisePay(const std::optional<ParamPay>& order, PayState state) {
    const bool isUnclear = !order && state == PayState::Success;
    Hub.Callback.OnPay(order.value_or(ParamPay()), isUnclear ? PayState::Unknown : state, this);
}

Task<> BasePayAgent::RaisePayLater(std::string orderId, PayState state, std::string reason) {
    co_await Hub.app.Need<MainThread>().Delay(0);
    ParamPay order;
    order.orderId = orderId;
    order.extra = reason;
    RaisePay(order, state);
}

void AndroidPayAgent::callPay(const std::string& orderId, const std::string& productId, const std::string& productName,
                              int price, const std::string& extra) {
    if (!Linked()) RaisePayLater(orderId, PayState::Fail, "the store is not there");
    Call("callPay", orderId, productId, productName, std::to_string(price), extra);
}

void AndroidPayAgent::callConfirmPaySuccess(const std::string& thirdPartyOrderId) {
    Call("callConfirmPaySuccess", thirdPartyOrderId);
}

void AndroidPayAgent::callRequestProductInfo(ConsumeType type, const std::vector<std::string>& ids) {
    LogInfo("callRequestProductInfo:{}", ids.size());
    Call("callRequestProductInfo", std::to_string(int(type)), fmt::format("{}", fmt::join(ids, ",")));
}

void AndroidPayAgent::recvInitProductInfos(const std::string&) {
    LogInfo("recvInitProductInfos with SdkInited : {}", SdkInited() ? "True" : "False");
    if (!Linked() || !requestInfoCaches) return;
    for (const ConsumeType type : {ConsumeType::Consumable, ConsumeType::UnConsumable}) {
        std::vector<std::string> ids;
        for (const ProductRequestInfo& request : *requestInfoCaches) {
            if (request.consumeType == type) ids.push_back(request.id);
        }
        callRequestProductInfo(type, ids);
    }
}

void AndroidPayAgent::recvProductInfoFail(const std::string& arg) { LogError("onPayInfoFail: {}", arg); }

std::optional<ParamPay> AndroidPayAgent::ConvertArgToPurchaseInfo(const std::string& arg) {
    const std::vector<std::string_view> parts = Miscs::Split(arg, ';');
    const auto part = [&](size_t index) { return std::string(index < parts.size() ? parts[index] : ""); };
    ParamPay order;
    order.orderId = part(0);
    order.productId = part(1);
    order.extra = part(2);
    return order;
}
