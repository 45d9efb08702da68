#include <gmock/gmock.h>

#include "engine/files/files.h"
#include "engine/files/preferences.h"
#include "engine/text/uri.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/text/label.h"
#include "meta/game_at_the_menu.h"
#include "online/loading/save_upload.h"
#include "online/scripted_peer.h"
#include "sim/data/localization.h"
#include "view/settings/settings_util.h"

namespace settings_page_test {

struct SettingsPage : testing::Test, GameAtTheMenu {
    void Open() {
        Tap("signs/settings");
        Wait(0.5);
    }
};

TEST_F(SettingsPage, AsksBeforeAChoiceThatIsHeavyForTheDevice) {
    auto& preferences = app.Need<Preferences>();
    preferences.SetInt(SettingKeys::DefaultResolutionLevel, 1);
    preferences.SetString(SettingKeys::Resolution, "l");
    Open();
    const auto tapResolution = [this](int option) {
        Object& row = *Named("rows").Child(1);
        TapAt(RectTransform::Of(*row.Child("options")->Child(option)).WorldRect().Center());
        Wait(0.5);
    };
    const auto resolution = [&] { return preferences.GetString(SettingKeys::Resolution); };
    tapResolution(1);
    EXPECT_EQ(resolution(), "m");
    tapResolution(2);
    EXPECT_EQ(resolution(), "m");
    Tap("buttons/cancel");
    Wait(0.5);
    EXPECT_EQ(resolution(), "m");
    tapResolution(2);
    Tap("buttons/confirm");
    EXPECT_EQ(resolution(), "h");
    EXPECT_FALSE(IsThere("buttons/upload") || IsThere("buttons/privacy"))
        << "nobody takes it, and nothing is to be read";
}

TEST_F(SettingsPage, StaysOpenInAnotherLanguage) {
    const std::string before = app.Need<Localization>().GetLanguage();
    Open();
    Tap("buttons/language");
    Wait(1);
    EXPECT_NE(app.Need<Localization>().GetLanguage(), before);
    Tap("buttons/language");
    Wait(1);
    EXPECT_EQ(app.Need<Localization>().GetLanguage(), before);
}

// The town is sent in pieces that never split a character.
TEST_F(SettingsPage, SendsATownToTheDevelopers) {
    ScriptedPeer server;
    server.On("/post_doc", PeerAnswer::Ok());
    server.On("/post_doc_end", PeerAnswer::Ok());
    app.Make<ServiceSettings>().saveUpload = server.Url("/");
    const std::filesystem::path run = DataPaths(kept.Path()).GetGameSavePath(GameSavePathType::Normal, false);
    std::string text(1999, 'a');
    text += "🙂" + std::string(2500, 'b');
    WriteFile(run / "save.json", text);
    WriteFile(run / "summary.json", "");

    Open();
    Tap("buttons/upload");
    ASSERT_TRUE(WaitFor([&] { return server.Requests().size() == 5; }));
    std::vector<std::string> targets;
    for (const PeerRequest& request : server.Requests()) targets.push_back(request.target);
    const std::string second = "🙂" + std::string(1998, 'b');
    EXPECT_THAT(targets, testing::ElementsAre("/post_doc?playerId=0&index=0&doc=" + std::string(1999, 'a'),
                                              "/post_doc?playerId=0&index=1&doc=" + EscapeUriData(second),
                                              "/post_doc?playerId=0&index=2&doc=" + std::string(502, 'b'),
                                              "/post_doc_end?playerId=0&fileName=save.json",
                                              "/post_doc_end?playerId=0&fileName=summary.json"));
    EXPECT_TRUE(WaitFor([&] { return Hint() == "Sent: summary.json"; }));

    Wait(5);
    server.On("/post_doc", PeerAnswer::Status(500));
    Tap("buttons/upload");
    EXPECT_TRUE(WaitFor([&] { return Hint() == "Sending failed. Please try again."; }));
    EXPECT_EQ(server.Requests().size(), 6);
}

}  // namespace settings_page_test
