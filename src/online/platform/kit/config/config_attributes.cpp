#include "online/platform/kit/config/config_attributes.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include "engine/text/strings.h"
#include "online/platform/kit/config/sdk_types.h"

namespace {
namespace attribute_rows {

using Kind = AttributeKind;
constexpr std::string_view Login = "UniversalSdkType", Account = "VantorAccountAgent", Pay = "VantorPayAgent",
                           Ad = "VantorAdAgent", Special = "VantorSpecialAgent", Android = "AndroidAgentType",
                           Package = "VantorSdkType";

constexpr ConfigAttribute All[] = {
    // What the login and payment types need.
    {Login, "HuLuXia", Kind::RequireAndroid, "GourdAccount GourdPay"},
    {Login, "Google", Kind::RequireAccount, "GooglePlayAccountAgent"},
    {Login, "Google", Kind::RequirePay, "VantorIAPAgent GooglePlayPayAgent"},
    {Login, "Google", Kind::RequireAndroid, "None GooglePlayPay"},
    {Login, "Apple", Kind::RequireAccount, "IOSAccountAgent"},
    {Login, "Apple", Kind::RequirePay, "VantorIAPAgent"},
    {Login, "Apple", Kind::RequireAndroid, "None"},
    {Login, "BiliBili", Kind::RequirePay, "BiliBiliPayAgent"},
    {Login, "ShangYou", Kind::RequireAccount, "ShangYouAccountAgent"},
    {Login, "ShangYou", Kind::RequirePay, "ShangYouPayAgent"},
    {Login, "ShangYou", Kind::RequireAd, "ShangYouAdAgent"},
    {Login, "Game4399", Kind::RequirePay, "Game4399PayAgent"},
    {Login, "Game4399", Kind::RequireAd, "Game4399AdAgent"},
    {Login, "LianYun233", Kind::RequireAndroid, "LianYun233Account LianYun233Pay LianYun233Special"},
    {Login, "MoMoYu", Kind::RequireAndroid, "MoMoYuAccount MoMoYuPay MoMoYuSpecial"},
    {Login, "KuaiShou", Kind::RequireAndroid, "KuaiShouAccount KuaiShouPay KuaiShouSpecial"},
    {Login, "HuaWeiOVS", Kind::RequireAndroid, "HuaWeiOVSAccount HuaWeiOVSPay HuaWeiOVSSpecial"},
    {Login, "Game7723", Kind::RequireAndroid, "Game7723Account Game7723Pay Game7723Special"},
    {Login, "Game7723", Kind::RequirePay, "Game7723PayAgent"},
    {Login, "XiaoMi", Kind::RequireAndroid, "XiaoMiAccount XiaoMiPay XiaoMiSpecial XiaoMiAd"},
    {Login, "HeZi4399", Kind::RequireAndroid, "HeZi4399Account HeZi4399Pay HeZi4399Special HeZi4399Ad"},
    {Login, "UC", Kind::RequireAndroid, "UCAccount UCPay UCSpecial UCAd"},
    {Login, "UC", Kind::RequirePay, "UCPayAgent"},
    {Login, "ByteDance", Kind::RequireAndroid, "ByteDanceAccount ByteDancePay"},
    {Login, "ByteDance", Kind::RequirePay, "ByteDancePayAgent"},
    {Login, "BaiDu", Kind::RequireAndroid, "BaiDuAccount BaiDuPay BaiDuSpecial"},
    {Login, "BaiDu", Kind::RequirePay, "BaiDuPayAgent"},
    {Login, "FaceBook", Kind::RequireAccount, "FaceBookAccountAgent"},
    {Login, "Pingxx", Kind::RequirePay, "PingXXPayAgent"},
    {Login, "PayerMax", Kind::RequirePay, "PayerMaxPayAgent"},

    // What the agents and their native packages need.
    {Account, "IOSAccountAgent", Kind::RequireAndroid, "None"},
    {Account, "IOSAccountAgent", Kind::RequireVantorSdk, "IOSAccount"},
    {Account, "EmptyAccountAgent", Kind::RequireAndroid, "None"},
    {Account, "GooglePlayAccountAgent", Kind::RequireAndroid, "None"},
    {Account, "GooglePlayAccountAgent", Kind::RequireVantorSdk, "GooglePlayGames"},
    {Account, "GooglePlayAccountAgent", Kind::RequireSdkParam, "app_id web_client_id"},
    {Account, "GooglePlayAccountAgent", Kind::ManifestValue, "gms_app_id"},
    {Account, "TapTapAccountAgent", Kind::RequireVantorSdk, "TapTap"},
    {Account, "TapTapAccountAgent", Kind::RequireSdkParam, "client_id"},
    {Account, "SteamAccountAgent", Kind::RequireVantorSdk, "SteamAccount"},
    {Account, "FaceBookAccountAgent", Kind::RequireAndroid, "None"},
    {Account, "FaceBookAccountAgent", Kind::RequireVantorSdk, "FaceBookAgent"},
    {Pay, "EmptyPayAgent", Kind::RequireAndroid, "None"},
    {Pay, "GooglePlayPayAgent", Kind::RequireAndroid, "GooglePlayPay"},
    {Pay, "GlobalAggregationAgent", Kind::RequireAndroid, "GooglePlayPay"},
    {Pay, "BiliBiliPayAgent", Kind::RequireAndroid, "BiliBiliPay"},
    {Pay, "VantorIAPAgent", Kind::RequireAndroid, "None"},
    {Pay, "VantorIAPAgent", Kind::RequireVantorSdk, "VantorIAP"},
    {Pay, "PingXXPayAgent", Kind::RequireSdkParam, "payway"},
    {Pay, "SteamPayAgent", Kind::RequireVantorSdk, "SteamPay"},
    {Pay, "PayerMaxPayAgent", Kind::RequireAndroid, "None"},
    {Ad, "EmptyAdAgent", Kind::RequireAndroid, "None"},
    {Ad, "TradPlusIOSAdAgent", Kind::RequireAndroid, "None"},
    {Ad, "TradPlusIOSAdAgent", Kind::RequireVantorSdk, "TradPlusIOS"},
    {Ad, "TradPlusIOSAdAgent", Kind::RequireSdkParam, "tradplus_appid"},
    {Ad, "TradPlusIOSAdAgent", Kind::ManifestValue, "GADApplicationIdentifier"},
    {Ad, "TradPlusGooglePlayAdAgent", Kind::RequireAndroid, "None"},
    {Ad, "TradPlusGooglePlayAdAgent", Kind::RequireVantorSdk, "TradPlusGooglePlay UMP"},
    {Ad, "TradPlusGooglePlayAdAgent", Kind::RequireSdkParam, "tradplus_appid"},
    {Ad, "TradPlusGooglePlayAdAgent", Kind::ManifestValue, "admob_appid applovin_sdk_key"},
    {Ad, "TradPlusGooglePlayAdAgent", Kind::ManifestPlaceholders, "fb_appid"},
    {Ad, "TradPlusAndroidAdAgent", Kind::RequireAndroid, "None"},
    {Ad, "TradPlusAndroidAdAgent", Kind::RequireVantorSdk, "TradPlusAndroid"},
    {Ad, "TradPlusAndroidAdAgent", Kind::RequireSdkParam, "tradplus_appid"},
    {Ad, "ToBidIOSAdAgent", Kind::RequireAndroid, "None"},
    {Ad, "ToBidIOSAdAgent", Kind::RequireVantorSdk, "ToBidiOS"},
    {Ad, "ToBidIOSAdAgent", Kind::RequireSdkParam, "tobid_appid"},
    {Ad, "ToBidAndroidAdAgent", Kind::RequireAndroid, "None"},
    {Ad, "ToBidAndroidAdAgent", Kind::RequireVantorSdk, "ToBidAndroidCN"},
    {Ad, "ToBidAndroidAdAgent", Kind::RequireSdkParam, "tobid_appid"},
    {Ad, "ToBidGooglePlayAdAgent", Kind::RequireAndroid, "None"},
    {Ad, "ToBidGooglePlayAdAgent", Kind::RequireVantorSdk, "ToBidAndroidGlobal UMP"},
    {Ad, "ToBidGooglePlayAdAgent", Kind::RequireSdkParam, "tobid_appid"},
    {Ad, "ToBidGooglePlayAdAgent", Kind::ManifestValue, "admob_appid"},
    {Ad, "ToBidIOSGlobalAdAgent", Kind::RequireAndroid, "None"},
    {Ad, "ToBidIOSGlobalAdAgent", Kind::RequireVantorSdk, "ToBidiOSGlobal UMP"},
    {Ad, "ToBidIOSGlobalAdAgent", Kind::RequireSdkParam, "tobid_appid"},
    {Ad, "ToBidIOSGlobalAdAgent", Kind::ManifestValue, "GADApplicationIdentifier"},
    {Special, "EmptySpecialAgent", Kind::RequireAndroid, "None"},
    {Special, "GooglePlaySpecialAgent", Kind::RequireAndroid, "GooglePlaySpecial"},
    {Android, "PingXXPay", Kind::RequireSdkParam, "qqpay_key"},
    {Android, "PingXXPay", Kind::ManifestValue, "qqpay_key"},
    {Android, "KuaiShouAccount", Kind::RequireSdkParam, "scheme appId appName"},
    {Android, "KuaiShouAccount", Kind::ManifestValue, "scheme"},
    {Android, "BiliBiliAccount", Kind::RequireSdkParam, "appId appKey serverId serverName merchantId scheme orderUrl"},
    {Android, "SamSungAccount", Kind::RequireSdkParam, "szApplyNo szPublishKey szMerchNo"},
    {Android, "GourdAccount", Kind::RequireSdkParam, "appId notifyUrl isLandScape"},
    {Android, "LianYun233Account", Kind::RequireSdkParam, "appKey"},
    {Android, "MoMoYuAccount", Kind::RequireSdkParam,
     "appId gameName loginMode privacyTime applogScheme payKey apmAid"},
    {Android, "XiaoMiAccount", Kind::RequireSdkParam, "miGameAppId miGameAppKey"},
    {Android, "XiaoMiAccount", Kind::ManifestValue, "miGameAppId miGameAppKey"},
    {Android, "HeZi4399Account", Kind::RequireSdkParam, "gameKey isLandscape"},
    {Android, "UCAccount", Kind::RequireSdkParam, "gameId isLandscape ucScheme"},
    {Android, "UCAccount", Kind::ManifestPlaceholders, "ucScheme"},
    {Android, "ByteDanceAccount", Kind::RequireSdkParam, "app_id screen_orientation union_mode debug_mode osdk_type"},
    {Android, "Game7723Account", Kind::RequireSdkParam, "appId appKey"},
    {Android, "BaiDuAccount", Kind::RequireSdkParam, "appId appKey isLandscape"},

    // What the SDK packages need.
    {Package, "Bugly", Kind::RequireAppParam, "bugly_appid"},
    {Package, "KTPlay", Kind::RequireAppParam, "ktplay_appkey ktplay_appsecret"},
    {Package, "NewPrivacy", Kind::RequireAppParam, "privacyUrl"},
    {Package, "BytedanceAnalyse", Kind::RequireAppParam, "bytedance_appId bytedance_channel"},
    {Package, "FaceBookAgent", Kind::RequireAppParam, "fb_app_id fb_app_secret"},

    // The enum of all tags, and the default tags of some channel types.
    {"BaseChannelTag", "", Kind::ChannelTag},
    {"ChannelType", "IOS", Kind::DefaultTag, "International"},
    {"ChannelType", "GooglePlay", Kind::DefaultTag, "International"},
    {"ChannelType", "ShangYou", Kind::DefaultTag, "Polymerize"},

    // How an editor shows the fields.
    {"SdkConfig", "usePDns", Kind::ToggleDefaultAppParam, "accountID accessKeySecret accessKeyId"},
    {"SdkConfig", "appParams", Kind::AppParam},
    {"SdkConfig", "tags", Kind::ChannelTagsGUI},
    {"SdkConfig", "vantorSdks", Kind::VantorSdkInfosGUI},
    {"ProjectConfig", "tags", Kind::ChannelTagsGUI},
    {"DistroInfo", "Name", Kind::ChannelNameGUI},
    {"GameConfig", "Version", Kind::LimitChangeText},
    {"AgentConfig", "sdkParams", Kind::SdkParam},
    {"AgentConfig", "universalType", Kind::ConfigPropertyOrder, "10"},
    {"AgentConfig", "vantorAgent", Kind::ConfigPropertyOrder, "9"},
    {"AgentConfig", "androidAgentInfo", Kind::ConfigPropertyOrder, "8"},
    {"AdAgentConfig", "ads", Kind::ConfigPropertyOrder, "-1"},
    {"SdkConfigBuild", "activated", Kind::Activate},
    {"SdkConfigBuild", "legacyIcon", Kind::ResourceField, "Texture"},
    {"SdkConfigBuild", "roundIcon", Kind::ResourceField, "Texture"},
    {"SdkConfigBuild", "adptiveForeground", Kind::ResourceField, "Texture"},
    {"SdkConfigBuild", "adptiveBackground", Kind::ResourceField, "Texture"},
    {"SdkConfigBuild", "cornerSign", Kind::ResourceField, "Texture"},
};

}  // namespace attribute_rows
}  // namespace

