#include "online/realname/records/real_name_records.h"

#include <gmock/gmock.h>

#include "engine/files/files.h"
#include "online/realname/records/limited_player.h"
#include "support/expected_log.h"

namespace real_name_records_test {

namespace fs = std::filesystem;
using testing::AllOf;
using testing::HasSubstr;
using testing::Not;
using testing::Optional;

struct RealNameRecordsTest : testing::Test {
    void Restart() {
        app.reset();
        app.emplace(machine);
    }
    void PlayAt(const char* time) {
        machine.clock.Set(InChina(time));
        app->history.AddPlayTime();
    }

    KitMachine machine;
    std::optional<LimitedPlayer> app{std::in_place, machine};
    const fs::path identitiesFile = app->identities.AllDataPath(), historyFile = app->history.AllDataPath();
};

TEST_F(RealNameRecordsTest, AKilledGameLosesSecondsOfPlayAndNoPurchase) {
    app->history.AddPlayTime();
    app->history.AddPay(12.5f);
    machine.clock.Advance(std::chrono::seconds(5));
    app->history.AddPlayTime();  // These five seconds are not saved yet.
    KitMachine other;
    CopyFolder(machine.folder / "kept", other.folder / "kept");
    LimitedPlayer after(other);
    EXPECT_EQ(after.history.GetMonthPay(), 12.5f);
    EXPECT_EQ(after.history.GetDailyPlayTime(), 0);

    Restart();
    EXPECT_EQ(app->history.GetMonthPay(), 12.5f);
    EXPECT_EQ(app->history.GetDailyPlayTime(), 5);
    EXPECT_EQ(app->history.GetLastGameTime(), 5);
}

TEST_F(RealNameRecordsTest, AStartKeepsTheMonthUnderItsFixedKey) {
    KitMachine other;
    const auto oneForAll = [](RealNameConfig& config) { config.IsSavePlayTimePurchaseSingle = true; };
    LimitedPlayer(other, oneForAll).history.AddPay(30);
    LimitedPlayer after(other, oneForAll);
    after.history.RemoveOldData({"7"});
    EXPECT_EQ(after.history.GetMonthPay(), 30);
}

TEST_F(RealNameRecordsTest, OnlyThePlayerReadsTheFilesAndNobodyAName) {
    app->identities.Data().Name = "张三";
    app->identities.Save();
    app->history.AddPay(1);
    for (const fs::path& file : {identitiesFile, historyFile}) {
        EXPECT_EQ(fs::status(file).permissions(), fs::perms::owner_read | fs::perms::owner_write) << file;
        EXPECT_EQ(fs::status(file.parent_path()).permissions(), fs::perms::owner_all) << file;
    }
    EXPECT_THAT(ReadFile(identitiesFile), Optional(AllOf(Not(HasSubstr("张三")), HasSubstr("\"***\""))));
}

TEST_F(RealNameRecordsTest, ADamagedFileIsKeptBeside) {
    app->history.AddPay(1);
    app.reset();
    WriteFile(historyFile, R"({"7": {"PurchaseDatas": [)");
    const ExpectedLog damaged(historyFile);
    Restart();
    EXPECT_EQ(app->history.GetMonthPay(), 0);
    app->history.AddPay(2);
    EXPECT_THAT(ReadFile(historyFile.native() + ".damaged"), Optional(HasSubstr("PurchaseDatas")));
}

// Moves a file away, and makes opening it fail even for the superuser.
struct UnreadableFile {
    explicit UnreadableFile(fs::path path) : file(std::move(path)) {
        fs::rename(file, aside);
        fs::create_symlink(file.filename(), file);
    }
    ~UnreadableFile() { fs::rename(aside, file); }

