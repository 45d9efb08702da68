#include "view/texts/language_setting.h"

#include <gtest/gtest.h>

#include "engine/device/device.h"
#include "engine/files/preferences.h"
#include "engine/files/temporary_folder.h"
#include "sim/data/localization.h"

namespace language_setting_test {

struct StartedApp : Scope, Device {
    StartedApp(const TemporaryFolder& folder, std::string deviceLanguage) : language(std::move(deviceLanguage)) {
        auto& mainThread = Make<MainThread>(Make<ManualTime>());
        Make<Preferences>(folder / "preferences.json", mainThread, Make<Workers>(mainThread));
        Lend<Device>(*this);
        Make<Localization>();
        Make<LanguageSetting>(*this);
    }
    std::string Language() const override { return language; }
    std::string Shown() const { return Need<Localization>().GetLanguage(); }

    std::string language;
};

TEST(LanguageSetting, FollowsTheDeviceUntilThePlayerChooses) {
    const TemporaryFolder folder;
    EXPECT_EQ(StartedApp(folder, "zh").Shown(), "chinese");
    EXPECT_EQ(StartedApp(folder, "de").Shown(), "english");
    {
        StartedApp app(folder, "zh");
        app.Need<LanguageSetting>().Choose(Localization::English);
        EXPECT_EQ(app.Shown(), "english");
    }
    EXPECT_EQ(StartedApp(folder, "zh").Shown(), "english");
}

}  // namespace language_setting_test
