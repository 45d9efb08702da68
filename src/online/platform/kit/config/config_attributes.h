#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/text/named_enum.h"

// What the members and fields of the configuration need of each other, and how an editor shows them: for tools that put
// a channel's build together. The game reads only the default tags.

// clang-format off
ENUM(AttributeKind,
    RequireAppParam, ToggleDefaultAppParam, RequireSdkParam, ManifestValue, ManifestPlaceholders,  // Hold keys.
    RequireAndroid, RequireAccount, RequirePay, RequireAd, RequireSpecial, RequireVantorSdk, DefaultTag,  // Members.
    ResourceField, ConfigLabelText, ConfigPropertyOrder,  // A type, a text, a number.
    ChannelTag, ChannelTagsGUI, ChannelNameGUI, Activate, LimitChangeText, SdkParam, AppParam, VantorSdkInfosGUI);
// clang-format on

struct ConfigAttribute {
    std::string_view type, member;  // That it stands on; without a member, on the type itself.
    AttributeKind kind;
    std::string_view arguments = "";  // With blanks between them.

    std::vector<std::string_view> Arguments() const;

    // [RequireSdkParamAttribute("appId", "appKey")]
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
int GetTagIndex(std::string_view tag);  // In any case; -1 for an unknown tag.

}  // namespace ChannelTags
