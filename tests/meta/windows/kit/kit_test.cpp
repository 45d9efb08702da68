#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "meta/windows/kit/consent_toggle.h"
#include "meta/windows/kit/long_touch.h"
#include "meta/windows/kit/simple_animator.h"
#include "meta/windows/kit/ui_temp_msg.h"
#include "meta/windows/kit/ui_trick.h"
#include "meta/windows/kit/ui_window_dialog.h"
#include "meta/windows/kit/view_manager.h"
#include "meta/windows/windows_fixture.h"
#include "online/accounts/password/password_auth_service.h"
#include "online/accounts/screens/account_ui.h"
#include "online/platform/kit/frequent_check_util.h"
#include "support/allocation_counter.h"
#include "view/ui/framework/screens/ui_loading.h"

namespace kit_test {

using testing::ElementsAre;

class WindowKit : public WindowsFixture {};

TEST_F(WindowKit, ADelayedDialogCountsDownBeforeItTakesAYes) {
    int yes = 0;
    const auto agree = [&] { ++yes; };
    UIWindowDialog& dialog =
        UIWindowDialog::Show(menuViews.PanelHolder(), {.content = "?", .confirmCall = agree, .confirmText = "Yes"})
            .DelayConfirm(3);
    for (const char* label : {"Yes(3)", "Yes(2)", "Yes(1)"}) {
        Wait(0.5);
        EXPECT_EQ(dialog.ConfirmBtnText->Text(), label);
        TapIn(dialog.GetObject(), "confirm");
        Wait(0.5 - 2 * FrameTime);
    }
    Wait(0.3);
    EXPECT_EQ(yes, 0);
    EXPECT_EQ(dialog.ConfirmBtnText->Text(), "Yes");
    TapIn(dialog.GetObject(), "confirm");
    EXPECT_EQ(yes, 1);
}

TEST_F(WindowKit, MessagesComeAtOnceAndGoByThemselves) {
    Object& holder = menuViews.KeptCanvas();
    UITempMsg::ShowTmpMsg(holder, "First", 1);
    EXPECT_GE(RectTransform::Of(*holder.Child(0)).WorldRect().Min().y, 720) << "it begins out of sight";
    Wait(0.5);
    UITempMsg::ShowTmpMsg(holder, "Second", 1, "account_message");
    Wait(0.5);
    EXPECT_EQ(holder.ChildCount(), 2);
    EXPECT_LE(RectTransform::Of(*holder.Child(1)).WorldRect().Max().y, 720);
    Wait(0.6);
    EXPECT_EQ(holder.ChildCount(), 1);
    Wait(0.6);
    EXPECT_EQ(holder.ChildCount(), 0);
}

TEST_F(WindowKit, AnOpenWindowAllocatesNothingAtRest) {
    for (const char* key : {UIWindowDialog::UsualKey, UIWindowDialog::LargeKey})
        UIWindowDialog::Show(menuViews.PanelHolder(), {.content = std::string(3000, 'm')}, key);
    UITempMsg::ShowTmpMsg(menuViews.KeptCanvas(), "Saved", 60);
    UILoading::ShowLoadingWindow(menuViews.KeptCanvas(), 60);
    Show(R"({"base": "sample_account"})");
    Wait(3);
    const AllocationCounter allocations;
    Frames(30);
    EXPECT_EQ(allocations.Count(), 0);
}

TEST_F(WindowKit, OnlyALongTouchCounts) {
    std::vector<bool> told;
    Object& area = Show(R"({"rect": [200, 200], "TouchArea": {}, "LongTouch": {"touchSeconds": 1}})");
    area.Get<LongTouch>()->onLongTouch.Listen(app, [&](bool held) { told.push_back(held); });
    const Vector2 middle = RectTransform::Of(area).WorldRect().Center();
    TapAt(middle);
    Wait(2);
    EXPECT_TRUE(told.empty());
    Touch(0, TouchPhase::Began, middle);
    Wait(2);
    EXPECT_THAT(told, ElementsAre(true));
    Touch(0, TouchPhase::Ended, middle);
    EXPECT_THAT(told, ElementsAre(true, false));
}

TEST_F(WindowKit, APasswordIsSeenOnlyWhileItsEyeIsOpen) {
    Object& password = Show(R"({"base": "password_field", "rect": [400, 48]})");
    InputField& field = *password.GetWithin<InputField>();
    field.SetText("secret");
    EXPECT_TRUE(field.IsMasked());
    TapIn(password, "eye");
    EXPECT_FALSE(field.IsMasked());
    EXPECT_EQ(field.Text(), "secret");
    password.SetActive(false);
    EXPECT_TRUE(field.IsMasked());

    password.SetActive(true);
    app.Get<CloudSaveUiUtil>().OnPasswordDiffAction();
    EXPECT_TRUE(password.FindWithin("mark")->IsActive());
    Wait(2.1);
    EXPECT_FALSE(password.FindWithin("mark")->IsActive());
}

TEST_F(WindowKit, AnEyeCanBeItsOwnButton) {
    Object& eye = Show(R"({"rect": [48, 48], "Image": "eye_shut", "Button": {},
        "UITrick": {"UnClickSprite": "eye_shut", "ClickSprite": "eye"}})");
    TapAt(RectTransform::Of(eye).WorldRect().Center());
    EXPECT_EQ(eye.Get<Image>()->GetSprite(), app.Need<Sprites>().Find("eye"));
}

