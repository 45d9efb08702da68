/*
 * Derives package names, tags and trimmed values from a channel's configuration. AndroidAgentInfo
 * makes a bundle name from agent and version, SdkConfigBuild collects these over its four agent
 * lists, and GetSdkWrapperNames cuts them down again. Nothing is cached, so tags and bundles
 * follow changes to the fields at the next call.
 */
#include "online/platform/kit/config/sdk_config.h"

#include <algorithm>
#include <stdexcept>

#include "engine/text/strings.h"
#include "online/platform/kit/config/config_attributes.h"

std::string AndroidAgentInfo::GetAndroidPackageName() const {
    if (androidAgent == AndroidAgentType::None) return "";
    return "com.pandrel.sdk.agent:" + Miscs::ToLower(EnumName(androidAgent));
}

// UCPay with version 1.2 gives "com.pandrel.sdk.agent:ucpay:1.2".
std::string AndroidAgentInfo::packageNameWithVersion() const {
    return androidAgent == AndroidAgentType::None ? "" : GetAndroidPackageName() + ":" + version;
}

std::set<std::string> SdkConfig::FinalTags() const {
    std::set<std::string> all(tags.begin(), tags.end());
    for (const ConfigAttribute& attribute : AttributesOf(channelType)) {
        if (attribute.kind != AttributeKind::DefaultTag) continue;
        for (const std::string_view tag : attribute.Arguments()) all.emplace(tag);
    }
    return all;
}

bool SdkConfig::HasTag(std::string_view tag) const {
    return std::ranges::any_of(FinalTags(),
                               [&](const std::string& own) { return Miscs::EqualsIgnoringCase(own, tag); });
}

void SdkConfig::Trim() {
    packageName = std::string(Miscs::Trim(packageName));
    TrimDic(appParams);
}

void SdkConfig::TrimDic(SdkParameters& parameters) {
    // Filled apart from `parameters`, which thus stays unchanged on a throw. The keys "id" and "
    // id" collide here.
    SdkParameters trimmed;
    for (const auto& [key, value] : parameters) {
        if (!trimmed.TryAdd(Miscs::Trim(key), std::string(Miscs::Trim(value))))
            throw std::invalid_argument("a key stands there twice: " + key);
    }
    parameters = std::move(trimmed);
}

// Hides SdkConfig::Trim, which isn't virtual: a call through an SdkConfig reference leaves these
// five strings alone.
void SdkConfigBuild::Trim() {
    for (std::string* text : {&legacyIcon, &roundIcon, &adptiveForeground, &adptiveBackground, &cornerSign}) {
        *text = std::string(Miscs::Trim(*text));
    }
    SdkConfig::Trim();
}

std::vector<std::string> SdkConfigBuild::GetSdkWrapperBundles() const {
    std::vector<std::string> bundles;
    const auto add = [&](const auto& configs) {
        for (const AgentConfig& config : configs) {
            if (config.androidAgentInfo) bundles.push_back(config.androidAgentInfo->packageNameWithVersion());
        }
    };
    add(accountAgentConfigs);
    add(payAgentConfigs);
    add(adAgentConfigs);
    add(specialAgentConfigs);
    // Agents of type None, as in AgentConfigOf::Empty, gave "". GetSdkWrapperNames needs them
    // gone: without a colon, its erase would throw.
    std::erase(bundles, "");
    return bundles;
}

std::vector<std::string> SdkConfigBuild::GetSdkWrapperNames() const {
    std::vector<std::string> names = GetSdkWrapperBundles();
    for (std::string& name : names) name.erase(name.find(':'));
    return names;
}
