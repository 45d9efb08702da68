/*
 * Routes the platform's account messages to their handlers and keeps the hub's userInfo up to date
 * with them. A logout clears it, a login through ShangYou fills in the ids from the answer, and a
 * confirmed login sends it back to the platform.
 */
#include "online/platform/agents/account_agents.h"

#include "engine/base/log.h"
#include "online/platform/agents/pay_agents.h"
#include "online/platform/kit/storage/json_text.h"

namespace {

struct ShangYouLogin {
    // The members stay raw JSON so that ChannelTextOf can turn one that is absent into null.
    RawJson UserId, ChannelUid, SdkLoginDetail, ChannelId;
    RECORD(ShangYouLogin, UserId, ChannelUid, SdkLoginDetail, ChannelId)

    // Returns an empty login if the answer is not a JSON object.
    static ShangYouLogin Of(const std::string& answer) {
        try {
            ShangYouLogin login;
            ReadJson(answer, login, PlainJson);
            return login;
        } catch (const JsonError&) {
            LogWarning("The channel's answer to a login is no JSON object");
            return {};
        }
    }
};

SdkAgents::UserInfo::Text ChannelTextOf(const RawJson& member) {
    return member == RawJson() ? SdkAgents::UserInfo::Text() : TextOfJson(member);
}

}  // namespace

BaseAccountAgent::BaseAccountAgent(AgentHost& hub) : SdkAgent(hub) {
    // A pointer to a virtual method calls the override, so derived agents receive these messages
    // without registering again.
    Accept("recvLogin", &BaseAccountAgent::recvLogin);
    Accept("recvLoginFail", &BaseAccountAgent::recvLoginFail);
    Accept("recvLogout", &BaseAccountAgent::recvLogout);
    Accept("recvSwitchUser", &BaseAccountAgent::recvSwitchUser);
    Accept("recvRealNameResult", &BaseAccountAgent::recvRealNameResult);
    Accept("recvAddition", &BaseAccountAgent::recvAddition);
}

void BaseAccountAgent::recvLogout(const std::string&) {
    // Cleared before the callback, so that its listeners no longer find the old player.
    Hub.userInfo = {};
    Hub.Callback.OnLogout(this);
}

void AndroidAccountAgent::callLoginConfirmSuccess(const std::string& extra) {
    Call("callLoginConfirmSuccess", Hub.userInfo.ToString(), extra);
    if (BasePayAgent* pay = Hub.Pay()) pay->callConsumeAllOrders();
}

void ShangYouAccountAgent::recvLogin(const std::string& arg) {
    AndroidAccountAgent::recvLogin(arg);
    Hub.Callback.ShowUmpPrivacyForm();
    ReadChannelInfo(arg);
    // The enum counts on from xiaomi = 16, which makes yyb_dj 23, so the answer's ChannelId has to
    // read "23" here.
    if (channelId == std::to_string(int(ChannelInfo::yyb_dj))) Hub.userInfo.SetExtra(loginExtra);
    Hub.userInfo.SetUserId(channelUserId);
    Hub.userInfo.SetThirdPartyUserId(userId);
}

void ShangYouAccountAgent::ReadChannelInfo(const std::string& answer) {
    const ShangYouLogin login = ShangYouLogin::Of(answer);
    userId = ChannelTextOf(login.UserId);
    // A missing and an empty id are both reported, with the whole answer, and reading then goes
    // on.
    if (userId.value_or("").empty()) Hub.Callback.OnSdkAccountIsNull(answer);
    channelUserId = ChannelTextOf(login.ChannelUid);
    loginExtra = ChannelTextOf(login.SdkLoginDetail);
    channelId = ChannelTextOf(login.ChannelId);
}