    const fs::path file, aside = file.native() + ".aside";
    const ExpectedLog told{file.native()};
};

TEST_F(RealNameRecordsTest, WhatCannotBeOpenedJustNowIsNeitherLostNorReplaced) {
    app->BeOfAge(12);
    app->identities.Save();
    app.reset();
    {
        const UnreadableFile unreadable(identitiesFile);
        Restart();
        EXPECT_EQ(app->identities.PlayerType(), PlayerType::Visitor);
        app->identities.Save();
        app->RunFrame();
        EXPECT_TRUE(fs::is_symlink(identitiesFile));
        EXPECT_FALSE(app->identities.IsRead());
    }
    EXPECT_EQ(app->identities.PlayerType(), PlayerType::Children);
}

TEST_F(RealNameRecordsTest, WhatIsLearntBeforeAFileCanBeOpenedIsJoinedToIt) {
    app->BeOfAge(12);
    app->identities.Save();
    app->history.AddPay(30);
    app.reset();
    machine.clock.Advance(std::chrono::seconds(60));
    {
        const UnreadableFile identities(identitiesFile), history(historyFile);
        Restart();
        app->BeOfAge(20);              // A newer identity, from the server.
        app->history.SetMonthPay(30);  // The file already contains these 30, so they count once.
        app->history.AddPay(5);
    }
    EXPECT_EQ(app->history.GetMonthPay(), 35);
    EXPECT_EQ(app->identities.PlayerType(), PlayerType::Adult);
    Restart();
    EXPECT_EQ(app->history.GetMonthPay(), 35);
    EXPECT_EQ(app->identities.PlayerType(), PlayerType::Adult);
}

TEST_F(RealNameRecordsTest, AFullDiskIsToldAndTheNextChangeTriesAgain) {
    app->history.Data();
    fs::create_directories(historyFile);  // A folder in its place makes every write fail.
    {
        const ExpectedLog unsaved("are not saved");
        app->history.AddPay(3);
    }
    fs::remove(historyFile);
    app->history.AddPay(4);
    Restart();
    EXPECT_EQ(app->history.GetMonthPay(), 7);
}

TEST_F(RealNameRecordsTest, ClearedRecordsDoNotComeBack) {
    app->history.AddPay(3);
    app->history.AddPlayTime();
    app->history.Clear();
    for (int frame = 0; frame < 3; ++frame) app->RunFrame();
    EXPECT_FALSE(fs::exists(historyFile));
    EXPECT_EQ(app->history.GetMonthPay(), 0);
}

TEST_F(RealNameRecordsTest, PlayIsCountedByDayAndNotThroughSleep) {
    for (const char* time : {"2022-12-31T23:59:40", "2022-12-31T23:59:55", "2023-01-01T00:00:20"}) PlayAt(time);
    EXPECT_EQ(app->history.GetDailyPlayTime(), 20);
    PlayAt("2023-01-01T08:00:00");  // The device was asleep.
    PlayAt("2023-01-01T08:00:05");
    PlayAt("2023-01-01T08:00:03");  // The clock was corrected.
    EXPECT_EQ(app->history.GetDailyPlayTime(), 25);
    machine.clock.Set(InChina("2023-01-01T09:00:00"));
    app->history.End(true);
    EXPECT_EQ(app->history.GetDailyPlayTime(), 25);

    const int64_t evening = InChina("2023-04-21T23:30:00").UnixSeconds();
    const PlayedTimeData session{.StartUnix = evening, .EndUnix = evening + 75 * 60};
    EXPECT_TRUE(session.IsCrossDay());
    EXPECT_EQ(session.LastdayPlaySeconds(), 2700);
}

TEST_F(RealNameRecordsTest, WhatAServerHasCountedReplacesTheDayAndTheMonth) {
    app->history.AddPay(100);
    app->history.SetMonthPay(40);
    app->history.SetPlayTime(1800);
    machine.clock.Advance(std::chrono::seconds(5));
    app->history.AddPlayTime();
    EXPECT_EQ(app->history.GetMonthPay(), 40);
    EXPECT_EQ(app->history.GetDailyPlayTime(), 1805);
    app->history.AddPay(-40);
    app->history.AddPay(0);
    EXPECT_EQ(app->history.GetMonthPay(), 40);
}

// These files must keep the names of their JSON fields.
TEST_F(RealNameRecordsTest, TheFilesHaveTheirForm) {
    PlayAt("2024-05-01T12:00:00");
    PlayAt("2024-05-01T12:00:09");
    app->history.Save();
    EXPECT_THAT(ReadFile(historyFile),
                Optional(AllOf(HasSubstr(R"("CurrectPlayTime": {)"), HasSubstr(R"("TotalPlaySeconds": 9)"),
                               HasSubstr(R"("IsCrossDay": false)"))));
    app->identities.Save();
    EXPECT_THAT(ReadFile(identitiesFile),
                Optional(AllOf(HasSubstr(R"("BirthUnix": 9223372036854775807)"), HasSubstr(R"("Item3": 0)"))));

    app.reset();
    WriteFile(historyFile, R"({"7": {"CurrectPlayTime": null,
        "PlayedTime": [{"Alive": true, "StartUnix": 1714536000, "EndUnix": 1714536000, "LaunchUnix": 1, "IsCrossDay": false},
                       {"Alive": true, "StartUnix": 1714536000, "EndUnix": 1714536000, "LaunchUnix": 2},
                       {"Alive": true, "StartUnix": 1710000000, "EndUnix": 1714536000, "LaunchUnix": 2}],
        "PurchaseDatas": [{"PayTotalMount": 5, "PayUnix": 1714536000}, {"PayTotalMount": 6, "PayUnix": 1710000000}]}})");
    Restart();
    EXPECT_EQ(app->history.Data().PlayedTime.size(), 1u);
    EXPECT_FALSE(app->history.Data().PlayedTime[0].Alive);
    EXPECT_EQ(app->history.Data().PurchaseDatas.size(), 1u);
}

