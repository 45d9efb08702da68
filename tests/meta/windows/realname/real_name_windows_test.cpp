#include <gmock/gmock.h>

#include "meta/windows/realname/addition_info_view.h"
#include "meta/windows/realname/common_addition_tips.h"
#include "meta/windows/realname/real_name_guide_view.h"
#include "meta/windows/realname/vantor_simple_localization.h"
#include "meta/windows/realname/verify_real_name_view.h"
#include "meta/windows/realname/visitor_confirm_view.h"
#include "meta/windows/windows_fixture.h"
#include "online/accounts/session/sdk_events.h"
#include "online/loading/loading_manager.h"
#include "online/platform/kit/common_agent.h"
#include "online/realname/engine/easy_real_name_agent.h"
#include "online/realname/engine/real_name_ui_util.h"
#include "online/realname/records/play_time_purchase_data.h"
#include "online/realname/records/player_birth_name_data.h"
#include "online/realname/records/real_name_sundry.h"

namespace real_name_windows_test {

using testing::HasSubstr;

constexpr DateTime Monday = MakeDateTime(2023, 4, 17, 12);
constexpr int64_t MinorsBirth = 1331308800, AdultsBirth = 662659200;  // 2012-03-10 and 1991-01-01, at UTC+8.

// The identity check is on, but no server answers, and the player has not identified himself yet.
class RealNameWindows : public WindowsFixture, public Owner {
public:
    RealNameWindows() {
        app.Get<CommonAgent>().SetConfig(CommonConfig{.ChannelName = "test"}, true);
        app.Get<RealNameSettings>().SetConfig({}, true);
        agent.Start();
        config.IsOpenRealNameTotalFunction = config.IsOpenPlayTimeAddition = config.IsAdditionForceQuit = true;
        config.SupportIdentifyType =
            int(IdentifyType::IdCard) | int(IdentifyType::BirthDay) | int(IdentifyType::Outseas);
        config.CanChangeRealName = true;
        Configure();
        app.Get<RealNameSundry>().fixedNow = Monday;
        app.Get<RealNameUiUtil>().ShowRealNameWindowEvent.Listen(
            *this, [this](const std::string& from) { VerifyRealNameView::ShowRealNameView(app, from); });
        app.Get<CommonUiUtil>().RealNameQuit.Listen(*this, [this] { hasQuit = true; });
    }

    void Configure() { app.Get<RealNameSettings>().SetConfig(config, true); }
    void BeBorn(int64_t birth) {
        PlayerBirthNameData& player = app.Get<PlayerBirthNameDatas>().Data();
        player.BirthUnix = birth;
        player.RemainModifyTimes = 1;
    }

    void EnterMatch() {
        app.Need<LoadingManager>().SetPreparedMatch({});
        app.Need<Scenes>().Load(MatchSceneName);
        Frame();
        for (int second = 0; second < 20 && IsMatchPaused(); ++second) Wait(1);  // The intro pauses the match.
    }
    bool IsMatchPaused() { return Scene().Need<MatchView>().Read<GameTimer>().IsPause(); }

    bool IsShown(std::string_view path) {
        const Ref<Object> found = app.Need<Scenes>().Find(path);
        return found && found->IsActive();
    }
    void Press(std::string_view path) {
        Wait(UntilTapsCount);
        Tap(path);
        Wait(UntilTapsCount);
    }
    std::string TextOf(std::string_view path) { return Named<Label>(path).Text(); }

