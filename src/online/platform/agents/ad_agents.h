#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "online/platform/agents/sdk_agent.h"

// Shows an advertiser's ads. An event, such as a click, counts for the ad that was shown last.
class BaseAdAgent : public SdkAgent {
public:
    using Action = std::function<void()>;

    explicit BaseAdAgent(AgentHost& hub);
    SdkAgent& Setup(const AdAgentConfig& config);

    // Ignores spaces and case. For an unknown name, it logs an error and returns an empty ad.
    AdConfig GetAdByName(const std::string& adName) const;
    const AdConfig* GetAdById(std::string_view adId) const;
    static std::string RemoveSpacesAndToLower(std::string_view text);

    virtual void callInit() {}
    virtual void UpdateADUmpSetting() {}
    virtual void callSetAdPersonalized(const std::string& /*type*/) {}
    virtual void callEntryAdScenario(const std::string& adName) = 0;
    virtual void callLoadAllAd();
    virtual void callLoadAd(const std::string& adName) = 0;
    virtual bool callIsAdReady(const std::string& adName) = 0;
    virtual void callShowAd(const std::string& adName, Action onAdComplete, Action onAdFail, Action onAdClose);

    // Lets the hub's first ad agent show the ad. If the ad is not ready, loads it and returns false.
    virtual bool callShowAdOrLoad(const std::string& adName, Action onAdComplete, Action onAdNotReady, Action onAdFail);

    virtual void recvAdShow(const std::string& /*adId*/) { Report(OnAdShow); }
    virtual void recvAdClose(const std::string& /*adId*/) { Report(OnAdClose); }
    virtual void recvAdFail(const std::string& /*adId*/) { Report(OnAdFail); }
    virtual void recvAdClick(const std::string& /*adId*/) { Report(OnAdClick); }
    virtual void recvAdComplete(const std::string& /*adId*/) { Report(OnAdComplete); }

    void CleanNoUseAction(const std::string& adName);

    std::map<std::string, Action> OnAdShow, OnAdClose, OnAdFail, OnAdComplete, OnAdClick;  // By the ad's name.
    std::string curAdName;
    AdAgentConfig adAgentConfig;

private:
    void Report(std::map<std::string, Action>& callbacks);
};

class EmptyAdAgent : public BaseAdAgent {
public:
    using BaseAdAgent::BaseAdAgent;

    bool SdkInited() const override { return true; }

    void callEntryAdScenario(const std::string&) override {}
    void callLoadAd(const std::string&) override {}
    bool callIsAdReady(const std::string&) override { return false; }
};

// Forwards calls about an ad to the agent's counterpart on the platform's side, with the ad's id and type.
class ForwardingAdAgent : public BaseAdAgent {
public:
    using BaseAdAgent::BaseAdAgent;

    void LinkAgent(NativeHandle androidAgent) override;

    void callEntryAdScenario(const std::string& adName) override { CallWithAd("callEntryAdScenario", adName); }
    void callLoadAllAd() override { Call("callLoadAllAd", AdsJson()); }
    void callLoadAd(const std::string& adName) override { CallWithAd("callLoadAd", adName); }
    bool callIsAdReady(const std::string& adName) override { return CallWithAd<bool>("callIsAdReady", adName); }
    void callShowAd(const std::string& adName, Action onAdComplete, Action onAdFail, Action onAdClose) override;

    AdConfig adConfig;  // The ad of the last call.

protected:
    // The names of this agent's ads end with this text in the configuration.
    virtual std::string Suffix() { return ""; }

private:
    template <typename T = void>
    T CallWithAd(std::string_view method, const std::string& adName) {
        adConfig = GetAdByName(adName + Suffix());
        return Call<T>(method, adConfig.adId, EnumName(adConfig.adType));
    }
    std::string AdsJson();
};

// Shows the ads of a channel. Ignores loads that follow each other too quickly.
class AndroidAdAgent : public ForwardingAdAgent {
public:
    using ForwardingAdAgent::ForwardingAdAgent;

    void LinkAgent(NativeHandle androidAgent) override;
    void callLoadAd(const std::string& adName) override;
    void callSetAdPersonalized(const std::string& type) override { Call("callSetAdPersonalized", type == "0"); }
};

class Game4399AdAgent : public ForwardingAdAgent {
public:
    using ForwardingAdAgent::ForwardingAdAgent;
};

// Has separate ads for each channel: their names end with "_" and the channel's name.
class ShangYouAdAgent : public ForwardingAdAgent {
public:
    using ForwardingAdAgent::ForwardingAdAgent;

    void callSetAdPersonalized(const std::string& type) override;  // Throws if `type` is not a whole number.
    std::string callGetChannelId() const { return Call<std::string>("callGetChannelId"); }

    // The name of the player's channel. Empty if it is unknown; the next call then asks again.
    const std::string& ChannelName();

private:
    std::string Suffix() override { return "_" + ChannelName(); }

    std::string _channelName;
};
