#pragma once

#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/record/wire_json.h"
#include "online/platform/kit/config/sdk_types.h"
#include "online/platform/kit/config/vantor_sdk.h"

using SdkParameters = OrderedMap<std::string, std::string>;

struct AndroidAgentInfo {
    AndroidAgentType androidAgent = AndroidAgentType::None;
    std::string version;

    // Return "" if `androidAgent` is None.
    std::string GetAndroidPackageName() const;
    std::string packageNameWithVersion() const;

    RECORD(AndroidAgentInfo, androidAgent, version)
};

struct AgentConfig {
    UniversalSdkType universalType = UniversalSdkType::Unknown;
    std::optional<AndroidAgentInfo> androidAgentInfo;
    SdkParameters sdkParams;
    RECORD(AgentConfig, universalType, androidAgentInfo, sdkParams)
};

template <typename Config, typename Agent, Agent EmptyAgent>
struct AgentConfigOf : AgentConfig {
    Agent vantorAgent{};

    std::string vantorAgentName() const { return EnumName(vantorAgent); }

    // Returns a configuration for distributions that have no agent of this kind.
    static Config Empty() {
        Config config;
        config.vantorAgent = EmptyAgent;
        config.androidAgentInfo.emplace();
        return config;
    }

    RECORD_OF_BASE(AgentConfigOf, AgentConfig, vantorAgent)
};

struct AdConfig {
    AdType adType = AdType::RewardVideo;
    std::string adName;  // The game's name for the ad. For ShangYouAdAgent, it ends with "_" and the channel's name.
    std::string adId, sceneId;
    RECORD(AdConfig, adType, adName, adId, sceneId)
};

struct AccountAgentConfig
    : AgentConfigOf<AccountAgentConfig, VantorAccountAgent, VantorAccountAgent::EmptyAccountAgent> {};
struct PayAgentConfig : AgentConfigOf<PayAgentConfig, VantorPayAgent, VantorPayAgent::EmptyPayAgent> {};
struct SpecialAgentConfig
    : AgentConfigOf<SpecialAgentConfig, VantorSpecialAgent, VantorSpecialAgent::EmptySpecialAgent> {};
struct AdAgentConfig : AgentConfigOf<AdAgentConfig, VantorAdAgent, VantorAdAgent::EmptyAdAgent> {
    std::vector<AdConfig> ads;
    RECORD_OF_BASE(AdAgentConfig, AgentConfigOf, ads)
};

struct SdkConfig {
    ChannelType channelType = ChannelType::None;
    bool usePDns = false;  // Looks up hosts with HTTP-DNS.
    std::string packageName;
    SdkParameters appParams;
    std::vector<std::string> tags;
    std::vector<AccountAgentConfig> accountAgentConfigs;
    std::vector<PayAgentConfig> payAgentConfigs;
    std::vector<AdAgentConfig> adAgentConfigs;
    std::vector<SpecialAgentConfig> specialAgentConfigs;
    std::vector<VantorSdkInfo> vantorSdks;

    // The channel's own tags and the default tags of its type.
    std::set<std::string> FinalTags() const;
    bool HasTag(std::string_view tag) const;  // Ignores case.
    bool HasTag(BaseChannelTag tag) const { return HasTag(EnumName(tag)); }

    // Trims packageName and appParams. Throws if two parameters then have the same key.
    void Trim();
    static void TrimDic(SdkParameters& parameters);

    RECORD(SdkConfig, channelType, usePDns, packageName, appParams, tags, accountAgentConfigs, payAgentConfigs,
           adAgentConfigs, specialAgentConfigs, vantorSdks)
};

// A channel's configuration, plus what is needed only to build its package.
struct SdkConfigBuild : SdkConfig {
    std::string legacyIcon, roundIcon, adptiveForeground, adptiveBackground, cornerSign;
    int targetSdkVersion = 30, minSdkVersion = 22;
    bool isArm64 = true, isArm32 = false;
    bool initApplication = true;
    bool activated = false;

    void Trim();

    std::vector<std::string> GetSdkWrapperBundles() const;  // The agents' native packages, with versions.
    std::vector<std::string> GetSdkWrapperNames() const;    // The part of each bundle before the first colon.

    SdkConfig CreateSdkConfig() const { return *this; }

    RECORD_OF_BASE(SdkConfigBuild, SdkConfig, legacyIcon, roundIcon, adptiveForeground, adptiveBackground, cornerSign,
                   targetSdkVersion, minSdkVersion, isArm64, isArm32, initApplication, activated)
};
