#include "online/updates/game_data_update.h"

#include <gmock/gmock.h>

#include "engine/cipher/hashes.h"
#include "engine/files/files.h"
#include "engine/files/preferences.h"
#include "engine/files/zip_archive.h"
#include "online/scripted_peer.h"
#include "online/updates/other_tables.h"
#include "online/updates/updated_app.h"
#include "support/expected_log.h"

namespace game_data_update_test {

constexpr int OwnHall = 600, TheirHall = 500;

struct GameDataUpdates : testing::Test {
    // Serves the file, and returns its entry in the server's list.
    CdnFileConfig Serve(const std::string& name, const std::string& archive) {
        server.On("/" + name, PeerAnswer::Ok(archive));
        return {server.Url("/" + name), GetHashFromString(HashKind::MD5, archive), name, int(archive.size())};
    }

    static std::string OtherTables(int health = TheirHall) {
        const TemporaryFolder folder;
        WriteOtherTables(folder / "Common.json", health);
        return ZipOfFile("Common.json", *ReadFile(folder / "Common.json"));
    }

    int HallAfterStart(std::optional<std::vector<CdnFileConfig>> listed) {
        UpdatedApp app(machine.Path(), server.Url(), {.configFileList = std::move(listed)});
        shown.clear();
        outcome =
            app.Await(app.Get<GameDataUpdate>().Update([this](const UpdateProgress& now) { shown.push_back(now); }));
        return HealthOfHall(app.Need<Configurator>());
    }

    std::filesystem::path Kept(const std::string& name) const { return machine / "GameConfig" / name; }

