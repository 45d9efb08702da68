#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/text/named_enum.h"

// Rules for the configuration's members and fields, for tools that prepare a channel's build. The game reads only the
// default tags.

// clang-format off
ENUM(AttributeKind,
    RequireAppParam, ToggleDefaultAppParam, RequireSdkParam, ManifestValue, ManifestPlaceholders,  // Arguments: keys.
    // Arguments: members of an enum.
    RequireAndroid, RequireAccount, RequirePay, RequireAd, RequireSpecial, RequireVantorSdk, DefaultTag,
    ResourceField, ConfigLabelText, ConfigPropertyOrder,  // Argument: a type, a text or a number.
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
