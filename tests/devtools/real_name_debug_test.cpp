/*
 * Works the debug window of the real-name check by touch and reads the results back from the app's
 * own records. The fixture switches the features on, fixes the clock, raises the event that opens
 * the window and taps its panel open. A test then taps and types by object path and compares the
 * calendar, the player's birth data or the pay history with what it entered.
 */
#include "devtools/real_name_debug.h"

#include <gmock/gmock.h>

#include "devtools/dev_tools.h"
#include "engine/app/played_app.h"
#include "engine/object/scenes.h"
#include "engine/screen/input.h"
#include "engine/ui/text/label.h"
#include "meta/meta_start.h"
#include "meta/windows/realname/real_name_program.h"
#include "online/realname/engine/easy_real_name_agent.h"
#include "online/realname/records/play_time_purchase_data.h"
#include "online/realname/records/player_birth_name_data.h"
#include "online/realname/records/real_name_sundry.h"
#include "online/services/service_settings.h"
#include "view/scenes/view_start.h"

namespace real_name_debug_test {

using testing::HasSubstr;

constexpr DateTime FridayEvening = MakeDateTime(2023, 4, 21, 20, 30);

// The testers' window for the identity check, with its panel open.
struct RealNameWindow : testing::Test, PlayedApp {
    RealNameWindow() {
        app.Get<ServiceSettings>();
        StartView(app);
        StartMeta(app);
        StartDevTools(app);
        RealNameConfig config = app.Get<RealNameSettings>().GetDefaultConfig();
        config.IsOpenRealNameTotalFunction = config.IsOpenPlayTimeAddition = config.IsShowCountDown =
            config.OpenDebugWindow = true;
        app.Get<RealNameSettings>().SetConfig(config, true);
        calendar.fixedNow = FridayEvening;
        app.Get<RealNameProgram>().OpenDebugWindow.Raise();
        // Tap throws if its object is missing, so the window gets three frames to appear before
        // its button is touched.
        Frames(3);
        Tap("controls/debug");
        Frames(3);
    }

    void Type(std::string_view field, const std::string& text) {
        Tap(field);
        Frame([&](Input& input) { input.strokes = {{KeyStroke::Text, text}}; });
        Tap("panel/ribbon");  // Tapping elsewhere ends the input.
    }
    // False means that the object is there but inactive. A path that leads nowhere throws instead,
    // so a mistyped one can't pass as hidden.
    bool Shows(std::string_view path) { return Named(path).IsActive(); }
    RealNameDebug& Tool() { return *app.Need<Scenes>().KeptRoot().GetWithin<RealNameDebug>(); }

    // These are bound after the PlayedApp base has made the app and before the constructor's body
    // runs, which already sets the calendar.
    RealNameSundry& calendar = app.Get<RealNameSundry>();
    PlayerBirthNameDatas& players = app.Get<PlayerBirthNameDatas>();
    PlayTimePurchaseDatas& history = app.Get<PlayTimePurchaseDatas>();
};

TEST_F(RealNameWindow, MakesThePlayerAsOldAsItIsTold) {
    EXPECT_TRUE(Shows("controls/status/unverified"));
    EXPECT_TRUE(Shows("controls/remain"));
    Tap("setAge");
    Type("age", "17");
    // 17 years before the fixed 21 April 2023.
    EXPECT_EQ(players.BirthDay(), MakeDateTime(2006, 4, 21));
    EXPECT_EQ(players.PlayerType(), PlayerType::Children);
    EXPECT_FALSE(Shows("controls/status/unverified"));
    Type("age", "30");
    EXPECT_FALSE(Shows("controls/remain"));
    Type("age", "0");
    EXPECT_FALSE(players.IsVerified());
}

TEST_F(RealNameWindow, PlaysAndPaysInThePlayersName) {
    Tap("setPlayTime");
    Type("playTime", "1800");
    EXPECT_EQ(history.GetDailyPlayTime(), 1800);
    players.Data().BirthUnix = 0;
    for (const char* amount : {"", "abc", "0", "-5"}) {
        Type("payAmount", amount);
        Tap("pay");
        EXPECT_EQ(history.GetMonthPay(), 0) << amount;
        Named<InputField>("payAmount").SetText("");
    }
    Type("payAmount", "12.5");
    Tap("pay");
    // 12.5 is exact in binary, so plain equality will do.
    EXPECT_EQ(history.GetMonthPay(), 12.5f);
    EXPECT_THAT(Named<Label>("playTimePurchaseData").Text(), HasSubstr("12.5"));
}

TEST_F(RealNameWindow, TheClockStandsRunsAndFollows) {
    calendar.fixedNow.reset();
    Tap("runTime");
    EXPECT_FALSE(Tool().normalRunTime);
    const auto put = [&](std::initializer_list<const char*> parts) {
        int part = 0;
        for (const char* text : parts) Named("dates").Child(part++)->Get<InputField>()->SetText(text);
        Tool().OnDateEdited("");
    };
    // Month 13, day 0, hour 25 and minute 61 come out as 1, while second 7 is kept.
    put({"2023", "13", "0", "25", "61", "7"});
    EXPECT_EQ(calendar.Now(), MakeDateTime(2023, 1, 1, 1, 1, 7));
    // Every part is in its own range, but April has 30 days, so the clock keeps the date it had.
    put({"2023", "4", "31", "1", "1", "1"});
    EXPECT_EQ(calendar.Now(), MakeDateTime(2023, 1, 1, 1, 1, 7)) << "there is no such day";
    Wait(3);
    EXPECT_EQ(calendar.Now(), MakeDateTime(2023, 1, 1, 1, 1, 7));

    Tap("continueTime");
    Named<InputField>("timeSpeed").SetText("10");
    time.Advance(90);  // A single frame that lasts 90 s.
    Frame();
    // 90 s at speed 10 are 900 s, so 01:01:07 becomes 01:16:07. The 20 s of leeway cover the short
    // frames around the long one, which also count tenfold.
    EXPECT_GE(calendar.Now(), MakeDateTime(2023, 1, 1, 1, 16, 7));
    EXPECT_LE(calendar.Now(), MakeDateTime(2023, 1, 1, 1, 16, 27));
    Tap("runTime");
    EXPECT_FALSE(calendar.fixedNow);
    EXPECT_FALSE(Tool().continueCustomTime);
}

TEST_F(RealNameWindow, PausesTheCheckAndGoesWithTheSetting) {
    auto& agent = app.Get<EasyRealNameAgent>();
    Tap("pause");
    EXPECT_TRUE(agent.IsPauseLogic());
    Tap("pause");
    EXPECT_FALSE(agent.IsPauseLogic());
    app.Get<RealNameSettings>().SetConfig({}, true);
    // The window has 1.1 s, or 33 frames, to notice the change; it need not go at once.
    Wait(1.1);
    EXPECT_FALSE(Shows("controls"));
    EXPECT_FALSE(Shows("panel"));
}

}  // namespace real_name_debug_test
