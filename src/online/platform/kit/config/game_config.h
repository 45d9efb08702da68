#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/text/strings.h"
#include "online/platform/kit/config/sdk_config.h"
#include "online/platform/kit/config/sign_in_rules.h"

// The JSON format of the game's configurations for app stores and channels.
inline constexpr JsonDialect ConfigJson{.foreign = true, .camelCase = true};

ENUM(PrivacyPolicyKind, ChinaMainland, None);

struct SubDistroInfo {
    std::string Id, Name;
    RECORD(SubDistroInfo, Id, Name)
};

// The store or channel of a build.
struct DistroInfo {
    std::string Id, Name;
    std::optional<std::vector<GrantType>> GrantTypes;  // The first one is the default.
    std::vector<NativePaymentType> PayTypes;           // The first one is the default.
    ::Profiles Profiles;
    std::optional<::RealNameChannelConfig> RealNameChannelConfig;
    std::optional<::AntiAddictionChannelConfig> AntiAddictionChannelConfig;
    OrderedMap<std::string, SubDistroInfo> SubDistroInfos;  // The keys are channel ids from AgentHub.
    PrivacyPolicyKind ShowPrivacyPolicy = PrivacyPolicyKind::None;
    ::AdditionalRules AdditionalRules;
    SdkConfigBuild BuildConfig;

    bool IsBlendDistro() const { return !SubDistroInfos.Empty(); }

    // The settings of the first login type with a password, or null.
    const PasswordAuthGrantType* GetPasswordAuth() const;

    RECORD(DistroInfo, Id, Name, GrantTypes, PayTypes, Profiles, Named(RealNameChannelConfig, "realNameConfig"),
           Named(AntiAddictionChannelConfig, "antiAddictionConfig"), Named(SubDistroInfos, "subDistroIds"),
           ShowPrivacyPolicy, AdditionalRules, BuildConfig)
};

// The game's configuration for this build's distribution.
struct GameConfig {
    static constexpr JsonDialect Dialect = ConfigJson;

    std::string Id, Name, Version;
    DistroInfo Distro;

    // Return the distribution's first login or payment type. Unknown if there is none, or if its name is unknown.
    UniversalSdkType GetDefaultGrantTypeKey() const;
    UniversalSdkType GetDefaultPayTypeKey() const;
    std::optional<std::vector<UniversalSdkType>> GetAllGrantTypeKey() const;
    static UniversalSdkType GetSdkTypeFromGrantType(const GrantType& grant);
    static UniversalSdkType GetSdkTypeFromPayType(const NativePaymentType& payment);

    void Trim();

    RECORD(GameConfig, Id, Name, Version, Distro)
};

// The game's configuration for all distributions.
struct GameConfigsFromRemote {
    static constexpr JsonDialect Dialect = ConfigJson;

    std::string Id, Name, Version;
    std::vector<DistroInfo> Distros;
    RECORD(GameConfigsFromRemote, Id, Name, Version, Distros)
};

// Settings that all distributions of the game share.
struct ProjectConfig {
    std::string gameId, gameName;
    int ageCADPA = 0;  // The age rating, in years.
    std::vector<std::string> tags;

    // Where players find help. An empty link or page hides its button.
    std::string chatGroupLink, chatGroupNumber;
    std::string feedbackPage;  // A URL, or the path of a questionnaire on the game's server.
    RECORD(ProjectConfig, gameId, gameName, ageCADPA, tags, chatGroupLink, chatGroupNumber, feedbackPage)
};

struct SdkChannel {
    std::string Name;
    bool operator==(const SdkChannel& other) const { return Miscs::EqualsIgnoringCase(Name, other.Name); }
};

ENUM_BY_NAME(EiOSArea, iOS_CN, iOS_HK, iOS_MO, iOS_TW, iOS_OverSea);

struct iOSConfigData {
    EiOSArea Local{};
    std::string ConfigName, TitleName;
    int index = 0;
    RECORD(iOSConfigData, Local, ConfigName, TitleName, index)
};
