#include "sim/buffs/game_buff_controller.h"

#include <gmock/gmock.h>

#include "sim/commands/commands.h"
#include "sim/core/cues.h"
#include "sim/data/rows/unit_rows.h"
#include "sim/map/map_events.h"
#include "sim/match/achievement_controller.h"
#include "sim/match/test_match.h"
#include "sim/units/soldiers/army_records.h"
#include "support/expected_log.h"

namespace game_buff_controller_test {

using testing::ElementsAre;
using testing::IsEmpty;

enum { Builders, Harvest, Feast, Wave, Rain, NoHarm, Interest, Sharp, Scouts, Recruit, Sparks, NoSparks, Echo };

Configurator Tables() {
    std::vector<GameBuffConfig> rows = {
        {.id = Builders, .buff_key = "building_duration_rate", .param = "-0.4"},
        {.id = Harvest, .buff_key = "production_rate", .param = "wood,0.2"},
        {.id = Feast, .buff_key = "production_rate", .param = "people,0.5", .life_time = 2},
        {.id = Wave, .buff_key = "enemy_atk_next_wave", .param = "0.5"},
        {.id = Rain, .buff_key = "weather_production_rate", .param = "rain,wood,0.3"},
        {.id = NoHarm, .buff_key = "rm_building_production_buff", .param = "1"},
        {.id = Interest, .buff_key = "res_interest", .param = "wood,0.05"},
        {.id = Sharp, .buff_key = "atk_rate", .param = "unit,0.1"},
        {.id = Scouts, .buff_key = "auto_unlock_tile", .param = "1"},
        {.id = Recruit, .buff_key = "add_fight_unit"},
        {.id = Sparks, .buff_key = "new_weapon_when_hit", .param = "all,0,3,1.5"},
        {.id = NoSparks, .buff_key = "split_new_weapon", .param = "all,0,0,15,2"},
        {.id = Echo, .buff_key = "new_weapon_every_n_atk", .param = "all,0,4"},
    };
    for (GameBuffConfig& row : rows) row.OnAfterDeserialize();
    Configurator tables;
    tables.Set(std::move(rows));
    tables.Set<ResourceConfig>({{.id = 0, .key = "wood"}, {.id = 1, .key = "people", .is_static = true}});
    tables.Set<LeaderBuffConfig>({{.id = 0, .buffs = {Builders, Harvest}}});
    tables.Set<WeaponConfig>({{.id = 0, .key = "spark", .atk_0 = 7}});
    return tables;
}

struct BuffMatch : TestMatch {
    explicit BuffMatch(MatchSetup setup = {}, RunSave save = {})
        : TestMatch(std::move(setup), std::move(save), Tables()) {
        auto& bus = Need<EventBus>();
        bus.Listen<ON_GAME_BUFF_ADDED>(listener, [this](const GameBuffBase& buff) { heard.push_back(buff.UniqueId); });
        bus.Listen<ON_GAME_BUFF_REMOVED>(listener,
                                         [this](const GameBuffBase& buff) { heard.push_back(-buff.UniqueId); });
        bus.Listen<GRAB_CURRENT_WEATHER_SET>(listener,
                                             [this](GrabCurrentWeatherSetArg& arg) { arg.WeatherSet = weather; });
        Start();
    }
    const GlobalBuffData& Rates() { return buffs.GetGlobalBuffData(); }

