#include "view/settings/frame_rate_changer.h"

#include <gtest/gtest.h>

#include "engine/files/preferences.h"
#include "engine/screen/renderer.h"
#include "engine/sound/audio_listener_util.h"
#include "view/effects/particle_gun.h"
#include "view/render/grass_system.h"
#include "view/settings/settings_util.h"
#include "view/test_game.h"

namespace frame_rate_changer_test {

class GovernedGame : public TestGame {
public:
    // Starts the game with the settings that an earlier one has stored.
    explicit GovernedGame(const GovernedGame* earlier = nullptr) : settings(Restore(earlier)) { Frame(); }

    // Each check takes a little more than half a second.
    void Checks(int count, int framesPerSecond) {
        for (int frame = 0; frame < count * framesPerSecond / 2; ++frame) Frame({}, 1.001 / framesPerSecond);
    }
    int Lines() const { return int(std::lround(renderer.renderScale * float(screen.Height()))); }

    // Runs on a machine that needs `slowness` tenths of a second for the finest picture.
    void Run(double slowness, double seconds) {
        for (double left = seconds; left > 0;) left -= FrameOf(slowness);
    }

    SettingsUtil& settings;
    const Renderer& renderer = app.Need<Renderer>();
    Object& rig = app.Need<Scenes>().Root();
    FrameRateChanger& governor = *rig.Add<FrameRateChanger>(rig.GetScope());

private:
    double FrameOf(double slowness) {
        const double cost = 0.05 * renderer.renderScale * renderer.renderScale +
                            (renderer.shadowDistance > 0 ? 0.02 : 0) + (renderer.multisampling ? 0.03 : 0);
        const double seconds = std::max(slowness * cost, FrameTime);
        Frame({}, seconds);
        return seconds;
    }

