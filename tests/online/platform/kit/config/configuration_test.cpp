#include <fmt/format.h>
#include <gmock/gmock.h>

#include "online/platform/kit/common_agent.h"
#include "online/platform/kit/config/config_attributes.h"
#include "online/platform/kit/config/sdk_config_manager.h"
#include "online/platform/kit/kit_app.h"
#include "support/expected_log.h"
#include "support/shell.h"
#include "support/source_folder.h"

namespace configuration_test {

using testing::ElementsAre;
using testing::HasSubstr;
using Kind = UniversalSdkType;

GameConfig WithDistro(const std::string& members) {
    return *JsonUtil::ParseJson<GameConfig>(R"({"distro":{)" + members + "}}");
}

TEST(GameConfig, MapsLoginsAndPaymentsToUniversalKinds) {
    const GameConfig config = WithDistro(R"("grantTypes":[{"type":"Guest"},{"type":"guest"},{"type":"FaceBook"},
        {"type":"Password","allowLogin":1},{"type":"Password","allowLogin":2},{"type":"Sms"},{"type":"AppleGameCenter"},
        {"type":"29"},{"type":"7"},{"type":"1000"},{}])");
    EXPECT_THAT(*config.GetAllGrantTypeKey(),
                ElementsAre(Kind::Guest, Kind::Unknown, Kind::FaceBook, Kind::Phone, Kind::Email, Kind::SMS,
                            Kind::AppleGameCenter, Kind::HuaWeiOVS, Kind::Unknown, Kind::Unknown, Kind::Unknown));
    EXPECT_EQ(config.Distro.GetPasswordAuth()->AllowLogin, PasswordAuthAccountType::Phone);
    EXPECT_FALSE(WithDistro("").GetAllGrantTypeKey());

    const int kindOfPayType[] = {0,  1000, 6,  10, 15, 14, 16, 12,   13, 18, 19, 20,
                                 21, 22,   24, 23, 25, 26, 27, 1001, 28, 30, 0};
    for (size_t type = 0; type < std::size(kindOfPayType); ++type)
        EXPECT_EQ(int(GameConfig::GetSdkTypeFromPayType({std::to_string(type)})), kindOfPayType[type]) << type;
    for (int type = 8; type <= 27; ++type)
        EXPECT_EQ(int(GameConfig::GetSdkTypeFromGrantType({std::to_string(type)})), type);
}

TEST(GameConfig, KeepsTheFormOfItsFile) {
    GameConfig config = WithDistro(R"("profiles":null,"subDistroIds":{"7":{"id":"sub"}},"grantTypes":[{"type":"Guest"}],
        "buildConfig":{"channelType":"ShangYou","tags":["ShowDebugLog"],"appParams":{" a ":" b "},"roundIcon":" r ",
        "accountAgentConfigs":[{"androidAgentInfo":{"androidAgent":201,"version":"1.2"}}],
        "payAgentConfigs":[{"androidAgentInfo":{}},{}],"vantorSdks":[{"sdkType":"UMP","version":"2.1.0"}]})");
    SdkConfigBuild& build = config.Distro.BuildConfig;
    EXPECT_TRUE(config.Distro.IsBlendDistro());
    EXPECT_THAT(build.FinalTags(), ElementsAre("Polymerize", "ShowDebugLog"));
    EXPECT_TRUE(build.HasTag("polymerize"));
    EXPECT_THAT(build.GetSdkWrapperBundles(), ElementsAre("com.pandrel.sdk.agent:googleaccount:1.2"));
    build.Trim();
    build.adAgentConfigs.push_back(AdAgentConfig::Empty());

    const std::string json = JsonHelper::ToJson(config);
    for (const char* part :
         {R"("grantTypes":[{"type":"Guest"}])", R"("logout":{"editable":1,"required":false,"channelAllowed":true})",
          R"("realNameConfig":null)", R"("appParams":{"a":"b"})", R"("roundIcon":"r")",
          R"("androidAgent":"GoogleAccount")", R"("vantorAgent":"EmptyAdAgent","ads":[])", R"("targetSdkVersion":30)",
          R"("VantorPackageNameWithVersion":"com.pandrel.sdk.wrapper.ump@2.1.0")"}) {
        EXPECT_THAT(json, HasSubstr(part));
    }
    EXPECT_EQ(JsonHelper::ToJson(*JsonUtil::ParseJson<GameConfig>(json)), json);
}