TEST_F(WindowKit, AMissingAgreementShakesOnceAndStaysMarked) {
    Object& object = Show(R"({"base": "consent_toggle"})");
    ConsentToggle& consent = *object.Get<ConsentToggle>();
    const Vector3 place = object.LocalPosition();
    EXPECT_FALSE(consent.IsGiven());
    Wait(0.1);
    EXPECT_NE(object.LocalPosition(), place);
    EXPECT_FALSE(consent.IsGiven());
    Wait(2);
    EXPECT_EQ(object.LocalPosition(), place);
    EXPECT_TRUE(consent.frame->IsActive());
    consent.toggle->SetIsOn(true);
    EXPECT_FALSE(consent.frame->IsActive());
    EXPECT_TRUE(consent.IsGiven());
}

TEST_F(WindowKit, ACodeButtonThatIsOpenedAgainCountsOn) {
    auto& throttles = app.Get<FrequentCheckUtil>();
    throttles.FreshFreezeTime(AccountThrottles::SENDSMSCODETAG, {60, 0, 60'000, 1, 10});
    const auto open = [&] { return Ref(*Show(R"({"base": "code_field"})").GetWithin<Button>()); };

    const Ref<Button> first = open();
    EXPECT_TRUE(first->interactable);
    throttles.CheckFrequent(AccountThrottles::SENDSMSCODETAG);
    app.Get<Accounts::CommonUiUtil>().SetWaitSmsText(60);
    EXPECT_FALSE(first->interactable);
    first->GetObject().Parent()->DestroyNow();

    const Ref<Button> second = open();
    EXPECT_FALSE(second->interactable);
    Wait(60.1);
    EXPECT_TRUE(second->interactable);
}

TEST_F(WindowKit, PicturesFollowEachOther) {
    Object& object = Show(R"({"rect": [40, 40], "Image": "eye", "SimpleAnimator": {"image": "/", "isRepeat": false,
        "sprites": ["eye_shut", "eye", "info"], "interval": 0.5}})");
    const Image& image = *object.Get<Image>();
    const auto isShown = [&](const char* sprite) { return image.GetSprite() == app.Need<Sprites>().Find(sprite); };
    EXPECT_TRUE(isShown("eye_shut"));
    Wait(0.6);
    EXPECT_TRUE(isShown("eye"));
    Wait(2);
    EXPECT_TRUE(isShown("info"));
}

TEST_F(WindowKit, KeysReachTheNewestWindowFirst) {
    struct Deaf : EUIBaseView, NavigationListener {
        bool OnEvent(NavigationEvent event) override {
            heard.push_back(event);
            return false;
        }
        std::vector<NavigationEvent> heard;
    };
    app.Need<ComponentTypes>().Register<Deaf>("Deaf");
    ViewManager views;
    const Ref<EUIBaseView> kept = Show(R"({"EUIBaseView": {}})").Get<EUIBaseView>();
    const Ref<EUIBaseView> lower = Show(R"({"EUIBaseView": {}})").Get<EUIBaseView>();
    const Ref<Deaf> upper = Show(R"({"Deaf": {}})").Get<Deaf>();
    views.AddPersistView(*kept);
    views.ShowingViews.Push(*lower);
    views.ShowingViews.Push(*upper);
    EXPECT_TRUE(views.RunNavigationEvent(NavigationEvent::Home));
    EXPECT_FALSE(lower->IsClosed());
    EXPECT_TRUE(views.RunNavigationEvent(NavigationEvent::Back));
    EXPECT_TRUE(lower->IsClosed());
    EXPECT_FALSE(kept->IsClosed());
    EXPECT_THAT(upper->heard, ElementsAre(NavigationEvent::Home, NavigationEvent::Back));
    EXPECT_TRUE(views.RunNavigationEvent(NavigationEvent::Back));
    EXPECT_TRUE(kept->IsClosed());
    views.RemovePersistView(*kept);
    EXPECT_FALSE(views.RunNavigationEvent(NavigationEvent::Back));
}

}  // namespace kit_test