    EasyRealNameAgent& agent = app.Get<EasyRealNameAgent>();
    RealNameConfig config;
    bool hasQuit = false;
};

TEST_F(RealNameWindows, TheFormAsksForWhatTheDocumentHas) {
    VerifyRealNameView::ShowRealNameView(app, "test");
    Frame();
    auto& form = Named<VerifyRealNameView>("VerifyRealNameView");
    EXPECT_TRUE(form.idGa->IsActive());
    EXPECT_FALSE(form.birthGa->IsActive());
    EXPECT_FALSE(form.ExitBtn->IsActive()) << "he has to tell";
    EXPECT_FALSE(form.LogOutBtn->IsActive()) << "only in the start scene";

    form.IdCardNumberInputField->SetText("1101 05-2012031000x");
    EXPECT_EQ(form.IdCardNumberInputField->Text(), "1101052012031000x");
    form.IdCardNumberInputField->SetText("11010520120310000612");
    EXPECT_EQ(form.IdCardNumberInputField->Text(), "110105201203100006");

    form.IdentifyTypeDropdown->SetValue(1);
    EXPECT_TRUE(form.birthGa->IsActive());
    EXPECT_FALSE(form.idGa->IsActive());
    form.IdentifyTypeDropdown->SetValue(2);
    EXPECT_FALSE(form.NameGa->IsActive());
    EXPECT_TRUE(form.CustomerServiceBtn->IsActive());
    EXPECT_FALSE(form.VerifyRealNameBtn->IsActive());

    VerifyRealNameView::ShowRealNameView(app, "again");
    EXPECT_FALSE(form.NameGa->IsActive()) << "an open form stays as it is";

    EXPECT_TRUE(form.OnEvent(NavigationEvent::Back));
    EXPECT_FALSE(form.IsClosed());
    Press("QuitBtn");
    EXPECT_TRUE(hasQuit);
    EXPECT_FALSE(IsShown("VerifyRealNameView"));
}

TEST_F(RealNameWindows, WhoMayPlayCanCloseTheForm) {
    BeBorn(AdultsBirth);
    VerifyRealNameView::ShowRealNameView(app, "test");
    EXPECT_THAT(TextOf("reader/viewport/text"), HasSubstr("only once"));
    EXPECT_FALSE(IsShown("QuitBtn"));
    Press("VerifyRealNameView/window/close");
    EXPECT_FALSE(IsShown("VerifyRealNameView"));
    EXPECT_FALSE(hasQuit);
}

TEST_F(RealNameWindows, AGuestGoesOnAfterSixSeconds) {
    VerifyRealNameView::ShowRealNameView(app, "test");
    auto& form = Named<VerifyRealNameView>("VerifyRealNameView");
    form.Init({.canVisit = true});
    Press("VisitorBtn");
    ASSERT_TRUE(IsShown("VisitorConfirmView"));
    EXPECT_THAT(TextOf("VisitorConfirmView/window/buttons/cancel/label"), HasSubstr("(6)"));
    Press("VisitorConfirmView/window/buttons/cancel");
    EXPECT_TRUE(IsShown("VisitorConfirmView"));
    VerifyRealNameView::ShowRealNameView(app, "logic");
    EXPECT_FALSE(IsShown("VerifyRealNameView")) << "one question at a time";
    Wait(6);
    Press("VisitorConfirmView/window/buttons/cancel");
    EXPECT_FALSE(IsShown("VisitorConfirmView"));

    VisitorConfirmView::ShowWindow(app);
    Press("VisitorConfirmView/window/buttons/confirm");
    EXPECT_TRUE(IsShown("VerifyRealNameView"));
}

TEST_F(RealNameWindows, AMatchStandsStillUntilTheLastQuestionIsAnswered) {
    EnterMatch();
    BeBorn(MinorsBirth);
    CommonAdditionTips::ShowTips(app, "Too late", true);
    EXPECT_TRUE(IsMatchPaused());
    EXPECT_TRUE(agent.IsPauseLogic());
    CommonAdditionTips::ShowTips(app, "Much too late", true);
    EXPECT_EQ(TextOf("CommonAdditionTips/window/reader/viewport/text"), "Much too late");
    Press("ChangeRealNameBtn");
    EXPECT_TRUE(IsShown("VerifyRealNameView"));
    EXPECT_TRUE(IsMatchPaused());
    CommonAdditionTips::ShowTips(app, "Too late", true);
    EXPECT_FALSE(IsShown("CommonAdditionTips")) << "a message over the form";
    VerifyRealNameView::HideRealNameView(app);
    EXPECT_FALSE(IsMatchPaused());
    EXPECT_FALSE(agent.IsPauseLogic());

    AdditionInfoView::ShowInfo(app, "test");
    EXPECT_FALSE(IsMatchPaused());
    EXPECT_FALSE(agent.IsPauseLogic()) << "nobody gains time by reading";
}

TEST_F(RealNameWindows, AMatchStandsStillWhileAMinorReadsWhatBindsHim) {
    app.Get<VantorRealNameUiUtil>();
    app.Get<RealNameHost>().Wrapper().SetUid("7");
    EnterMatch();
    BeBorn(MinorsBirth);
    agent.CheckCADPALimit({.ok = true}, true);
    EXPECT_TRUE(IsMatchPaused());
    Press("window_dialog_large/window/buttons/cancel");
    EXPECT_FALSE(IsMatchPaused());
    EXPECT_FALSE(agent.IsPauseLogic());
}

TEST_F(RealNameWindows, WhoMayNotPlayQuitsOrWaitsWhereTheSettingsSay) {
    CommonAdditionTips::ShowTips(app, "Too dear", false);
    Press("ConfirmBtn");
    EXPECT_FALSE(hasQuit);
    CommonAdditionTips::ShowTips(app, "Too late", true);
    Press("QuitBtn");
    EXPECT_TRUE(hasQuit);

    hasQuit = false;
    app.Need<Scenes>().Describe("lobby", [](Object&) {});
    config.AdditionGotoSceneName = "lobby";
    Configure();
    EnterMatch();
    CommonAdditionTips::ShowTips(app, "Too late", true);
    Press("ConfirmBtn");
    Wait(1);
    EXPECT_EQ(app.Need<Scenes>().Name(), "lobby");
    EXPECT_TRUE(agent.IsPauseLogic());
    EXPECT_FALSE(hasQuit);
    EnterMatch();
    EXPECT_FALSE(agent.IsPauseLogic());
}

TEST_F(RealNameWindows, ThePanelTellsWhatIsKnown) {
    const auto info = [&] {
        AdditionInfoView::ShowInfo(app, "test");
        return TextOf("DecribeText");
    };
    EXPECT_THAT(info(), HasSubstr("You have not confirmed who you are"));
    EXPECT_EQ(TextOf("ReVerifyRealNameBtn/label"), "Confirm who you are");
    BeBorn(MinorsBirth);
    app.Get<PlayTimePurchaseDatas>().AddPay(12.5f);
    EXPECT_THAT(info(), HasSubstr("a minor.\nPlayed today: 0 s\nSpent this month: 12.5 yuan\n"));
    BeBorn(AdultsBirth);
    EXPECT_THAT(info(), HasSubstr("Nothing binds you."));
    app.Get<PlayerBirthNameDatas>().Data().PendingData.isPending = true;
    EXPECT_THAT(info(), HasSubstr("is being checked"));
}

TEST_F(RealNameWindows, ThePanelsGesturesFetchAndForget) {
    config.CanRefreshRealNameByInfoView = config.CanClearCacheByInfoView = true;
    Configure();
    BeBorn(AdultsBirth);
    AdditionInfoView::ShowInfo(app, "test");
    Wait(UntilTapsCount);
    for (int tap = 0; tap < 10; ++tap) Tap("DescribeBgBtn");
    EXPECT_FALSE(IsShown("window_dialog_large"));
    Tap("DescribeBgBtn");
    ASSERT_TRUE(IsShown("window_dialog_large"));
    Press("window_dialog_large/window/buttons/cancel");

    const Vector2 text = MiddleOf("DescribeBgBtn");
    Touch(0, TouchPhase::Began, text);
    Wait(9);
    EXPECT_FALSE(IsShown("window_dialog_large"));
    Wait(2);
    Touch(0, TouchPhase::Ended, text);
    ASSERT_TRUE(IsShown("window_dialog_large"));
    Press("window_dialog_large/window/buttons/confirm");
    EXPECT_FALSE(app.Get<PlayerBirthNameDatas>().IsVerified());
    EXPECT_THAT(TextOf("DecribeText"), HasSubstr("You have not confirmed who you are"));
}

TEST_F(RealNameWindows, TheRulesAreReadOnce) {
    config.ChildrenPurchaseLimit = {{0, 8, 0, 0, true}, {8, 16, 50, 200, true}, {16, 18, 100, 400, true}};
    Configure();
    RealNameGuideView::ShowGuideView(app);
    const std::string rules = TextOf("RealNameGuideView/window/reader/viewport/text");
    EXPECT_THAT(rules, HasSubstr("Below the age of 8 you"));
    EXPECT_THAT(rules, HasSubstr("From 16 to below 18"));
    VerifyRealNameView::ShowRealNameView(app, "logic");
    EXPECT_FALSE(IsShown("VerifyRealNameView"));
    Press("RealNameGuideView/window/confirm");
    EXPECT_TRUE(IsShown("VerifyRealNameView"));
    VerifyRealNameView::HideRealNameView(app);
    RealNameGuideView::ShowGuideView(app);
    EXPECT_FALSE(IsShown("RealNameGuideView"));

    config.ChildrenPurchaseLimit.pop_back();
    Configure();
    RealNameGuideView::ShowGuideView(app, true);
    EXPECT_THAT(TextOf("RealNameGuideView/window/reader/viewport/text"), HasSubstr("You cannot buy anything."));
}

TEST(RealNameTexts, ATableBringsThemInAnyLanguage) {
    VantorSimpleLocalization texts;
    const auto text = [&](std::string_view key, std::string_view language = "") {
        return texts.GetNetLocalization(key, language, "default");
    };
    EXPECT_EQ(text("adult"), "default");
    texts.Import_CSV("Key,English,Chinese,Notes\nadult,Adult,成年人,x\nErr/Banned,,封禁,\n",
                     LocalizationUpdateMode::Merge);
    EXPECT_EQ(text("adult"), "成年人");
    EXPECT_EQ(text("adult", "English"), "Adult");
    EXPECT_EQ(text("adult", "english"), "default");
    EXPECT_EQ(texts.GetErrorCodeLocalization(Err::Banned, ""), "封禁");
    EXPECT_EQ(texts.GetErrorCodeLocalization(Err::Not_found, ""), ErrCodeLocalize::GetMessage(Err::Not_found));

    texts.Import_CSV("Key,English\nadult,Grown up\n", LocalizationUpdateMode::Merge);
    EXPECT_EQ(text("adult") + text("adult", "English"), "成年人Grown up");
    texts.Import_CSV("Key,English\nadult,Adult\n", LocalizationUpdateMode::AddNew);
    EXPECT_EQ(text("adult"), "default");
    texts.Import_CSV("Key,English\nchild,Child\n", LocalizationUpdateMode::Replace);
    EXPECT_EQ(text("adult", "English"), "default");
}

}  // namespace real_name_windows_test