TEST(ConfigAttributes, NameOnlyMembersThatExist) {
    const std::pair<AttributeKind, EnumDeclaration> lists[] = {
        {AttributeKind::RequireAndroid, DeclarationOf(AndroidAgentType())},
        {AttributeKind::RequireAccount, DeclarationOf(VantorAccountAgent())},
        {AttributeKind::RequirePay, DeclarationOf(VantorPayAgent())},
        {AttributeKind::RequireAd, DeclarationOf(VantorAdAgent())},
        {AttributeKind::RequireSpecial, DeclarationOf(VantorSpecialAgent())},
        {AttributeKind::RequireVantorSdk, DeclarationOf(VantorSdkType())},
        {AttributeKind::ConfigLabelText, DeclarationOf(Kind())},
    };
    for (const ConfigAttribute& attribute : AllConfigAttributes()) {
        for (const auto& [kind, list] : lists) {
            std::vector<std::string_view> names =
                attribute.kind == kind ? attribute.Arguments() : std::vector<std::string_view>();
            if (attribute.type == list.type) names.push_back(attribute.member);
            for (const std::string_view name : names) EXPECT_TRUE(list.Parse(name, LetterCase::Matters)) << name;
        }
    }
    const auto attributes = AttributesOf(VantorAdAgent::TradPlusGooglePlayAdAgent);
    EXPECT_EQ(attributes.at(1).GetDeclareCode(),
              "[RequireVantorSdkAttribute(VantorSdkType.TradPlusGooglePlay, VantorSdkType.UMP)]");
    EXPECT_EQ(attributes.at(3).GetDeclareCode(), R"([ManifestValueAttribute("admob_appid", "applovin_sdk_key")])");
    EXPECT_EQ(ChannelTags::GetTagIndex("international"), 2);
}

struct Configurations : testing::Test, KitMachine {
    void SaveDistribution(const std::string& id, const char* file) {
        GameConfig config;
        config.Distro.Id = id;
        WriteFile(folders.readOnly / file, CryptUtil::EncryptDES(JsonUtil::ToJson(config), Settings::DistributionKey));
    }
};

TEST_F(Configurations, ThePackedOnesSignInAsTheySay) {
    folders.readOnly = PackedDataFolder();
    KitApp app(*this);
    auto& shipped = app.Get<SdkConfigManager>();
    EXPECT_EQ(shipped.gameConfig().GetDefaultGrantTypeKey(), Kind::Guest);
    EXPECT_TRUE(shipped.gameConfig().Distro.BuildConfig.accountAgentConfigs.empty());
    EXPECT_TRUE(shipped.GetPrivacySwitch());
    EXPECT_EQ(shipped.projectConfig().gameId, shipped.gameConfig().Id);
    EXPECT_THROW(shipped.ChooseDistribution("../distroConfig"), std::invalid_argument);
    for (const auto& [name, kind] : {std::pair("email", Kind::Email),
                                     {"phone", Kind::Phone},
                                     {"both", Kind::Email},
                                     {"scripted", Kind::Carrier}}) {
        SdkConfigManager chosen(app);
        chosen.ChooseDistribution(name);
        EXPECT_EQ(chosen.gameConfig().GetDefaultGrantTypeKey(), kind);
    }

    auto& common = app.Get<CommonAgent>();
    common.Init();
    common.Init("too late");
    EXPECT_EQ(common.Config().ChannelName, "desktop");
    EXPECT_EQ(common.Config().GameVersion, shipped.gameConfig().Version);
    EXPECT_THAT(app.Logged(), ElementsAre());
}

TEST_F(Configurations, AMissingOrDamagedFileIsLookedForAgain) {
    KitApp app(*this);
    auto& manager = app.Get<SdkConfigManager>();
    EXPECT_THROW(manager.gameConfig(), std::invalid_argument);
    EXPECT_FALSE(manager.GetPrivacySwitch());
    EXPECT_FALSE(manager.FindProjectConfig());

    const ExpectedLog damage("密钥错误");
    WriteFile(folders.readOnly / "abo.bytes", "rubbish");
    EXPECT_FALSE(manager.FindGameConfig());
    EXPECT_THROW(manager.GetPrivacySwitch(), std::runtime_error);
    SaveDistribution("old", "abo.bytes");
    EXPECT_EQ(manager.gameConfig().Distro.Id, "old");
    SaveDistribution("new", "distroConfig.bytes");
    EXPECT_EQ(SdkConfigManager(app).gameConfig().Distro.Id, "new");
}

TEST_F(Configurations, TheCommonOneHasDefaultsAndIsSetOnce) {
    KitApp app(*this);
    auto& common = app.Get<CommonAgent>();
    common.Init("channel");
    EXPECT_EQ(common.Config().GameVersion, "2.2.1");
    common.SetConfig(CommonConfig());
    EXPECT_EQ(common.Config().ChannelName, "channel");
    common.SetConfig(CommonConfig(), true);
    EXPECT_EQ(common.Config().ChannelName, "");
    EXPECT_EQ(common.Wrapper().ToString(), "渠道名_设备码，设备码default_device_id,当前语言码");
    EXPECT_THAT(app.Logged(), ElementsAre(HasSubstr("没有设置Config"), HasSubstr("请勿重复设置CommonConfig"),
                                          HasSubstr("没有设置Wrapper")));
}

TEST_F(Configurations, ThePackerNamesSlipsAndWritesNothing) {
    CopyFolder(SourceFolder() / "content/platform", folder / "source");
    WriteFile(folder / "source/distributions/slip.json",
              R"({"grantTypes":[{"type":"guest"}],"additionalRules":{"showPrivacy":true}})");
    const ShellResult result = RunShell(fmt::format("cd {} && {} source data 2>&1", Quoted(folder.Path()),
                                                    Quoted(PackedDataFolder() / "../bin/pack_platform")));
    EXPECT_EQ(result.exitCode, 1);
    EXPECT_THAT(result.output,
                testing::AllOf(HasSubstr("slip.json, showPrivacy:"), HasSubstr("slip.json, grantTypes:")));
    EXPECT_FALSE(exists(folder / "data"));
}

}  // namespace configuration_test