    ScriptedPeer server;
    TemporaryFolder machine;
    std::vector<UpdateProgress> shown;
    RequestOutcome outcome;
};

TEST_F(GameDataUpdates, AServersTablesCountWhileItListsThem) {
    const CdnFileConfig tables = Serve("Common.zip", OtherTables());
    const CdnFileConfig texts =
        Serve("Localization.zip", ZipOfFile("x", *ReadFile(PackedDataFolder() / "Localization.json")));
    EXPECT_EQ(HallAfterStart({{tables, texts}}), TheirHall);
    EXPECT_EQ(outcome.result, RequestResult::Succeed);
    EXPECT_EQ(shown.back().done, shown.back().total);
    EXPECT_TRUE(shown.back().isUnpacking);

    EXPECT_EQ(HallAfterStart({{tables, texts}}), TheirHall);
    EXPECT_TRUE(shown.empty());
    EXPECT_EQ(server.Requests().size(), 2u) << "each is fetched once";

    EXPECT_EQ(HallAfterStart(std::vector<CdnFileConfig>()), OwnHall) << "at home";
    EXPECT_EQ(outcome.result, RequestResult::Succeed);

    const CdnFileConfig later = Serve("Common.zip", OtherTables(400));
    EXPECT_EQ(HallAfterStart({{later, texts}}), 400);
    EXPECT_EQ(server.Requests().size(), 3u);
    EXPECT_EQ(HallAfterStart(std::nullopt), OwnHall);
    EXPECT_EQ(outcome.result, RequestResult::Failed);
}

TEST_F(GameDataUpdates, WhatIsNotSoundLeavesTheGamesOwnTables) {
    const std::string sound = OtherTables();
    ConfigFile older = ReadConfigFile(PackedDataFolder() / "Common.json");
    older.config_list.pop_back();
    WriteConfigFile(machine / "older", older);
    CdnFileConfig wrongDigest = Serve("digest.zip", sound), elsewhere = Serve("x.zip", sound);
    wrongDigest.md5 = GetHashFromString(HashKind::MD5, "what was there before");
    elsewhere.originName = "../x.zip";
    const std::vector<std::pair<std::string, CdnFileConfig>> cases = {
        {"cut off", Serve("Common.zip", sound.substr(0, sound.size() / 2))},
        {"another build", Serve("Common.7zp", ZipOfFile("x", *ReadFile(machine / "older")))},
        {"a bomb", Serve("Common.bmb", ZipOfFile("x", std::string(65 << 20, ' ')))},
        {"no tables", Serve("Common.txt", ZipOfFile("x", "{}"))},
        {"nothing at all", Serve("Common.nil", "")},
        {"a digest that has changed", wrongDigest},
        {"a name that leads out", elsewhere},
        {"an address beyond reach", {"http://example.org/Common.zip", wrongDigest.md5, "Common.zip", 9}},
    };
    const CdnFileConfig texts =
        Serve("Localization.zip", ZipOfFile("x", *ReadFile(PackedDataFolder() / "Localization.json")));
    for (const auto& [what, listed] : cases) {
        EXPECT_EQ(HallAfterStart({{texts, listed}}), OwnHall) << what;
        EXPECT_EQ(outcome.result, RequestResult::Pass) << what;
        EXPECT_FALSE(exists(machine / "GameConfig") || exists(machine / "x.json")) << what;
    }
    EXPECT_EQ(HallAfterStart({{Serve("Common.zip", sound)}}), TheirHall) << "and nothing bars a later start";
}

TEST_F(GameDataUpdates, WhatWasKeptIsFetchedAgainWhenItIsDamaged) {
    const CdnFileConfig tables = Serve("Common.zip", OtherTables());
    HallAfterStart({{tables}});
    const std::string kept = *ReadFile(Kept("Common.json"));
    WriteFile(Kept("Common.json"), kept.substr(0, kept.size() / 2));
    EXPECT_EQ(HallAfterStart({{tables}}), TheirHall);
    EXPECT_EQ(ReadFile(Kept("Common.json")), kept);
    std::filesystem::remove(Kept("Common.json"));
    EXPECT_EQ(HallAfterStart({{tables}}), TheirHall);
    EXPECT_EQ(outcome.result, RequestResult::Succeed);
}

TEST_F(GameDataUpdates, AnotherServersFileIsNotTakenForOnesOwn) {
    const CdnFileConfig tables = Serve("Common.zip", OtherTables()), foreign = Serve("Common.dat", OtherTables(400));
    EXPECT_EQ(HallAfterStart({{tables}}), TheirHall);
    EXPECT_EQ(HallAfterStart({{foreign}}), 400);
    EXPECT_EQ(HallAfterStart({{tables}}), TheirHall);
}

// The new tables cannot be stored, as on a full disk.
TEST_F(GameDataUpdates, WhatCannotBeKeptStillCounts) {
    const ExpectedLog unsaved("Preferences are not saved"), lost("Preferences are lost");
    UpdatedApp app(machine.Path(), server.Url(), {});
    const auto updateTo = [&](int health) {
        app.Need<PandrelService>().DynamicConfig->configFileList = {{Serve("Common.zip", OtherTables(health))}};
        EXPECT_EQ(app.Await(app.Get<GameDataUpdate>().Update([](auto&) {})).result, RequestResult::Succeed);
        EXPECT_EQ(HealthOfHall(app.Need<Configurator>()), health);
    };
    updateTo(TheirHall);
    app.Need<Preferences>().Flush();
    std::filesystem::remove(machine / "Preferences.json");
    std::filesystem::create_directory(machine / "Preferences.json");
    updateTo(400);
    app.RunUntil([&] { return !unsaved.Lines().empty(); });
}

TEST_F(GameDataUpdates, AConnectionGetsFiveAttempts) {
    const CdnFileConfig tables = Serve("Common.zip", OtherTables());
    int cuts = 4;
    const PeerAnswer whole = PeerAnswer::Ok(OtherTables());
    server.On("/Common.zip", [&](const PeerRequest&) { return cuts-- > 0 ? PeerAnswer::CutOff() : whole; });
    EXPECT_EQ(HallAfterStart({{tables}}), TheirHall);

    server.On("/Common.dat", PeerAnswer::CutOff());
    EXPECT_EQ(HallAfterStart({{tables, {server.Url("/Common.dat"), tables.md5, "Common.dat", 9}}}), OwnHall);
    EXPECT_EQ(outcome.result, RequestResult::NeedRetry) << "although the other file is there";
    EXPECT_EQ(outcome.errorInfo, "配置更新失败, 请检查网络并重试！");
    EXPECT_EQ(server.Requests().size(), 10u);
}

}  // namespace game_data_update_test
