/*
 * Finds ads by name in the configuration, asks the platform to load or show them, and runs the
 * game's callbacks when it reports back. callShowAd files the callbacks under the ad's name and
 * remembers that name in curAdName; Report looks there and not at the id in the message.
 * ForwardingAdAgent adds its suffix to each name before the lookup, so one name in the game can
 * stand for a different ad in each channel.
 */
#include "online/platform/agents/ad_agents.h"

#include <algorithm>
#include <stdexcept>
#include <utility>
#include <vector>

#include "engine/base/log.h"
#include "engine/base/scope.h"
#include "engine/task/main_thread.h"
#include "engine/text/numbers.h"
#include "engine/text/strings.h"
#include "online/platform/agents/account_agents.h"
#include "online/platform/kit/storage/json_util.h"
#include "online/platform/kit/throttle_utils.h"

namespace {

constexpr const char* LoadAdThrottle = "LoadAd";

}  // namespace

BaseAdAgent::BaseAdAgent(AgentHost& hub) : SdkAgent(hub) {
    Accept("recvAdShow", &BaseAdAgent::recvAdShow);
    Accept("recvAdClose", &BaseAdAgent::recvAdClose);
    Accept("recvAdFail", &BaseAdAgent::recvAdFail);
    Accept("recvAdClick", &BaseAdAgent::recvAdClick);
    Accept("recvAdComplete", &BaseAdAgent::recvAdComplete);
}

SdkAgent& BaseAdAgent::Setup(const AdAgentConfig& config) {
    adAgentConfig = config;
    return SdkAgent::Setup(config);
}

AdConfig BaseAdAgent::GetAdByName(const std::string& adName) const {
    for (const AdConfig& ad : adAgentConfig.ads) {
        // "Reward Ad" and "rewardad" are the same name here. If several ads match, the first in
        // the configuration wins.
        if (RemoveSpacesAndToLower(ad.adName) == RemoveSpacesAndToLower(adName)) return ad;
    }
    LogError("Can't  find ad by Name : {}", adName);
    return {};
}

const AdConfig* BaseAdAgent::GetAdById(std::string_view adId) const {
    const auto found = std::ranges::find(adAgentConfig.ads, adId, &AdConfig::adId);
    // The pointer leads into adAgentConfig, so it must not be kept across another Setup.
    return found == adAgentConfig.ads.end() ? nullptr : &*found;
}

std::string BaseAdAgent::RemoveSpacesAndToLower(std::string_view text) {
    std::string plain = Miscs::ToLower(text);
    std::erase(plain, ' ');
    return plain;
}

void BaseAdAgent::callLoadAllAd() {
    for (const AdConfig& ad : adAgentConfig.ads) callLoadAd(ad.adName);
}

void BaseAdAgent::callShowAd(const std::string& adName, Action onAdComplete, Action onAdFail, Action onAdClose) {
    // An empty action does not erase one that an earlier call left under the same name.
    if (onAdComplete) OnAdComplete[adName] = std::move(onAdComplete);
    if (onAdFail) OnAdFail[adName] = std::move(onAdFail);
    if (onAdClose) OnAdClose[adName] = std::move(onAdClose);
    curAdName = adName;
}

bool BaseAdAgent::callShowAdOrLoad(const std::string& adName, Action onAdComplete, Action onAdNotReady,
                                   Action onAdFail) {
    BaseAdAgent& first = Hub.Ad() ? *Hub.Ad() : *this;
    if (first.callIsAdReady(adName)) {
        first.callShowAd(adName, std::move(onAdComplete), std::move(onAdFail), {});
        return true;
    }
    // This only starts the load. onAdComplete and onAdFail are not kept, so the caller has to ask
    // again once the ad is ready.
    first.callLoadAd(adName);
    if (onAdNotReady) onAdNotReady();
    return false;
}

void BaseAdAgent::CleanNoUseAction(const std::string& adName) {
    // OnAdComplete and OnAdClose are left alone, so that a close reported after the completion
    // still finds its callback.
    for (auto* callbacks : {&OnAdShow, &OnAdFail, &OnAdClick}) callbacks->erase(adName);
}

void BaseAdAgent::Report(std::map<std::string, Action>& callbacks) {
    // Taking the entry out of the map makes a callback run once at most, even if the platform
    // repeats its message.
    const auto taken = callbacks.extract(curAdName);
    // Without a callback nothing is cleaned up. callShowAd files none for OnAdShow, so a show
    // message normally leaves onAdFail in place for a later failure.
    if (!taken) return;
    if (taken.mapped()) Hub.app.Need<MainThread>().Post(taken.mapped());
    CleanNoUseAction(curAdName);
}

void ForwardingAdAgent::LinkAgent(NativeHandle androidAgent) {
    BaseAdAgent::LinkAgent(std::move(androidAgent));
    if (Linked()) Call("callSyncAdConfigs", AdsJson());
}

void ForwardingAdAgent::callShowAd(const std::string& adName, Action onAdComplete, Action onAdFail, Action onAdClose) {
    // The callbacks are filed before the platform is called, since its first message may arrive
    // early. CallWithAd adds the suffix itself and therefore gets the plain name.
    BaseAdAgent::callShowAd(adName + Suffix(), std::move(onAdComplete), std::move(onAdFail), std::move(onAdClose));
    CallWithAd("callShowAd", adName);
}

std::string ForwardingAdAgent::AdsJson() {
    std::vector<AdConfig> own = adAgentConfig.ads;
    // Unlike GetAdByName, this heeds case: the suffix "_OPPO" keeps "Reward_OPPO" and drops
    // "Reward_oppo". An empty suffix keeps all ads.
    std::erase_if(own, [suffix = Suffix()](const AdConfig& ad) { return !ad.adName.ends_with(suffix); });
    return JsonUtil::ToJson(own);
}

void AndroidAdAgent::LinkAgent(NativeHandle androidAgent) {
    Hub.app.Get<ThrottleUtils>().AddThrottleMethod(
        {.Tag = LoadAdThrottle, .DetectTimes = 1000, .LimitCounts = 1, .BaseLockTime = 100});
    ForwardingAdAgent::LinkAgent(std::move(androidAgent));
}

void AndroidAdAgent::callLoadAd(const std::string& adName) {
    // A load that comes too soon is dropped without a message. callLoadAllAd does not pass through
    // here, because it sends all ads in one call.
    if (Hub.app.Get<ThrottleUtils>().CanExecute(LoadAdThrottle)) ForwardingAdAgent::callLoadAd(adName);
}

void ShangYouAdAgent::callSetAdPersonalized(const std::string& type) {
    int number = 0;
    if (!TypeParse::TryParse(type, number)) throw std::invalid_argument("no kind of personalised ads: " + type);
    Call("callSetAdPersonalized", number);
}

const std::string& ShangYouAdAgent::ChannelName() {
    int id = 0;
    // Once a name is found, the platform is not asked again. The id "11" gives "OPPO" and so the
    // suffix "_OPPO"; an id outside ChannelInfo leaves the name empty and the suffix just "_".
    if (!_channelName.empty() || !TypeParse::TryParse(callGetChannelId(), id)) return _channelName;
    for (const auto& channel : DeclarationOf(ChannelInfo()).Members()) {
        if (channel.value == id) _channelName = channel.name;
    }
    return _channelName;
}
