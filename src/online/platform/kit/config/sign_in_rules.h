#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/record/wire_json.h"
#include "online/platform/kit/config/sdk_types.h"

// A distribution's rules for logins, profiles and the identity check.

ENUM(PasswordAuthAccountType, Email, Phone, PhoneAndEmail);

struct AllowRegister {
    PasswordAuthAccountType AccountType = PasswordAuthAccountType::Email;
    bool Disabled = false;
    std::string DisabledWarning;  // The text to show instead of the registration.
    RECORD(AllowRegister, AccountType, Disabled, DisabledWarning)
};

struct PasswordAuthGrantType {
    std::string Type = "Password";
    PasswordAuthAccountType AllowLogin = PasswordAuthAccountType::Email;
    bool ForceLogin = false;
    ::AllowRegister AllowRegister;
    RECORD(PasswordAuthGrantType, Type, AllowLogin, ForceLogin, AllowRegister)
};

// A way to sign in. Its type is "Password" or the name of a Distribution::LoginType.
struct GrantType {
    std::string Type;
    PasswordAuthGrantType Password = {};  // Used only if IsPasswordAuth.

    bool IsPasswordAuth() const { return Type == "Password"; }
};

template <>
struct JsonForm<GrantType> {
    static void Write(JsonWriter& json, const GrantType& grant);
    static void Read(JsonReader& json, GrantType& grant);
};

// A way to pay. Its type is the name of a Distribution::PayType.
struct NativePaymentType {
    std::string Type;
    RECORD(NativePaymentType, Type)
};

ENUM(EditableKind, Never, Always, Once);

struct ProfileField {
    EditableKind Editable = EditableKind::Never;
    bool Required = false;
    bool ChannelAllowed = false;  // For players who have signed in through a channel.
    RECORD(ProfileField, Editable, Required, ChannelAllowed)
};

struct Profiles {
    ProfileField Phone, Email, Password, Google, Apple;
    ProfileField LogOut{EditableKind::Always, false, true};
    ProfileField VNLogo;
    RECORD(Profiles, Phone, Email, Password, Google, Apple, Named(LogOut, "logout"), Named(VNLogo, "vn_logo"))
};

struct AdditionalRules {
    bool ShowCloudInfoButton = false;
    bool ShouldRealNameAuth = false;
    bool ShouldAntiAddictionAuth = false;
    bool ShouldLinkPhoneNumber = false;
    bool ShouldLimitRegiste = false;
    std::string LimitRegisteMsg;
    OrderedMap<std::string, bool> AllowUserProfileModified;
    bool ShowPrivacyPolicy = false;  // The player must be asked for his consent.
    bool UseComplexPasswordCheck = false;
    RECORD(AdditionalRules, ShowCloudInfoButton, ShouldRealNameAuth, ShouldAntiAddictionAuth, ShouldLinkPhoneNumber,
           ShouldLimitRegiste, LimitRegisteMsg, AllowUserProfileModified, ShowPrivacyPolicy, UseComplexPasswordCheck)
};

// The policies of the identity check and of the limits for minors.
ENUM_BY_NAME(RealNameSourcePolicy, ThirdPartyChannel, PandrelServer, PandrelServerVietnam);
ENUM_BY_NAME(RealNameCheckPolicy, LocalClient, LocalClientVietnam, PandrelServerChina, PandrelServerVietnam);
ENUM_BY_NAME(AntiAddictionCheckPolicy, ThirdPartyChannel, PandrelChinaMainland, PandrelVietnam);

struct RealNameRelationConfig {
    UniversalSdkType LoginSdkType{};
    ::RealNameSourcePolicy RealNameSourcePolicy{};
    RealNameCheckPolicy realNameCheckPolicy{};
    RECORD(RealNameRelationConfig, LoginSdkType, RealNameSourcePolicy,
           Named(realNameCheckPolicy, "realNameVerifyPolicy"))
};

struct RealNameChannelConfig {
    bool isEnabled = false;
    bool isAllowChangeRealName = false;
    bool isEnableNetConfig = false;
    int cacheTtl = 7;  // In days.
    std::vector<RealNameRelationConfig> relationConfig;
    RECORD(RealNameChannelConfig, isEnabled, isAllowChangeRealName, isEnableNetConfig, cacheTtl, relationConfig)
};

struct AntiAddictionRelationConfig {
    UniversalSdkType LoginSdkType{};
    AntiAddictionCheckPolicy antiAddictionCheckPolicy{};
    RECORD(AntiAddictionRelationConfig, LoginSdkType, Named(antiAddictionCheckPolicy, "antiAddictionPolicy"))
};

// Limits for minors. Not used by the game yet.
struct AntiAddictionChannelConfig {
    bool isEnabled = false;
    bool isEnableCADPA = false;  // Refuses players below cadpaAgeLimit.
    uint32_t cadpaAgeLimit = 12;
    bool useTiaoxiu = true;  // Whether public holidays change the limits.
    std::vector<AntiAddictionRelationConfig> relationConfig;
    RECORD(AntiAddictionChannelConfig, isEnabled, isEnableCADPA, cadpaAgeLimit, useTiaoxiu, relationConfig)
};
