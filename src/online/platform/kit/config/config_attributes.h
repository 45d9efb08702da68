#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/text/named_enum.h"

// Rules for a channel's configuration.

// clang-format off
ENUM(AttributeKind,
    // The arguments of these rules are keys.
    RequireAppParam, ToggleDefaultAppParam, RequireSdkParam, ManifestValue, ManifestPlaceholders,
    // The arguments of these rules are members of an enum.
    RequireAndroid, RequireAccount, RequirePay, RequireAd, RequireSpecial, RequireVantorSdk, DefaultTag,
    // The argument of these rules is a type, a text or a number.
    ResourceField, ConfigLabelText, ConfigPropertyOrder,
    // These rules have no arguments.
    ChannelTag, ChannelTagsGUI, ChannelNameGUI, Activate, LimitChangeText, SdkParam, AppParam, VantorSdkInfosGUI);
// clang-format on

struct ConfigAttribute {
    std::string_view type, member;  // The member that the rule is for. If empty, the rule is for the type.
    AttributeKind kind;
    std::string_view arguments = "";  // Separated by spaces.

    std::vector<std::string_view> Arguments() const;

    // For example "[RequireSdkParamAttribute("appId", "appKey")]".
    std::string GetDeclareCode() const;
};

std::span<const ConfigAttribute> AllConfigAttributes();
std::vector<ConfigAttribute> AttributesOf(std::string_view type, std::string_view member);

template <NamedEnum T>
std::vector<ConfigAttribute> AttributesOf(T member) {
    return AttributesOf(DeclarationOf(member).type, EnumName(member));
}

namespace ChannelTags {

std::vector<std::string_view> Tags();
int GetTagIndex(std::string_view tag);  // Ignores case. Returns -1 for an unknown tag.

}  // namespace ChannelTags
