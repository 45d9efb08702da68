#include "meta/start/update_tasks.h"

#include <chrono>
#include <set>
#include <thread>

#include "engine/cipher/hashes.h"
#include "engine/template/register_all.h"
#include "meta/start/download_view.h"
#include "online/backend/pandrel_service.h"
#include "online/platform/bridge/native_bridge.h"
#include "online/platform/kit/common_agent.h"
#include "online/platform/kit/config/game_config.h"
#include "online/scripted_bridge.h"
#include "online/scripted_peer.h"
#include "online/services/service_settings.h"
#include "server/test_server.h"
#include "view/ui/framework/screens/screens_fixture.h"

namespace update_tasks_test {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

struct Phone : ScriptedBridge {
    explicit Phone(bool isAnAndroid) : isAndroid(isAnAndroid) {}
    bool IsAndroid() const override { return isAndroid; }
    bool IsIphone() const override { return !isAndroid; }

    const bool isAndroid;
};

// A phone whose game has just received the list of files from a friend's server.
struct UpdateTasksOfAPhone : MenuScreensFixture {
    void Begin(bool isAndroid) {
        server.RestartForFriends();
        RegisterAll<DownloadView>(app.Need<ComponentTypes>(), app.Need<Handlers>());
        phone = std::make_shared<Phone>(isAndroid);
        for (const char* method : {"getPackageManager", "getPackageInfo", "getApplicationContext"})
            phone->answers[method] = phone->Named("it");
        phone->answers["getPackageName"] = "it";
        phone->answers["versionCode"] = 6;
        app.Make<NativeBridge>(app, phone);
        app.Make<ServiceSettings>(ServiceSettings::ForEmbeddedServer(server.Url()));
        auto& sdk = app.Make<PandrelService>(app, app.Make<GameConfig>(), "English");
        sdk.InitDynamicConfig(Await(sdk.Core.FetchServerDynamicConfig<OrderedMap<std::string, RawJson>>()).Data());
        sdk.DynamicConfig->apkInfo = {store.Url("/app"), GetHashFromString(HashKind::MD5, "app"), "it-2.apk", 3};
        Show(R"({"name": "hints"})");
        tasks = UpdateTasks(app, Named("hints"));
    }

    template <typename T>
    T Await(const Task<T>& task) {
        while (!task.Done()) {
            std::this_thread::sleep_for(std::chrono::microseconds(500));
            Frame({}, 0.01);
            if (!Exists("download_view")) continue;
            EXPECT_FALSE(Named("hints").IsActive());
            shown.insert(Named<Label>("download_view/text").ParsedText());
        }
        return task.Answer();
    }

    std::vector<std::string_view> Keys() const {
        std::vector<std::string_view> keys;
        for (const GameStartTask& task : tasks) keys.push_back(task.key);
        return keys;
    }
    RequestResult Run(std::string_view key) {
        shown.clear();
        const RequestResult result = Await(std::ranges::find(tasks, key, &GameStartTask::key)->request()).result;
        ExpectNoDownload();
        return result;
    }
    void ExpectNoDownload() {
        Frame();
        EXPECT_FALSE(Exists("download_view"));
        EXPECT_TRUE(Named("hints").IsActive());
    }

    // The player confirms the question, and comes back without having installed anything.
    void ConfirmAndReturn() {
        Wait(0.4);
        Tap("confirm");
        Wait(0.4);
    }

    TestServer server;
    ScriptedPeer store;
    std::shared_ptr<Phone> phone;
    GameStartTasks tasks;
    std::set<std::string> shown;
};

TEST_F(UpdateTasksOfAPhone, FetchItsNextVersionAndOfferItUntilItIsInstalled) {
    Begin(true);
    EXPECT_THAT(Keys(),
                ElementsAre("CHECK_WIFI_STATUS", "CHECK_DOWNLOAD_APK", "CHECK_INSTALL_APK", "UPDATE_CONFIG_FILES"));
    EXPECT_EQ(Run("CHECK_WIFI_STATUS"), RequestResult::Succeed);
    std::filesystem::create_directories(kept / "GameApk/it-2.apk");
    EXPECT_THROW(Run("CHECK_DOWNLOAD_APK"), std::filesystem::filesystem_error);
    std::filesystem::remove(kept / "GameApk/it-2.apk");
    ExpectNoDownload();
    store.On("/app", PeerAnswer::Status(503));
    EXPECT_EQ(Run("CHECK_DOWNLOAD_APK"), RequestResult::NeedRetry);
    store.On("/app", PeerAnswer::Status(206, "app", {{"Content-Range", "bytes 0-2/3"}}));
    EXPECT_EQ(Run("CHECK_DOWNLOAD_APK"), RequestResult::Succeed);
    EXPECT_THAT(shown, Contains(HasSubstr("MB/s")));

    EXPECT_EQ(Run("CHECK_INSTALL_APK"), RequestResult::Hold);
    for (int declined = 0; declined < 2; ++declined) {
        phone->TakeCalls();
        ConfirmAndReturn();
        EXPECT_THAT(phone->TakeCalls(), Contains(HasSubstr("InstallAPK(it, " + (kept / "GameApk/it-2.apk").string())));
    }
}

TEST_F(UpdateTasksOfAPhone, LeadAnIphoneToItsStore) {
    Begin(false);
    EXPECT_THAT(Keys(), ElementsAre("CHECK_REDIRECT_TO_TEST_FLIGHT", "UPDATE_CONFIG_FILES"));
    auto& listed = *app.Need<PandrelService>().DynamicConfig;
    listed.versionName = app.Get<CommonAgent>().currentBundleVersion().version + ".-1";
    EXPECT_EQ(Run("CHECK_REDIRECT_TO_TEST_FLIGHT"), RequestResult::Succeed);
    listed.versionName = "another";
    EXPECT_EQ(Run("CHECK_REDIRECT_TO_TEST_FLIGHT"), RequestResult::Hold);
    Frame();
    EXPECT_THAT(Named<Label>("text").Text(), HasSubstr("new version"));
    listed.apkInfo.reset();
    EXPECT_EQ(Run("CHECK_REDIRECT_TO_TEST_FLIGHT"), RequestResult::Failed);
}

TEST_F(UpdateTasksOfAPhone, BringTheTablesOfTheServer) {
    Begin(true);
    EXPECT_EQ(Run("UPDATE_CONFIG_FILES"), RequestResult::Succeed);
    EXPECT_THAT(shown, Contains(HasSubstr("Downloading")));
    EXPECT_EQ(ReadFile(kept / "GameConfig/Common.json"), ReadFile(PackedDataFolder() / "Common.json"));
    EXPECT_EQ(Run("UPDATE_CONFIG_FILES"), RequestResult::Succeed);
    EXPECT_THAT(shown, IsEmpty()) << "they are there";
}

}  // namespace update_tasks_test
