/*
 * Checks where the real-name settings of a channel come from: the packed files, earlier downloads,
 * or the server. A SettingsApp starts with the packed data, and the manager then loads from the
 * cache or fetches and puts the result into RealNameSettings. Damaged downloads fall back to what
 * is packed, and a fetch without an answer falls back to the cache. Tests that need a download
 * write it before they call the manager.
 */
#include "online/realname/records/real_name_config_manager.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

#include "engine/cipher/text_ciphers.h"
#include "engine/files/files.h"
#include "online/online_app.h"
#include "online/platform/kit/common_agent.h"
#include "online/platform/kit/config/sdk_config_manager.h"
#include "online/platform/kit/log/log_helper.h"
#include "online/realname/records/real_name_data_save_path.h"
#include "online/scripted_peer.h"
#include "online/services/rpc_client.h"
#include "online/services/service_core.h"
#include "online/services/service_settings.h"
#include "server/test_server.h"
#include "settings.h"
#include "support/expected_log.h"

namespace real_name_config_manager_test {

using testing::HasSubstr;

// An app with the shipped settings.
struct SettingsApp : OnlineApp {
    explicit SettingsApp(const std::string& serverUrl, const std::string& channel = "desktop",
                         const std::string& pin = "") {
        // The folders, the server's address and the certificate check are set up before the core
        // starts. The channel comes last and selects the settings.
        Need<Folders>().readOnly = PackedDataFolder();
        Make<ServiceSettings>(ServiceSettings::ForServer(serverUrl, pin));
        RPCClient::InstallGlobalStrictPandrelCertificateValidation(*this);
        Make<PandrelServiceCore>(*this, "Chinese", Make<GameConfig>());
        Get<KitLog>().IsShowLog = false;
        Get<CommonAgent>().Init(channel);
    }