    SettingsUtil& Restore(const GovernedGame* earlier) {
        if (!earlier) return app.Get<SettingsUtil>();
        const auto& stored = earlier->app.Need<Preferences>();
        auto& preferences = app.Need<Preferences>();
        for (const auto key : {SettingKeys::Resolution, SettingKeys::Quality})
            preferences.SetString(key, stored.GetString(key));
        preferences.SetInt(SettingKeys::PresetStepsLowered, stored.GetInt(SettingKeys::PresetStepsLowered));
        return app.Get<SettingsUtil>();
    }
};

TEST(FrameRateChanger, AFirstStartFindsWhatTheMachineDrawsInTime) {
    const struct {
        double slowness;
        int lines;
        bool multisampling, shadows;
    } cases[] = {{0.3, 720, true, true},
                 {0.5, 720, false, true},
                 {0.7, 480, false, true},
                 {1.5, 480, false, false},
                 {20, 240, false, false}};
    for (const auto& [slowness, lines, multisampling, shadows] : cases) {
        SCOPED_TRACE(slowness);
        GovernedGame game;
        game.Frame({}, 2);  // A single long frame does not lower the preset.
        game.Run(slowness, 30);
        EXPECT_EQ(game.Lines(), lines);
        EXPECT_EQ(game.renderer.multisampling, multisampling);
        EXPECT_EQ(game.renderer.shadowDistance > 0, shadows);
    }
}

TEST(FrameRateChanger, ABusyMomentIsMadeUpForInTheSameMatch) {
    GovernedGame game;
    game.Checks(13, 10);
    ASSERT_EQ(game.Lines(), 360);
    game.Run(0.3, 30);
    EXPECT_EQ(game.Lines(), 720);
    EXPECT_TRUE(game.renderer.multisampling);
}

TEST(FrameRateChanger, ThePictureGetsFinerAgainAfterABusyMinute) {
    GovernedGame game;
    game.Run(20, 60);
    ASSERT_LT(game.Lines(), 360);
    game.settings.Choose("BUILDING_MODE", "drag_move");  // This setting does not concern the picture.
    game.Run(0.3, 60);
    EXPECT_EQ(game.Lines(), 720);
    EXPECT_TRUE(game.renderer.multisampling);

    game.settings.Choose("RESOLUTION", "h");  // After a slow minute, the game must go back to the player's own choice.
    game.Run(20, 60);
    ASSERT_EQ(game.Lines(), 480);
    game.Run(0.3, 100);
    EXPECT_EQ(game.Lines(), 720);
}

TEST(FrameRateChanger, ShortHitchesDoNotKeepThePictureCoarse) {
    GovernedGame game;
    game.Run(1.5, 60);
    ASSERT_EQ(game.Lines(), 480);
    for (int save = 0; save < 18; ++save) {
        game.Run(0.3, 10);
        game.Frame({}, 0.4);
    }
    EXPECT_EQ(game.Lines(), 720);
    EXPECT_TRUE(game.renderer.multisampling);
}

TEST(FrameRateChanger, AFastMachineThatBecomesSlowDrawsAsMuchAsItCan) {
    GovernedGame game;
    game.Run(0.3, 60);
    game.Checks(5, 10);
    EXPECT_TRUE(game.renderer.multisampling) << "after a short slow moment";
    game.Run(2, 20);
    EXPECT_EQ(game.Lines(), 360);
    EXPECT_EQ(game.renderer.shadowDistance, 0);
    EXPECT_FALSE(game.renderer.multisampling);
    game.Run(0.3, 60);
    EXPECT_EQ(game.Lines(), 720);
    EXPECT_GT(game.renderer.shadowDistance, 0);
    EXPECT_TRUE(game.renderer.multisampling);
}

TEST(FrameRateChanger, ASlowMachineIsSeldomAskedForMore) {
    GovernedGame game;
    game.Run(0.7, 30);
    int changes = 0;
    game.settings.GameSettingsChangedAction.Listen(game.rig, [&] { ++changes; });
    game.Run(0.7, 1800);
    EXPECT_LE(changes, 8) << "up and down again, four times in half an hour";
    EXPECT_EQ(game.Lines(), 480);
    game.Run(0.3, 900);
    EXPECT_EQ(game.Lines(), 720) << "a quarter of an hour after the machine has become fast";
}

TEST(FrameRateChanger, ANewStartGoesOnFromTheLastPicture) {
    GovernedGame busy;
    busy.Run(20, 60);
    GovernedGame next(&busy);
    EXPECT_EQ(next.Lines(), 360);
    next.Run(0.5, 30);
    EXPECT_EQ(next.Lines(), 720);
    EXPECT_FALSE(next.renderer.multisampling);
}

TEST(FrameRateChanger, AFastDeviceGetsItsFrameRateBack) {
    GovernedGame game;
    game.settings.ConstructSettingFromDeviceScore(90, false);
    game.settings.GameSettingsChangedAction.Raise();
    game.Checks(4, 40);
    EXPECT_EQ(game.app.FrameRate(), 30);
    game.Checks(12, 60);
    EXPECT_EQ(game.app.FrameRate(), 60);
}

TEST(FrameRateChanger, ARecurringLoadSeldomChangesThePicture) {
    GovernedGame game;
    int changes = 0;
    game.settings.GameSettingsChangedAction.Listen(game.rig, [&] { ++changes; });
    for (int wave = 0; wave < 60; ++wave) {
        game.Run(1.5, 4);
        game.Run(0.3, 16);
    }
    EXPECT_LT(changes, 30) << "in 20 minutes";
}

TEST(FrameRateChanger, TheSixthLowCheckInARowStepsDown) {
    GovernedGame game;
    game.settings.Choose("FRAME_RATE", "h");
    game.Checks(5, 20);
    game.Checks(1, 60);
    game.Checks(5, 20);
    EXPECT_EQ(game.app.FrameRate(), 60);
    game.Checks(1, 20);
    EXPECT_EQ(game.app.FrameRate(), 30);
    EXPECT_EQ(game.Lines(), 720);
    game.Checks(6, 20);
    EXPECT_EQ(game.Lines(), 480);
    game.Checks(12, 20);
    EXPECT_EQ(game.Lines(), 480);
    EXPECT_EQ(game.settings.LoadUserSettings().FrameRate, 60) << "the player's choice stays stored";

    game.settings.Choose("RESOLUTION", "vh");
    game.screen.Resize(2560, 1440);
    game.Checks(5, 20);
    EXPECT_EQ(game.Lines(), 1080);
    game.Checks(1, 20);
    EXPECT_EQ(game.Lines(), 720);
    EXPECT_EQ(game.app.FrameRate(), 60);
}

TEST(FrameRateChanger, ADynamicRateIsHighWhileSomethingMoves) {
    for (const int high : {60, 30}) {
        GovernedGame game;
        game.settings.Choose("FRAME_RATE", high == 60 ? "dyn" : "l");
        game.Touch(0, TouchPhase::Began, {});
        EXPECT_EQ(game.app.FrameRate(), high);
        game.Touch(0, TouchPhase::Ended, {});
        game.rig.SetPosition({1, 0, 0});
        game.Frame();
        EXPECT_EQ(game.app.FrameRate(), high);
        game.Frame();
        EXPECT_EQ(game.app.FrameRate(), 30);
        game.governor.SetUIEventFrameRate(60);
        game.Frame();
        EXPECT_EQ(game.app.FrameRate(), high);
    }
}

TEST(MatchScene, SettingsChangePictureAndSoundAtOnce) {
    TestMatchScene game;
    auto& settings = game.app.Need<SettingsUtil>();
    const auto& renderer = game.app.Need<Renderer>();
    EXPECT_EQ(renderer.shadowDistance, 60);
    settings.Choose("RESOLUTION", "l");
    settings.Choose("QUALITY", "x");
    settings.Choose("PARTICLE_NUMBER_RATIO", "l");
    settings.Choose("MUSIC", "of");
    EXPECT_EQ(renderer.renderScale, 0.5f);
    EXPECT_EQ(renderer.shadowDistance, 0);
    EXPECT_FALSE(game.Scene().Need<GrassSystem>().isOn);
    EXPECT_EQ(game.Scene().Need<ParticleStage>().ParticleNumberRatio, 0.33f);
    EXPECT_EQ(game.app.Need<AudioListener>().volume, 0);
}

}  // namespace frame_rate_changer_test
