#include "view/render/weather/sky.h"

#include <gmock/gmock.h>

#include "engine/screen/renderer.h"
#include "sim/weather/environment_controller.h"
#include "support/expected_log.h"
#include "view/sound/heard_sounds.h"
#include "view/test_town_scene.h"

namespace sky_test {

using testing::Contains;

TEST(WeatherBlend, HeadsForTheLargestTargetAndSettlesThere) {
    const std::vector<WeatherShaderConfig> configs = {
        {"rain", {"Wet"}, {1}}, {"mist", {"Wet", "Dry"}, {0.25f, -1}}, {"rain", {"Wet"}, {9}}};
    ShaderValues globals;
    const ExpectedLog log("配置了重复的天气key.");
    WeatherBlend blend(configs, globals);
    const auto wetAfter = [&](const std::vector<std::string>& live, int steps) {
        blend.SetLiveWeathers(live);
        for (int step = 0; step < steps; ++step) blend.Step(0.3f);
        return globals.Number("Wet");
    };
    EXPECT_FLOAT_EQ(wetAfter({"rain", "mist", "hail"}, 2), 0.6f);
    EXPECT_EQ(wetAfter({"rain", "mist"}, 9), 1);
    EXPECT_EQ(wetAfter({"mist"}, 9), 0.25f);
    EXPECT_EQ(globals.Number("Dry"), 0);
    EXPECT_EQ(wetAfter({}, 1), 0);
}

class SkyTest : public testing::Test {
protected:
    void SkipTo(int second) {
        town.match.Need<GameTimer>().SkipToTime(second);
        town.Seconds(WeatherBase::FadeSeconds + 2);
    }
    std::vector<Ref<WeatherBase>> Shown() { return town.app.Need<Scenes>().Root().GetAllWithin<WeatherBase>(); }

    TestTownScene town{{.seed = 1, .lesson = {.enemiesCome = false}}};
    const std::span<const WeatherConfig> schedule = town.match.Need<EnvironmentController>().GetWeatherConfigList();
    const ShaderValues& globals = town.app.Need<Renderer>().globals;
};

TEST_F(SkyTest, RainComesWetsTheLandAndLeavesNothingBehind) {
    const WeatherConfig& rain = schedule[0];
    EXPECT_TRUE(Shown().empty());
    SkipTo(rain.start_time);
    ASSERT_EQ(Shown().size(), 1);
    EXPECT_EQ(Shown()[0]->GetObject().name, "rain");
    EXPECT_EQ(Shown()[0]->Presence(), 1);
    EXPECT_GT(globals.Number("WetIntensity"), 0.2f);
    EXPECT_LT(town.Scene().Need<Surroundings>().fogEnd, Surroundings::ClearFogEnd);
    EXPECT_THAT(HeardSounds(town.app), Contains("weather_rain"));

    SkipTo(rain.start_time + rain.duration);
    town.Seconds(5);
    EXPECT_TRUE(Shown().empty());
    EXPECT_EQ(globals.Number("WetIntensity"), 0);
    EXPECT_EQ(town.Scene().Need<Surroundings>().fogEnd, Surroundings::ClearFogEnd);
    EXPECT_THAT(HeardSounds(town.app), testing::Not(Contains("weather_rain")));
}

TEST_F(SkyTest, EachWeatherShowsInItsTimeAndEndsWithTheScene) {
    std::vector<WeatherConfig> inTurn(schedule.begin(), schedule.end());
    std::ranges::sort(inTurn, {}, &WeatherConfig::start_time);
    for (const WeatherConfig& weather : inTurn) {
        SkipTo(weather.start_time);
        ASSERT_EQ(Shown().size(), 1) << weather.key;
        EXPECT_EQ(schedule[size_t(Shown()[0]->WeatherIndex)].start_time, weather.start_time);
    }
    EXPECT_GT(globals.Number("Overcast"), 0);
    town.app.Need<Scenes>().Describe("empty", [](Object&) {});
    town.app.Need<Scenes>().Load("empty");
    town.Frame();
    EXPECT_EQ(globals.Number("Overcast"), 0);
}

}  // namespace sky_test
