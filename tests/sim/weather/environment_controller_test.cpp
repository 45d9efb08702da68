#include "sim/weather/environment_controller.h"

#include <gmock/gmock.h>

#include "sim/building/small_town.h"

namespace environment_controller_test {

using testing::ElementsAre;

SmallTownTables WithWeather(int environment = 1) {
    SmallTownTables tables;
    tables.Set<MapConfig>({{.environment = environment}});
    tables.Set<WeathersConfig>({{.id = 1},
                                {.id = 0,
                                 .weathers = {{.key = "rain", .duration = 5},
                                              {.key = "rain", .duration = 6, .start_time = 3},
                                              {.key = "mist", .duration = 0, .start_time = 4}}}});
    GameBuffConfig rainOnTheFields = {.buff_key = "weather_production_rate", .param = "rain,food,0.5"};
    rainOnTheFields.OnAfterDeserialize();
    tables.Set<GameBuffConfig>({rainOnTheFields});
    return tables;
}

Fix FoodRate(Match& match) {
    return match.Need<GameBuffController>().GetGlobalBuffData().GetWeatherProductionRatio("food");
}

TEST(EnvironmentController, WeathersOfOneKeyComeAndGoEachInItsTime) {
    SmallTown town(WithWeather());
    town.Need<GameBuffController>().AddBuff(0);
    const auto& sky = town.Need<EnvironmentController>();
    std::vector<int> changes;
    std::pair<bool, bool> live;
    for (int tick = 1; tick <= 120; ++tick) {
        town.Run(1);
        const std::pair now(sky.IsLive(0), sky.IsLive(1));
        if (std::exchange(live, now) != now) changes.push_back(tick);
        ASSERT_EQ(FoodRate(town), tick >= 11 && tick < 99 ? Fix(1.5) : Fix(1)) << tick;
    }
    EXPECT_THAT(changes, ElementsAre(11, 33, 55, 99));
}

TEST(EnvironmentController, RainHelpsOldAndNewFieldsForAsLongAsItLasts) {
    SmallTown town(WithWeather());
    const auto foodADay = [&] { return town.Need<ResourceController>().GetResProductionSpeed("food"); };
    town.Run(20);
    EXPECT_EQ(foodADay(), 20);
    town.Need<GameBuffController>().AddBuff(0);
    EXPECT_EQ(foodADay(), 30);
    town.Put(SmallTownTables::Farm, {6, 0});
    EXPECT_EQ(foodADay(), 36);
    town.Run(90);
    EXPECT_EQ(foodADay(), 24);
}

TEST(EnvironmentController, RainHelpsOnlyTheFieldsOfThePlayerWhoLearnedToUseIt) {
    SmallTown town(WithWeather(), {.players = {{.PlayerId = 1}, {.PlayerId = 2}}, .localPlayerId = 1});
    town.Run(20);
    town.Need<GameBuffController>().AddBuff(0, 2);
    const BuildingConfig& row = *town.Need<MatchTables>().Of(1).Get<BuildingConfig>().At(SmallTownTables::Farm);
    for (const int player : {1, 2}) {
        const BuildingDao& farm = town.Need<BuildingLife>().Add(row, player, town.Tile({6 * player, 0}), true);
        const auto yield = town.Need<ResourceController>().GetBuildingProductionList(farm.index);
        const auto food = std::ranges::find_if(yield, [](const auto& change) { return change.count > 0; });
        ASSERT_NE(food, yield.end());
        EXPECT_EQ(food->BuffRatio, player == 2 ? Fix(1.5) : Fix(1)) << player;
    }
}

TEST(EnvironmentController, ALoadedRunHasItsWeatherAtOnce) {
    SmallTown town(WithWeather());
    town.Need<GameBuffController>().AddBuff(0);
    for (const int ticks : {5, 35, 55, 10}) {
        town.Run(ticks);
        SmallTown resumed(WithWeather(), {}, town.Save());
        EXPECT_EQ(FoodRate(resumed), FoodRate(town)) << ticks;
    }
}

TEST(EnvironmentController, AnEnvironmentBeyondTheTableHasNoWeather) {
    SmallTown town(WithWeather(2));
    town.Run(20);
    EXPECT_TRUE(town.Need<EnvironmentController>().GetWeatherConfigList().empty());
}

}  // namespace environment_controller_test