TEST_F(RealNameRecordsTest, TheIdentitiesThatWereUsedLastStay) {
    for (int account = 1; account <= 17; ++account) {
        machine.clock.Advance(std::chrono::seconds(1));
        app->identities.Of(std::to_string(account)).Name = "x";
    }
    app->Get<RealNameHost>().Wrapper().SetUid("1");
    app->identities.RemoveOldData();
    const auto& left = app->identities.AllData();
    EXPECT_EQ(left.Count(), PlayerBirthNameDatas::MaxSaveDataCount);
    EXPECT_TRUE(left.ContainsKey("1"));
    EXPECT_FALSE(left.ContainsKey("2") || left.ContainsKey("3"));
    EXPECT_EQ(left.At("17").Name, "***");
}

TEST_F(RealNameRecordsTest, AnIdentityIsChangedWhereTheSettingsAllowIt) {
    PlayerBirthNameDatas& identities = app->identities;
    EXPECT_TRUE(identities.CanChangeRealName());
    const auto allow = [&](bool change, bool adults) {
        RealNameConfig config;
        config.CanChangeRealName = change;
        config.CanAdultChangeRealName = adults;
        config.LocalCheckThreshold = {"changes", 2};
        app->Get<RealNameSettings>().SetConfig(config, true);
        return identities.CanChangeRealName();
    };
    app->BeOfAge(20);
    identities.Data().DataFrom = DataFrom::PandrelServer;
    identities.Data().RemainModifyTimes = 1;
    EXPECT_TRUE(allow(true, true));
    EXPECT_FALSE(allow(true, false));
    EXPECT_FALSE(allow(false, true));
    app->BeOfAge(12);
    EXPECT_TRUE(allow(true, false));
    identities.AddLocalChangeCount();
    EXPECT_TRUE(identities.CanChangeRealName());
    identities.AddLocalChangeCount();
    EXPECT_FALSE(identities.CanChangeRealName());
}

TEST_F(RealNameRecordsTest, TheHighestAgeCountsForTheDeviceWhereThatIsWanted) {
    KitMachine other;
    LimitedPlayer player(other, [](RealNameConfig& config) { config.UseMaxCacheAge = true; });
    player.BeOfAge(30);
    EXPECT_EQ(player.identities.Age(), 30);
    player.Get<RealNameHost>().Wrapper().SetUid("8");
    player.BeOfAge(12);
    EXPECT_EQ(player.identities.PlayerType(), PlayerType::Adult);
    player.identities.SetMaxCacheAge(0);
    EXPECT_EQ(player.identities.PlayerType(), PlayerType::Children);
}

}  // namespace real_name_records_test
