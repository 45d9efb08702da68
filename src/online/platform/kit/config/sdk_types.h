/*
 * Enumerates the login, payment, channel, agent, ad and SDK types that configurations refer to. An
 * entry without a number takes the previous one plus 1, so inserting or reordering entries
 * renumbers those that follow. Other code builds on the names too: agent and SDK names become
 * parts of package names, and channel tags are compared as text. Similar lists differ in numbers
 * and sometimes in spelling, so one can't stand in for another.
 */
#pragma once

#include "engine/text/named_enum.h"

// The type of a login, a payment or an agent. Sessions store it, and AgentHub finds agents by it.
ENUM_BY_NAME(UniversalSdkType, Unknown, AccountName, Phone, Email, Carrier, SMS, HuLuXia, Google = 8, AppleGameCenter,
             Steam, Guest, Apple, BiliBili, ShangYou, Game4399, GooglePlay, TapTap, SamSung, LianYun233, MoMoYu,
             KuaiShou, XiaoMi, UC, HeZi4399, ByteDance, Game7723, BaiDu, GlobalAggregation, FaceBook, HuaWeiOVS,
             Pingxx = 1000, PayerMax);

// The login and payment types in a distribution's configuration. Don't cast them to UniversalSdkType: the numbers
// differ.
namespace Distribution {

// Numbered like UniversalSdkType up to BaiDu = 27, then shifted: FaceBook is 28 here and 29 there,
// where 28 is GlobalAggregation. Sms is also spelled differently.
ENUM(LoginType, Unknown, AccountName, Phone, Email, Carrier, Sms, HuLuXia, Google = 8, AppleGameCenter, Steam, Guest,
     Apple, BiliBili, ShangYou, Game4399, GooglePlay, TapTap, SamSung, LianYun233, MoMoYu, KuaiShou, XiaoMi, UC,
     HeZi4399, ByteDance, Game7723, BaiDu, FaceBook, HuaWeiOVS);

// Numbered independently: Steam is 3 here but 10 in UniversalSdkType, where 3 is Email.
ENUM(PayType, Unknown, PingXX, HuLuXia, Steam, Game4399, ShangYou, GooglePlay, AppleIAP, BiliBili, SamSung, LianYun233,
     MoMoYu, KuaiShou, XiaoMi, HeZi4399, UC, ByteDance, Game7723, BaiDu, PayerMax, GlobalAggregation, HuaWeiOVS);

}  // namespace Distribution

// An agent's number doesn't reliably give its channel: 1801 in AndroidAgentType is
// HeZi4399Account, yet 1800 here is Uc and HeZi4399 is 1900.
ENUM_BY_NAME(ChannelType, None, IOS = 100, GooglePlay = 200, PingXX = 300, KuaiShou = 700, BiliBili = 800,
             SamSung = 1000, Gourd = 1100, ShangYou = 1200, Game4399 = 1300, Steam = 1400, LianYun233 = 1500,
             MoMoYu = 1600, XiaoMi = 1700, Uc = 1800, HeZi4399 = 1900);

// SdkConfig::HasTag looks for these names, ignoring case, so renaming one stops it from matching
// tags already configured.
ENUM_BY_NAME(BaseChannelTag, ShowDebugLog, Polymerize, International);

// The agents that a configuration can name.
ENUM_BY_NAME(VantorAccountAgent, AndroidAccountAgent, IOSAccountAgent, EmptyAccountAgent, GooglePlayAccountAgent,
             ShangYouAccountAgent, TapTapAccountAgent, SteamAccountAgent, FaceBookAccountAgent);
// AndroidPayAgent is 0, so a new PayAgentConfig starts with it, and Empty() has to set
// EmptyPayAgent itself.
ENUM_BY_NAME(VantorPayAgent, AndroidPayAgent, EmptyPayAgent, GooglePlayPayAgent, BiliBiliPayAgent, VantorIAPAgent,
             Game4399PayAgent, PingXXPayAgent, SteamPayAgent, ShangYouPayAgent, UCPayAgent, Game7723PayAgent,
             ByteDancePayAgent, KuaiShouPayAgent, PayerMaxPayAgent, BaiDuPayAgent, GlobalAggregationAgent);
ENUM_BY_NAME(VantorAdAgent, AndroidAdAgent, EmptyAdAgent, TradPlusIOSAdAgent, TradPlusGooglePlayAdAgent,
             ToBidIOSAdAgent, ToBidAndroidAdAgent, ToBidGooglePlayAdAgent, ToBidIOSGlobalAdAgent, ShangYouAdAgent,
             Game4399AdAgent, TradPlusAndroidAdAgent);
// EmptySpecialAgent is 1 but EmptyAccountAgent is 2, so AgentConfigOf needs the empty value as a
// template argument.
ENUM_BY_NAME(VantorSpecialAgent, AndroidSpecialAgent, EmptySpecialAgent, iOSSpecialAgent, GooglePlaySpecialAgent);

// The native package that an agent needs.
ENUM_BY_NAME(AndroidAgentType, None, IOS = 100, GoogleAccount = 201, GooglePlayPay, GooglePlaySpecial,
             TapTapAccount = 301, PingXXPay, TapTapSpecial, KuaiShouAccount = 701, KuaiShouPay, KuaiShouSpecial,
             BiliBiliAccount = 801, BiliBiliPay, BiliBiliSpecial, GamePop = 900, SamSungAccount = 1001, SamSungPay,
             SamSungAd, SamSungSpecial, GourdAccount = 1101, GourdPay, GourdSpecial, ShangYouAccount = 1201,
             ShangYouPay, ShangYouSpecial, ShangYouAd, Game4399Account = 1301, Game4399Pay, Game4399Special, Game4399Ad,
             HuaWeiOVSAccount = 1401, HuaWeiOVSPay, HuaWeiOVSAd, HuaWeiOVSSpecial, LianYun233Account = 1501,
             LianYun233Pay, LianYun233Special, MoMoYuAccount = 1601, MoMoYuPay, MoMoYuSpecial, XiaoMiAccount = 1701,
             XiaoMiPay, XiaoMiSpecial, XiaoMiAd, HeZi4399Account = 1801, HeZi4399Pay, HeZi4399Special, HeZi4399Ad,
             UCAccount = 1901, UCPay, UCSpecial, UCAd, ByteDanceAccount = 2001, ByteDancePay, Game7723Account = 2101,
             Game7723Pay, Game7723Special, BaiDuAccount = 2201, BaiDuPay, BaiDuSpecial, ScriptedAccount = 9001,
             ScriptedPay, ScriptedAd, ScriptedSpecial);

ENUM_BY_NAME(AdType, RewardVideo, Interstitial, Banner, Splash);

// VantorSdkInfo lowercases these names for its packages: ToBidiOS gives
// "com.pandrel.sdk.wrapper.tobidios". Two names that differ only in case would share a package.
ENUM_BY_NAME(VantorSdkType, None, Bugly, TradPlusGooglePlay, VantorIAP, GooglePlayGames, IOSAccount, TradPlusAndroid,
             TradPlusIOS, ThinkingAnalytics, KTPlay, ToBidAndroidCN, ToBidAndroidGlobal, ToBidiOS, TapTap, SteamAccount,
             SteamPay, NewPrivacy, BytedanceAnalyse, PDNS, AndroidOAID, RealName, ToBidiOSGlobal, UMP, FaceBookAgent,
             FaceBook);
