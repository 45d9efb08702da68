#include "view/settings/settings_util.h"

#include <gmock/gmock.h>

#include "engine/files/preferences.h"
#include "view/test_game.h"

namespace settings_util_test {

using testing::FieldsAre;
using Mode = SettingsUtil::BuildingOperationMode;

class UserSettings : public testing::Test {
protected:
    TestGame game;
    Preferences& preferences = game.app.Need<Preferences>();
    SettingsUtil& settings = game.app.Get<SettingsUtil>();
};

TEST_F(UserSettings, AreReadAnewAtEachNotice) {
    const auto fresh = FieldsAre(720, 30, true, true, Mode::MoveWithCamera, true, true, true, true, true, 3, 1);
    EXPECT_THAT(settings.GetUserSettings(), fresh);
    for (const char* key : {"FRAME_RATE", "RESOLUTION", "QUALITY", "MUSIC", "VIBRATE", "PARTICLE_NUMBER_RATIO"})
        preferences.SetString(key, "H");
    EXPECT_THAT(settings.GetUserSettings(), fresh);

    SettingsUtil::Settings heard;
    settings.GameSettingsChangedAction.Listen(game.app, [&] { heard = settings.GetUserSettings(); });
    settings.GameSettingsChangedAction.Raise();
    EXPECT_THAT(heard, FieldsAre(480, 30, false, false, Mode::MoveWithCamera, false, false, false, false, false, 0, 1));

    settings.SetUserSettingsToDefaultValue();
    EXPECT_THAT(settings.LoadUserSettings(), fresh);
    settings.Choose("BUILDING_MODE", "drag_move");
    settings.Choose("PARTICLE_NUMBER_RATIO", "vh");
    settings.Choose("QUALITY", "m");
    EXPECT_THAT(heard, FieldsAre(720, 30, true, true, Mode::DragMove, false, false, true, true, true, 0, 2));
}

TEST_F(UserSettings, WhoHasAMouseDragsBuildingsUntilHeChoosesOtherwise) {
    const auto mode = [&] { return settings.GetUserSettings().BuildingMode; };
    game.TapAt({9, 9});
    EXPECT_EQ(mode(), Mode::MoveWithCamera);
    game.Frame([](Input& input) { input.FeedMouse(true, {9, 9}); });
    EXPECT_EQ(mode(), Mode::DragMove);
    settings.Choose("BUILDING_MODE", "move_with_camera");
    EXPECT_EQ(mode(), Mode::MoveWithCamera);
}

TEST_F(UserSettings, TheDevicesScorePresetsThemUntilThePlayerChooses) {
    const auto preset = [&](int score, bool ios = false) {
        settings.ConstructSettingFromDeviceScore(score, ios);
        std::string stored;
        for (const std::string name : {"FRAME_RATE", "RESOLUTION", "QUALITY"})
            stored +=
                preferences.GetString(name) + std::to_string(preferences.GetInt("DEFAULT_" + name + "_LEVEL")) + " ";
        return stored;
    };
    const std::pair<int, const char*> cases[] = {{90, "h1 h2 h2 "}, {89, "l0 h2 h2 "}, {60, "l0 h2 h2 "},
                                                 {59, "l0 h1 m1 "}, {44, "l0 m1 m1 "}, {34, "l0 l1 m0 "},
                                                 {-1, "l0 l1 m0 "}, {24, "l0 l0 l0 "}, {-2, "l0 l0 l0 "}};
    for (const auto& [score, stored] : cases) EXPECT_EQ(preset(score), stored) << score;
    EXPECT_EQ(preset(90, true), "dyn1 h2 h2 ");
    settings.Choose("MUSIC", "of");
    EXPECT_EQ(preset(0), "dyn1 h2 h2 ");
}

}  // namespace settings_util_test
