#include "view/map/day_and_night.h"

#include <gmock/gmock.h>

#include "engine/screen/renderer.h"
#include "sim/core/game_timer.h"
#include "sim/match/match.h"
#include "support/expected_log.h"
#include "view/map/land_events.h"
#include "view/map/land_materials.h"
#include "view/map/spectrums.h"
#include "view/test_game.h"

namespace day_and_night_test {

// A match with nightfall after two seconds.
class ShortDay : public testing::Test {
protected:
    ShortDay() { game.GetMatch().Need<GameTimer>().SetTimeFreeze(false); }

    void UntilNightFalls() {
        while (!game.Scene().Need<DayAndNight>().IsNight()) game.Frame();
    }

    TestMatchScene game{{.setup = {.lesson = {.dayLengths = {2, 100}}}}};
    const Surroundings& around = game.Scene().Need<Surroundings>();
    const Material& finish = game.app.Need<Renderer>().finish;
    const EnvironmentArgConfig& night =
        *game.app.Need<Configurator>().Get<EnvironmentArgConfig>().Find("marsh_spring_night");
};

TEST_F(ShortDay, TurnsIntoNightThroughAPictureWithoutSpectrum) {
    const Texture* byDay = finish.TextureOf("_Grade");
    EXPECT_EQ(finish.Number("_GradeContribution"), 1);
    UntilNightFalls();
    game.Frames(27);
    EXPECT_EQ(finish.TextureOf("_Grade"), byDay);
    EXPECT_LT(finish.Number("_GradeContribution"), 0.2f);
    game.Frames(6);
    EXPECT_NE(finish.TextureOf("_Grade"), byDay);
    EXPECT_LT(finish.Number("_GradeContribution"), 0.2f);

    game.Frames(30);
    EXPECT_EQ(finish.Number("_GradeContribution"), 1);
    EXPECT_NEAR(around.sunIntensity, night.parallel_light_intensity, 1e-5f);
    const Color lastKind = game.Scene().Need<LandMaterials>().grassKinds[3].ColorOf("_BaseColor");
    EXPECT_EQ(lastKind, night.GrassColorList[0]) << "the list of three begins anew";
}

TEST_F(ShortDay, TheSunSwingsAboutItsNewAnglesAfterAChange) {
    UntilNightFalls();
    game.Frames(62);
    EXPECT_NEAR(around.sunRotation.Euler().y, night.parallel_euler_angles.y, 0.1f);
    game.Frames(300);
    EXPECT_NEAR(around.sunRotation.Euler().y, night.parallel_euler_angles.y + 1.3f, 0.2f);
}

TEST(LightRotation, RunsThroughItsCurvesOnceAPeriod) {
    ManualTime time;
    FrameClock clock(time);
    Quaternion light = Quaternion::FromEuler({30, 40, 0});
    LightRotation swing(clock, light);
    swing.rotationX = {};
    swing.rotationY = Curve::Straight({{0, 0}, {1, 4}});
    swing.duration = 10;
    const auto turnAfter = [&](int seconds) {
        for (int frame = 0; frame < 10 * seconds; ++frame) {
            time.Advance(0.1);
            clock.BeginFrame();
        }
        swing.Update();
        return light.Euler().y;
    };
    swing.StartRotation();
    EXPECT_NEAR(turnAfter(5), 50, 0.1f);
    EXPECT_NEAR(turnAfter(6), 42, 0.1f);
    swing.StopRotation();
    EXPECT_NEAR(turnAfter(3), 42, 0.1f);
}

TEST_F(ShortDay, LeavesTheLightAloneAfterItWasReset) {
    game.Scene().Need<EventBus>().Dispatch<RESET_ALL_LIGHT>();
    UntilNightFalls();
    game.Frames(70);
    EXPECT_EQ(around.sunIntensity, 1.5f);
    EXPECT_EQ(around.skyColor, Color::Hex(0x363A42));
    EXPECT_NEAR(game.Scene().Need<LandMaterials>().fog.ColorOf("_Color").r, night.fogMainColor.r, 1e-5f);
}

TEST_F(ShortDay, EveryLookHasItsSpectrumAndAnUnknownOneChangesNothing) {
    for (const auto& look : game.app.Need<Configurator>().Get<EnvironmentArgConfig>())
        MakeColorLookUpTable(look.spectrum_name);

    const ExpectedLog log("no spectrum called sepia");
    const int red = 3, green = 15, blue = 6;  // The colour 0x33FF66, with channels from 0 to 15.
    EXPECT_EQ(MakeColorLookUpTable("sepia")->Pixel(red + 16 * blue, green), Color::Hex(0x33FF66));
}

TEST_F(ShortDay, TheGroundTriesOtherColoursAndGetsItsOwnBack) {
    const auto ground = [&](ValueName season) {
        return game.app.Need<Renderer>().globals.TextureOf(season)->Pixel(99, 99);
    };
    const Color first = ground("_MapTextureFrom"), second = ground("_MapTextureTo");
    const DebugResetProductivityColorListArg red{std::vector(5, Color{1, 0, 0})};
    game.Scene().Need<EventBus>().Dispatch<DEBUG_RESET_PRODUCTIVITY_COLOR_LIST>(red);
    EXPECT_EQ(ground("_MapTextureFrom"), red.list[0]);
    EXPECT_EQ(ground("_MapTextureTo"), second);
    game.Scene().Need<EventBus>().Dispatch<MAP_EDITOR_RESET_PRODUCTIVITY_COLOR_LIST>();
    EXPECT_EQ(ground("_MapTextureFrom"), first);
}

}  // namespace day_and_night_test
