#include "online/player/story/endless_data_manager.h"

#include <gmock/gmock.h>

#include <map>
#include <set>

#include "engine/files/files.h"
#include "online/player/calls/user_remote_data_utils.h"
#include "online/player/match_player.h"
#include "online/player/player_fixture.h"
#include "sim/data/rows/buff_rows.h"
#include "sim/data/rows/building_rows.h"

namespace endless_data_manager_test {

struct EndlessRun : PlayerFixture {
    EndlessDataManager& Load() {
        auto& endless = Start().Need<EndlessDataManager>();
        app->Await(endless.Init());
        return endless;
    }
    std::filesystem::path file = machine / "player/Save/EndlessSave/endless.json";
};

TEST_F(EndlessRun, GoesOnWithWhatItHasBought) {
    auto* endless = &Load();
    EXPECT_FALSE(endless->HasDocument() && std::filesystem::exists(file));
    app->Await(endless->OnFinishLevel({.startTime = 5,
                                       .killCount = 10,
                                       .gameTime = 60,
                                       .achievementRecords = {{"enemy_kill", "a", 1}},
                                       .taskRecords = {{"kill_enemy", 5}},
                                       .money = 1000}));
    app->Await(endless->OnFinishLevel({.startTime = 5, .killCount = 10}));  // The same level again.
    app->Await(endless->OnFinishLevel({.startTime = 6,
                                       .killCount = 25,
                                       .achievementRecords = {{"enemy_kill", "a", 2}, {"enemy_kill", "b", 4}},
                                       .taskRecords = {{"kill_enemy", 7}}}));

    std::set<int> offers;
    for (const EndlessMallSelection& offer : endless->GetBuffSelections()) offers.insert(offer.BuffData.Id);
    EXPECT_EQ(offers.size(), 3u);
    EXPECT_TRUE(app->Await(endless->BuyBuff(1)));
    EXPECT_FALSE(app->Await(endless->BuyBuff(1)));
    const int bought = endless->EndlessLevelData()->ActiveBuffs.at(0).Id;

    endless = &Load();
    const EndlessSavingDao& run = *endless->EndlessLevelData();
    EXPECT_EQ(run.CurrentLevel, 2);
    EXPECT_EQ(run.LastKillCount, 10);
    EXPECT_EQ(run.KillCount, 35);
    EXPECT_EQ(run.AchievementRecords.size(), 2u);
    EXPECT_EQ(run.AchievementRecords[0].Count, 3);
    EXPECT_EQ(run.TaskRecords.at(0).Count, 12);
    EXPECT_TRUE(run.BuffSelections.at(1).Bought);
    EXPECT_EQ(run.MoneyCount, 1000 - tables.Get<EndlessBuffConfig>().At(bought)->price);

    app->Await(endless->LoadEndlessLevel());
    auto& loading = app->Need<LoadingManager>();
    EXPECT_EQ(loading.CurrentMapType(), GameMapType::EndlessMap);
    EXPECT_EQ(loading.CurrentDifficultyLevel(), 2);
    Account().Need<UserRemoteDataUtils>().SetInt(UserRemoteDataUtils::Key::LAST_SELECT_HERO_ID, run.HeroId + 1);
    app->Await(SetMatchPlayer(Account()));
    EXPECT_EQ(loading.MatchedPlayerInfos.at(0).heroId, run.HeroId) << "the run keeps its hero";
    EXPECT_EQ(loading.EndlessBuffs.at(0).id, bought);
    app->Await(endless->DeleteSave());
    EXPECT_FALSE(endless->HasDocument());
}

TEST_F(EndlessRun, IsSavedInTheMenuOrAtTheEndOnceThereIsRoom) {
    int wonLevels = 0;
    for (const bool playerQuits : {false, true}) {
        auto& endless = Load();
        const std::filesystem::path blocked = file.native() + ".unfinished";
        std::filesystem::create_directories(blocked);
        EXPECT_THROW(app->Await(endless.OnFinishLevel({.startTime = ++wonLevels})), std::filesystem::filesystem_error);
        std::filesystem::remove(blocked);
        if (!playerQuits) {
            app->Await(Account().Need<PlayerAccount>().SendLateResults());
            EXPECT_FALSE(endless.IsUnsaved());
        }
        app.reset();
        EXPECT_EQ(Load().EndlessLevelData()->CurrentLevel, wonLevels);
    }
}

TEST_F(EndlessRun, NeverBuysTheSameTowerTwice) {
    auto& endless = Load();
    auto& content = app->Need<Configurator>();
    content.Change<EndlessBuffConfig>([](EndlessBuffConfig& buff) {
        buff.weight = buff.name_key == "endless_name_old_comrade";
        buff.max_count = -1;
    });
    std::map<std::string, int> towers;
    for (int level = 1; level <= 60; ++level) {
        app->Await(endless.OnFinishLevel({.startTime = level, .money = 1000}));
        const std::vector<EndlessMallSelection>& offers = endless.GetBuffSelections();
        const auto comrade =
            std::ranges::find_if(offers, [](const auto& offer) { return !offer.BuffData.Traget.empty(); });
        ASSERT_NE(comrade, offers.end());
        const std::string unit = comrade->BuffData.Traget;
        ASSERT_TRUE(app->Await(endless.BuyBuff(size_t(comrade - offers.begin()))));
        if (content.Get<DefenceTowerConfig>().Find(unit)) ++towers[unit];
    }
    EXPECT_GT(towers.size(), 1u);
    EXPECT_THAT(towers, testing::Each(testing::Pair(testing::_, 1)));
}

TEST_F(EndlessRun, ADamagedFileIsKeptBeside) {
    auto& endless = Load();
    app->Await(endless.OnFinishLevel({.startTime = 5, .killCount = 10}));
    for (const std::string& damaged : {std::string("{\"key\": \"0\", \"content\": \"{}\"}"), std::string("no JSON")}) {
        WriteFile(file, damaged);
        EXPECT_EQ(Load().EndlessLevelData()->CurrentLevel, 0);
        EXPECT_EQ(ReadFile(file.string() + ".damaged"), damaged);
        EXPECT_FALSE(Start().Need<EndlessDataManager>().HasDocument());
    }
}

}  // namespace endless_data_manager_test