std::vector<std::string_view> ConfigAttribute::Arguments() const {
    return arguments.empty() ? std::vector<std::string_view>() : Miscs::Split(arguments, ' ');
}

std::string ConfigAttribute::GetDeclareCode() const {
    const std::string_view enumeration = kind == AttributeKind::RequireAndroid     ? attribute_rows::Android
                                         : kind == AttributeKind::RequireVantorSdk ? attribute_rows::Package
                                                                                   : "";
    std::vector<std::string> written;
    for (const std::string_view argument : Arguments()) {
        written.push_back(enumeration.empty() ? fmt::format("\"{}\"", argument)
                                              : fmt::format("{}.{}", enumeration, argument));
    }
    return fmt::format("[{}Attribute({})]", EnumName(kind), fmt::join(written, ", "));
}

std::span<const ConfigAttribute> AllConfigAttributes() { return attribute_rows::All; }

std::vector<ConfigAttribute> AttributesOf(std::string_view type, std::string_view member) {
    std::vector<ConfigAttribute> found;
    for (const ConfigAttribute& attribute : AllConfigAttributes()) {
        if (attribute.type == type && attribute.member == member) found.push_back(attribute);
    }
    return found;
}

std::vector<std::string_view> ChannelTags::Tags() {
    std::vector<std::string_view> tags;
    for (const auto& member : DeclarationOf(BaseChannelTag()).Members()) tags.push_back(member.name);
    return tags;
}

int ChannelTags::GetTagIndex(std::string_view tag) {
    const std::vector<std::string_view> tags = Tags();
    for (size_t index = 0; index < tags.size(); ++index) {
        if (Miscs::EqualsIgnoringCase(tags[index], tag)) return int(index);
    }
    return -1;
}