    RealNameConfigManager& Manager() { return Get<RealNameConfigManager>(); }
    const RealNameConfig& Settings() { return Get<RealNameSettings>().Config(); }
    // The name may contain a subfolder, such as "RealName/RealNameConfig.data".
    std::filesystem::path Download(const char* name) {
        return Get<RealNameDataSavePath>().RootPath() / "Config" / name;
    }
};

// Returns an encrypted settings file that turns on the real-name checks in the channel "desktop".
std::string SettingsThatAreOn() {
    // Settings are stored per channel, so an app in another channel finds nothing for itself in
    // this file.
    return DESCrypt::Encrypt(R"({"Channel2RealNameConfig": {"desktop": {"IsOpenRealNameTotalFunction": true}}})",
                             Settings::RealNameKey);
}

// The calendar is plain JSON, unlike the encrypted settings. Item1 is midnight in China as Unix
// time, and Item2 is the number of days.
constexpr const char* Calendar =
    R"({"VacationDays": [{"Item1": 1798732800, "Item2": 3}], "WorkingDays": []})";  // Three days from 2027-01-01 on.

TEST(RealNameConfigManagerTest, OnlyOneDistributionShipsWithLimits) {
    // A fixed result catches a change of the cipher that encrypting and decrypting with the same
    // code would hide. The 7 bytes of text are padded to 8, which are 12 characters in Base64.
    EXPECT_EQ(DESCrypt::Encrypt(R"({"a":1})", "abcdefg"), "UfWz9Q/X2dM=");
    for (const auto& entry : std::filesystem::directory_iterator(SourceFolder() / "content/platform/distributions")) {
        const std::string name = entry.path().stem();
        // This app only finds out the distribution's channel, with which the app under test is
        // then started.
        OnlineApp packed;
        packed.Need<Folders>().readOnly = PackedDataFolder();
        packed.Get<SdkConfigManager>().ChooseDistribution(name);
        SettingsApp app("http://127.0.0.1:1", packed.Get<SdkConfigManager>().gameConfig().Distro.Id);
        const RealNameConfig config = app.Manager().SetNetConfigFromCache(false);
        const bool isOn = name == "realname";
        EXPECT_EQ(config.IsOpenRealNameTotalFunction, isOn) << name;
        // For the limited distribution all three switches must be on. For the others it is enough
        // that one of them is off.
        EXPECT_EQ(config.IsOpenPlayTimeAddition && config.IsOpenCADPALimit && config.IsAdditionForceQuit, isOn) << name;
        EXPECT_EQ(config.AgeOfCADPA, 12) << name;
        EXPECT_EQ(config.ChildrenPlayDayLimit.size(), isOn ? 3u : 0u) << name;
    }
}

TEST(RealNameConfigManagerTest, AnUnknownChannelHasTheDefaults) {
    SettingsApp app("http://127.0.0.1:1", "elsewhere");
    EXPECT_EQ(app.Manager().RealNameConfig().ChildrenPurchaseLimit.size(), 3u);
    EXPECT_EQ(app.Get<KitLog>().FindLog("当前实名配置不存在elsewhere渠道的配置").size(), 1u);
    // A channel can also be loaded by name after the start, and its settings replace the defaults.
    app.Manager().LoadRealNameConfigByChannelName("desktop-realname");
    EXPECT_TRUE(app.Manager().RealNameConfig().IsOpenRealNameTotalFunction);
}

TEST(RealNameConfigManagerTest, EarlierDownloadsCountUnlessTheyAreDamaged) {
    SettingsApp app("http://127.0.0.1:1");
    WriteFile(app.Download("RealName/RealNameConfig.data"), SettingsThatAreOn());
    WriteFile(app.Download("RealNameVacation/VacationAndWorkdayConfig.data"), Calendar);
    app.Manager().SetNetConfigFromCache(false);
    EXPECT_TRUE(app.Settings().IsOpenRealNameTotalFunction);
    ASSERT_EQ(app.Settings().VocationDays.size(), 1u);
    EXPECT_EQ(app.Settings().VocationDays[0].dateTime.Local(), MakeDateTime(2027, 1, 1));

    WriteFile(app.Download("RealName/RealNameConfig.data"), "rubbish");
    // A lone brace is incomplete JSON, so the calendar fails in parsing.
    WriteFile(app.Download("RealNameVacation/VacationAndWorkdayConfig.data"), "{");
    // These expectations must exist before the call that logs the two problems.
    const ExpectedLog settings("RealNameConfig.data"), calendar("VacationAndWorkdayConfig.data");
    app.Manager().SetNetConfigFromCache(false);
    // The settings loaded earlier must not linger: the switch is off again and the vacation days
    // are gone.
    EXPECT_FALSE(app.Settings().IsOpenRealNameTotalFunction);
    EXPECT_TRUE(app.Settings().VocationDays.empty());

    // A link can't be created where a file exists. The link's target is relative to its own
    // folder, so it points to itself and opening it fails.
    std::filesystem::remove(app.Download("RealName/RealNameConfig.data"));
    std::filesystem::create_symlink("RealNameConfig.data", app.Download("RealName/RealNameConfig.data"));
    app.Manager().SetNetConfigFromCache(false);  // A file that can't be opened is ignored, too.
    EXPECT_FALSE(app.Settings().IsOpenRealNameTotalFunction);
}

TEST(RealNameConfigManagerTest, WhoRunsAServerSwitchesItOn) {
    TestServer server, distant("0.0.0.0");
    const TemporaryFolder folder;
    // The content is copied so that the source folder stays unchanged. The two files are written
    // afterwards, or the copy could replace them.
    CopyFolder(SourceFolder() / "content/server", folder / "content");
    WriteFile(folder / "content/folders/RealName/RealNameConfig.data", SettingsThatAreOn());
    WriteFile(folder / "content/folders/RealNameVacation/VacationAndWorkdayConfig.data", Calendar);
    for (TestServer* one : {&server, &distant})
        one->RestartWith([&](ServerSettings& settings) { settings.content = folder / "content"; });
    SettingsApp app(server.Url());
    EXPECT_TRUE(app.Await(app.Manager().FetchNetConfig()).IsOpenRealNameTotalFunction);
    // The fetched settings are both returned and stored for the rest of the app.
    EXPECT_TRUE(app.Settings().IsOpenRealNameTotalFunction);
    EXPECT_EQ(app.Settings().VocationDays.size(), 1u);

    const std::string beyondARouter = fmt::format("https://127.0.0.2:{}", distant.Port());  // Not in the certificate.
    // The pin identifies the server here, so the connection works although its host name doesn't
    // match. The server listens on all addresses and is therefore reachable under this one.
    SettingsApp friends(beyondARouter, "desktop", distant.Pin());
    EXPECT_TRUE(friends.Await(friends.Manager().FetchNetConfig()).IsOpenRealNameTotalFunction);

    server.RestartWith([&](ServerSettings& settings) { settings.content = SourceFolder() / "content/server"; });
    // With the shipped content back, a new fetch turns the checks off again. The earlier download
    // doesn't outlast a newer answer.
    EXPECT_FALSE(app.Await(app.Manager().FetchNetConfig()).IsOpenRealNameTotalFunction);
}

TEST(RealNameConfigManagerTest, ASilentServerIsAwaitedForSevenSeconds) {
    ScriptedPeer peer;
    peer.On("", PeerAnswer::Hanging());
    SettingsApp app(peer.Url());
    // The download is the only source here that turns the checks on, so the final result shows
    // that it was used.
    WriteFile(app.Download("RealName/RealNameConfig.data"), SettingsThatAreOn());
    const Task<RealNameConfig> fetched = app.Manager().FetchNetConfig();
    // Both requests must be under way before time advances, or the wait would be measured from the
    // wrong moment.
    app.RunUntil([&] { return peer.Requests().size() == 2; });
    app.time.Advance(6.9);
    // Queued work runs first, so a timeout that came too early would show in Done().
    app.Need<MainThread>().RunQueued();
    EXPECT_FALSE(fetched.Done());
    // Now 6.9 + 0.2 = 7.1 seconds have passed, just over the limit of 7, and the fetch ends with
    // the cached settings.
    app.time.Advance(0.2);
    EXPECT_TRUE(app.Await(fetched).IsOpenRealNameTotalFunction);
}

}  // namespace real_name_config_manager_test
