#pragma once

#include <string>

#include "engine/text/named_enum.h"
#include "online/platform/agents/sdk_agent.h"

// Signs in to a platform or channel. This base class never answers a login.
class BaseAccountAgent : public SdkAgent {
public:
    explicit BaseAccountAgent(AgentHost& hub);

    virtual bool sdkLogin() const { return !uid.empty(); }

    virtual void callLogin(const std::string& /*extra*/) {}
    virtual void callLoginConfirmSuccess(const std::string& /*extra*/) {}
    virtual void callLogout(const std::string& extra) { recvLogout(extra); }
    virtual void callSwitchUser(const std::string& /*extra*/) {}
    virtual void callVisitorBindAccount(const std::string& /*extra*/) {}
    virtual void callShowAccountSetting(const std::string& /*extra*/) {}
    virtual void callRealNameAuth() {}
    virtual void callRequestRealName() {}

    virtual void recvLogin(const std::string& arg) { Hub.Callback.OnLogin(arg, this); }
    virtual void recvLoginFail(const std::string& arg) { Hub.Callback.OnLoginFail({"DefaultError", arg}, this); }
    virtual void recvLogout(const std::string& arg);  // Also clears the hub's userInfo.
    virtual void recvSwitchUser(const std::string& arg) { Hub.Callback.OnSwitchUser(arg, this); }
    virtual void recvRealNameResult(const std::string& /*arg*/) {}
    virtual void recvAddition(const std::string& /*arg*/) {}

    std::string uid, token;
};

class EmptyAccountAgent : public BaseAccountAgent {
public:
    using BaseAccountAgent::BaseAccountAgent;

    bool SdkInited() const override { return true; }
};

// Forwards every call to its counterpart on the platform's side.
class AndroidAccountAgent : public BaseAccountAgent {
public:
    using BaseAccountAgent::BaseAccountAgent;

    void callLogin(const std::string& extra) override { Call("callLogin", extra); }
    // Also tells the pay agent to consume open orders.
    void callLoginConfirmSuccess(const std::string& extra) override;
    void callLogout(const std::string& extra) override { Call("callLogout", extra); }
    void callSwitchUser(const std::string& extra) override { Call("callSwitchUser", extra); }
    void callVisitorBindAccount(const std::string& extra) override { Call("callVisitorBindAccount", extra); }
    void callShowAccountSetting(const std::string&) override { Call("callShowAccountSetting"); }
    void callRealNameAuth() override { Call("callRealNameAuth"); }
    void callRequestRealName() override { Call("callRequestRealName"); }

    void recvRealNameResult(const std::string& arg) override { Hub.Callback.OnRealNameResult(arg, uid, this); }
    void recvAddition(const std::string& arg) override { Hub.Callback.OnAddition(arg, this); }
};

// The stores behind ShangYouAccountAgent, with their channel ids.
ENUM(ChannelInfo, ShangYou = 2, OPPO = 11, VIVO, HuaWei, uc_dj, xiaomi = 16, _360, Baidu, MeiZu, Lenovo, CoolPad, JinLi,
     yyb_dj, hezi4399 = 26, Nubia = 29, biligame, HuaWeiTv, mumuSimulator, wdj_dj, douyu, huawei_car = 36,
     huawei_bmw_car, honor = 52);

// Signs in through ShangYou. The answer to a login names the player's store.
class ShangYouAccountAgent : public AndroidAccountAgent {
public:
    using AndroidAccountAgent::AndroidAccountAgent;

    void recvLogin(const std::string& arg) override;

    // Values from the answer to the last login. A value that the answer lacks becomes null.
    SdkAgents::UserInfo::Text loginExtra = "", channelId = "", userId = "", channelUserId = "";

private:
    void ReadChannelInfo(const std::string& answer);
};