    GameBuffController& buffs = Need<GameBuffController>();
    Owner listener;
    std::vector<int> heard;  // The UniqueId of each added buff, and the negative UniqueId of each removed one.
    std::vector<std::string> weather;
};

TEST(GameBuffController, AddsUpWhatBuffsChange) {
    BuffMatch match;
    EXPECT_EQ(match.Rates().GetResourceProductionRatio("wood"), Fix(1));
    for (int buff : {Builders, Builders, Harvest, Harvest, Feast, Interest, NoHarm, NoHarm}) match.buffs.AddBuff(buff);
    EXPECT_EQ(match.Rates().BuildingDurationRate(), Fix(0.4)) << "no less, whatever they add up to";
    EXPECT_EQ(match.Rates().GetResourceProductionRatio("wood"), 1 + Fix(0.2) * 2);
    EXPECT_EQ(match.Rates().GetStaticResourceRatio("people"), Fix(1.5));
    EXPECT_EQ(match.Rates().GetResourceProductionRatio("people"), Fix(1));
    EXPECT_EQ(match.Rates().ResourceInterestDictionary.At("wood"), Fix(0.05));
    EXPECT_TRUE(match.Rates().IsDeBuffRemoved(BuildingTypeType::LIVING));

    match.buffs.RemoveBuff(Builders);
    match.buffs.RemoveBuff(NoHarm);
    match.Run(1);
    EXPECT_EQ(match.Rates().BuildingDurationRate(), 1 - Fix(0.4));
    EXPECT_TRUE(match.Rates().IsDeBuffRemoved(BuildingTypeType::LIVING)) << "one is left";
    match.buffs.RemoveBuff(NoHarm);
    match.Run(1);
    EXPECT_FALSE(match.Rates().IsDeBuffRemoved(BuildingTypeType::LIVING));
}

TEST(GameBuffController, EndsBuffsInTime) {
    BuffMatch match;
    match.Run(50);
    const int feast = match.buffs.AddBuff(Feast), harvest = match.buffs.AddBuff(Harvest);
    EXPECT_THAT(match.heard, ElementsAre(feast, harvest));
    match.Run(20);
    EXPECT_THAT(match.heard, ElementsAre(feast, harvest));
    match.Run(1);
    EXPECT_THAT(match.heard, ElementsAre(feast, harvest, -feast));
}

TEST(GameBuffController, RemovesOneForEachCall) {
    BuffMatch match;
    const int first = match.buffs.AddBuff(Harvest), second = match.buffs.AddBuff(Harvest);
    match.buffs.AddBuff(Harvest);
    match.heard.clear();
    match.buffs.RemoveBuff(Harvest);
    match.buffs.RemoveBuff(Harvest);
    match.Run(1);
    EXPECT_THAT(match.heard, ElementsAre(-first, -second));
    EXPECT_EQ(match.buffs.GetBuffList().size(), 1u);
}

TEST(GameBuffController, EndsWithTheWaveThatItIsFor) {
    BuffMatch match;
    match.buffs.AddBuff(Wave, 0, "", 4);
    for (int wave : {3, 4}) {
        EXPECT_EQ(match.buffs.EnemyBuff().EnemyAtkRate, Fix::Half);
        match.Need<EventBus>().Ask<ON_GENERATE_ENEMY_FINISH>({wave});
        match.Run(1);
    }
    EXPECT_EQ(match.buffs.EnemyBuff().EnemyAtkRate, Fix::Zero);
}

TEST(GameBuffController, AWaveEndsOnlyEnemyBuffsThatAreBoundToIt) {
    BuffMatch match;
    match.buffs.AddBuff(Wave);
    match.buffs.AddBuff(Harvest, 0, "", 4);
    for (int wave : {-1, 4}) match.Need<EventBus>().Ask<ON_GENERATE_ENEMY_FINISH>({wave});
    match.Run(1);
    EXPECT_EQ(match.buffs.GetBuffList().size(), 2u);
}

TEST(GameBuffController, OnlyBuffsForUnitsHaveATarget) {
    BuffMatch match;
    const struct {
        int buff;
        const char *chosen, *target;
    } cases[] = {{Sharp, "beacon", "beacon"}, {Sparks, "", "all"},     {Sparks, "empty", "all"},
                 {Harvest, "", ""},           {Harvest, "beacon", ""}, {Recruit, "beacon", "beacon"},
                 {Recruit, "empty", ""}};
    for (const auto& [buff, chosen, target] : cases) {
        match.buffs.AddBuff(buff, 0, chosen);
        EXPECT_EQ(match.buffs.GetBuffList().back().Target, target) << buff << " for " << chosen;
    }
}

TEST(GetBuffWeaponAttr, TellsTheAttackAndHowManyAtATime) {
    const Configurator tables = Tables();
    EXPECT_EQ(GetBuffWeaponAttr(tables, Sparks), (BuffWeaponAttr{7, 3}));
    EXPECT_EQ(GetBuffWeaponAttr(tables, Echo), (BuffWeaponAttr{7, 1}));
    for (int buff : {int(NoSparks), int(Sharp), 99})
        EXPECT_EQ(GetBuffWeaponAttr(tables, buff), BuffWeaponAttr()) << buff;
}

TEST(GameBuffController, FollowsTheWeather) {
    BuffMatch match;
    match.buffs.AddBuff(Rain);
    for (const bool rains : {false, true, false}) {
        match.weather = rains ? std::vector<std::string>{"fog", "rain"} : std::vector<std::string>{"fog"};
        match.Need<EventBus>().Dispatch<ON_WEATHER_CHANGE>();
        EXPECT_EQ(match.Rates().GetWeatherProductionRatio("wood"), rains ? 1 + Fix(0.3) : 1);
    }
}

TEST(GameBuffController, GivesThePlayersTheBuffsOfTheMatchOnce) {
    const MatchSetup setup{.players = {{.PlayerId = 5}, {.PlayerId = 6}}, .localPlayerId = 5, .randomBuffs = {0}};
    BuffMatch match(setup);
    EXPECT_EQ(match.buffs.GetBuffList().size(), 4u);
    EXPECT_EQ(match.buffs.GetGlobalBuffData(6).GetResourceProductionRatio("wood"), 1 + Fix(0.2));

    BuffMatch resumed(setup, match.Save());
    EXPECT_EQ(resumed.buffs.GetBuffList().size(), 4u);
    const AchievementRecord& used = resumed.Need<AchievementModel>().Data().achievement_records.at(0);
    EXPECT_EQ(used.Key + " " + used.Target.value(), "map_buff_use 0");
    EXPECT_EQ(used.Count, 1);
}

TEST(GameBuffController, ScoutsOfAllPlayersOpenTheLand) {
    BuffMatch match({.players = {{.PlayerId = 5}, {.PlayerId = 6}}, .localPlayerId = 5});
    for (int player : {5, 6, 6}) match.buffs.AddBuff(Scouts, player);
    EXPECT_EQ(match.Need<EventBus>().Ask<GRAB_AUTO_UNLOCK_TILE_COUNT>().Value, 3);
}

TEST(GameBuffController, GoesOnFromASave) {
    BuffMatch match;
    match.buffs.AddBuff(Sharp, 0, "beacon");
    match.buffs.AddBuff(Harvest);
    match.buffs.AddBuff(Builders);
    match.buffs.RemoveBuff(Builders);
    BuffMatch resumed({}, match.Save());
    EXPECT_THAT(resumed.heard, IsEmpty());
    EXPECT_EQ(resumed.buffs.GetBuffList()[0].Target, "beacon");
    EXPECT_EQ(resumed.Rates().GetResourceProductionRatio("wood"), 1 + Fix(0.2));
    resumed.Run(1);
    EXPECT_THAT(resumed.heard, ElementsAre(-3)) << "the removal was still to come";
    EXPECT_EQ(resumed.Rates().BuildingDurationRate(), Fix(1));
    EXPECT_EQ(resumed.buffs.AddBuff(Sharp), 4);
}

TEST(GameBuffController, TheEnemiesRatesBelongToOneMatchAndDoNotGrowByLoads) {
    BuffMatch match;
    match.buffs.AddBuff(Wave);
    RunSave save = match.Save();
    for (int load = 0; load < 3; ++load) {
        BuffMatch resumed({}, save);
        EXPECT_EQ(resumed.buffs.EnemyBuff().EnemyAtkRate, Fix::Half);
        save = resumed.Save();
    }
    EXPECT_EQ(BuffMatch().buffs.EnemyBuff().EnemyAtkRate, Fix::Zero);
}

TEST(GameBuffController, RefusesUnknownRows) {
    const ExpectedLog log("BuffType not found");
    BuffMatch match;
    EXPECT_EQ(match.buffs.AddBuff(99), 0);
    match.Need<Commands>().Send(AddBuff{.buffId = -1});
    match.Need<Commands>().Send(AddBuff{.buffId = Harvest});
    match.Run(1);
    EXPECT_EQ(match.buffs.GetBuffList().size(), 1u);
}

TEST(GameBuffController, RefusesASaveWhoseUnitsWouldFillTheMemoryWithBuffs) {
    RunSave save;
    const GameBuffModelDao buffs = {std::vector<GameBuffBase>(3000, {.BuffId = Sharp})};
    save.SaveByKey("save.json", "buff_model", SavedText::Of(buffs));
    EXPECT_NO_THROW(BuffMatch({}, save));
    save.SaveByKey("save.json", "soldier_model",
                   SavedText::Of(SoldierModelDao{.soldier_list = std::vector<SoldierDao>(3000)}));
    EXPECT_THROW(BuffMatch({}, save), JsonError);
}

}  // namespace game_buff_controller_test
