#include "view/scenes/view_start.h"

#include <gtest/gtest.h>

#include "engine/files/preferences.h"
#include "engine/ui/text/text_keys.h"
#include "sim/data/localization.h"
#include "view/settings/settings_util.h"
#include "view/test_game.h"

namespace view_start_test {

TEST(ViewStart, TakesUpWhatAnotherGameHasSetWhileThisOneWaited) {
    PlayedApp game;
    Scope& app = game.app;
    StartView(app);
    EXPECT_EQ(app.Need<Localization>().GetLanguage(), Localization::English);
    EXPECT_TRUE(app.Need<SettingsUtil>().GetUserSettings().MusicOn);

    Preferences other(app.Need<Folders>().persistent / "Preferences.json", app.Need<MainThread>(), app.Need<Workers>());
    other.SetString("CHOSEN_LANGUAGE", std::string(Localization::Chinese));
    other.SetString(std::string(SettingKeys::Music), "of");
    other.Flush();
    int told = 0;
    app.Need<TextKeys>().languageChanged.Listen(app, [&] { ++told; });
    ReadPreferencesAgain(app);
    EXPECT_EQ(app.Need<Localization>().GetLanguage(), Localization::Chinese);
    EXPECT_EQ(told, 1);
    EXPECT_FALSE(app.Need<SettingsUtil>().GetUserSettings().MusicOn);
}

}  // namespace view_start_test
