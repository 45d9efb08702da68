#pragma once

#include <string>

#include "online/platform/agents/sdk_agent.h"

// The functions of a channel's SDK besides accounts, payments and ads. This base class does nothing.
class BaseSpecialAgent : public SdkAgent {
public:
    explicit BaseSpecialAgent(AgentHost& hub) : SdkAgent(hub) {
        Accept("recvCaptureImage", &BaseSpecialAgent::recvCaptureImage);
        Accept("recvDoShare", &BaseSpecialAgent::recvDoShare);
        Accept("recvShareSuccess", &BaseSpecialAgent::recvShareSuccess);
    }

    virtual void callPrivacyAgree() {}
    virtual bool callCanShowExitDialog() { return false; }
    virtual std::string callGetChannelId() { return ""; }
    virtual void callShare(const std::string& /*imagePath*/) {}
    virtual void callShareInLeap() {}
    virtual void callShowBBS() {}
    virtual void callCheckUpdate() {}  // AgentHub::recvCancelUpdate is called if the player cancels the update.
    virtual void callReview() {}
    virtual void callCustomerService(const std::string& /*extra*/) {}

    virtual void recvCaptureImage() {}
    virtual void recvDoShare() {}
    virtual void recvShareSuccess() {}
};

class EmptySpecialAgent : public BaseSpecialAgent {
public:
    using BaseSpecialAgent::BaseSpecialAgent;

    bool SdkInited() const override { return true; }
};

class AndroidSpecialAgent : public BaseSpecialAgent {
public:
    using BaseSpecialAgent::BaseSpecialAgent;

    void callPrivacyAgree() override { Call("callPrivacyAgree"); }
    bool callCanShowExitDialog() override { return Call<bool>("callCanShowExitDialog"); }
    std::string callGetChannelId() override { return Call<std::string>("callGetChannelId"); }
    void callCheckUpdate() override { Call("callCheckUpdate"); }
    void callReview() override { Call("callReview"); }
    void callCustomerService(const std::string& extra) override { Call("callCustomerService", extra); }
};

class GooglePlaySpecialAgent : public BaseSpecialAgent {
public:
    using BaseSpecialAgent::BaseSpecialAgent;

    void callReview() override { Call("callReview"); }
};

class Game4399SpecialAgent : public BaseSpecialAgent {
public:
    using BaseSpecialAgent::BaseSpecialAgent;

    void callCheckUpdate() override { Call("callCheckUpdate"); }
};

class iOSSpecialAgent : public BaseSpecialAgent {
public:
    using BaseSpecialAgent::BaseSpecialAgent;
};
