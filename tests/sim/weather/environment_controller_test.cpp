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
    int tick = 0;
    std::vector<std::string> told;
    EventBus screen;
    Owner sky;
    screen.Listen<ON_WEATHER_BEGIN>(
        sky, [&](const WeatherArg& weather) { told.push_back(fmt::format("{}: +{}", tick, weather.WeatherIndex)); });
    screen.Listen<ON_WEATHER_END>(
        sky, [&](const WeatherArg& weather) { told.push_back(fmt::format("{}: -{}", tick, weather.WeatherIndex)); });
    while (++tick <= 120) {
        town.Run(1);
        town.Need<Cues>().RaiseOn(screen);
        ASSERT_EQ(FoodRate(town), tick >= 11 && tick < 99 ? Fix(1.5) : Fix(1)) << tick;
    }
    EXPECT_THAT(told, ElementsAre("11: +0", "33: +1", "55: -0", "99: -1"));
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
