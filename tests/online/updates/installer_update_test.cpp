#include "online/updates/installer_update.h"

#include <gmock/gmock.h>

#include <cstdio>

#include "engine/cipher/hashes.h"
#include "engine/files/files.h"
#include "online/platform/bridge/game_helpers.h"
#include "online/scripted_peer.h"
#include "online/updates/updated_app.h"

namespace installer_update_test {

using testing::ElementsAre;
using testing::HasSubstr;

constexpr size_t Chunk = InstallerUpdate::ChunkSize;

struct InstallerUpdates : testing::Test {
    void Begin(size_t size) {
        installer.resize(size);
        for (size_t i = 0; i < size; i += 4096) installer[i] = char(i / 4096);
        app.emplace(machine.Path(), server.Url(),
                    ServerDynamicConfig{.apkInfo = {{server.Url("/app"), GetHashFromString(HashKind::MD5, installer),
                                                     "it-2.0.7.apk", int(size)}}});
        for (const char* method : {"getPackageManager", "getPackageInfo", "getApplicationContext"})
            app->phone->answers[method] = app->phone->Named("it");
        app->phone->answers["getPackageName"] = "it";
        app->phone->answers["versionCode"] = 6;
        server.On("/app", [this](const PeerRequest& request) { return Answer(request); });
    }

    PeerAnswer Answer(const PeerRequest& request) {
        size_t start = 0, end = 0;
        const std::string range = request.headers.First("Range").value_or("");
        EXPECT_EQ(std::sscanf(range.c_str(), "bytes=%zu-%zu", &start, &end), 2);
        ranges.emplace_back(start, end);
        if (!troubles.empty()) {
            const PeerAnswer trouble = troubles.front();
            troubles.erase(troubles.begin());
            if (!trouble.bytes.empty()) return trouble;
        }
        const std::string told = fmt::format("bytes {}-{}/{}", start, end, installer.size());
        return PeerAnswer::Status(206, installer.substr(start, end + 1 - start), {{"Content-Range", told}});
    }

    RequestResult Download() {
        const Task<RequestOutcome> download =
            app->Get<InstallerUpdate>().Download([this](const UpdateProgress& now) { shown.push_back(now.done); });
        app->PlayUntil([&] { return download.Done(); });
        return download.Answer().result;
    }

    std::filesystem::path Fetched() const { return machine / "GameApk/it-2.0.7.apk"; }

    ScriptedPeer server;
    TemporaryFolder machine;
    std::optional<UpdatedApp> app;
    std::string installer;
    std::vector<std::pair<size_t, size_t>> ranges;
    std::vector<PeerAnswer> troubles;
    std::vector<int64_t> shown;
};

TEST_F(InstallerUpdates, ComeInRangesAndOnlyOnce) {
    Begin(Chunk);
    EXPECT_EQ(Download(), RequestResult::Succeed);
    EXPECT_THAT(ranges, ElementsAre(std::pair(size_t(0), Chunk - 1)));
    EXPECT_EQ(Download(), RequestResult::Succeed);
    EXPECT_EQ(ranges.size(), 1u);

    Begin(Chunk + 1);
    ranges.clear();
    shown.clear();
    EXPECT_EQ(Download(), RequestResult::Succeed);
    EXPECT_THAT(ranges, ElementsAre(std::pair(size_t(0), Chunk - 1), std::pair(Chunk, Chunk)));
    EXPECT_THAT(shown, ElementsAre(0, Chunk, Chunk + 1));
    EXPECT_TRUE(ReadFile(Fetched()) == installer);
}

TEST_F(InstallerUpdates, OutlastTroublesButNotFiveInARow) {
    Begin(Chunk + 1);
    const PeerAnswer whole = PeerAnswer::Ok(installer.substr(0, 1)), fine;
    const PeerAnswer other = PeerAnswer::Status(206, "x", {{"Content-Range", "bytes 7-7/9"}});
    troubles = {PeerAnswer::CutOff(), PeerAnswer::Status(503), PeerAnswer::CutOff(), other, fine, whole, other};
    EXPECT_EQ(Download(), RequestResult::Succeed);
    EXPECT_EQ(ranges.size(), 8u);
    EXPECT_TRUE(ReadFile(Fetched()) == installer);

    WriteFile(Fetched(), "damaged");
    troubles.assign(5, whole);
    ranges.clear();
    EXPECT_EQ(Download(), RequestResult::NeedRetry);
    EXPECT_EQ(ranges.size(), 5u);

    installer.back() ^= 1;
    EXPECT_EQ(Download(), RequestResult::NeedRetry) << "its digest is wrong";
}

TEST_F(InstallerUpdates, WarnOnceWhereTheNetworkCosts) {
    Begin(3 << 19);
    auto& update = app->Get<InstallerUpdate>();
    EXPECT_EQ(app->Await(update.WarnOfMeteredNetwork()).result, RequestResult::Succeed);
    app->device.network = Reachability::Carrier;
    const RequestOutcome warning = app->Await(update.WarnOfMeteredNetwork());
    EXPECT_EQ(warning.result, RequestResult::NeedRetry);
    EXPECT_THAT(warning.errorInfo, HasSubstr("1.50MB"));
    EXPECT_EQ(app->Await(update.WarnOfMeteredNetwork()).result, RequestResult::Succeed);
}

TEST_F(InstallerUpdates, AreNotDueForTheVersionThatRuns) {
    Begin(9);
    app->Need<PandrelService>().DynamicConfig->apkInfo->originName = app->Get<ApkHelper>().GetCurrentApkName();
    WriteFile(machine / "GameApk" / app->Get<ApkHelper>().GetCurrentApkName(), "from the last update");
    EXPECT_EQ(Download(), RequestResult::Succeed);
    EXPECT_TRUE(is_empty(machine / "GameApk"));
    EXPECT_TRUE(ranges.empty());

    app->Need<PandrelService>().DynamicConfig->apkInfo->originName = "../it.apk";
    EXPECT_EQ(Download(), RequestResult::Failed);
    app->Need<PandrelService>().DynamicConfig->apkInfo.reset();
    EXPECT_EQ(Download(), RequestResult::Failed);
}

}  // namespace installer_update_test
