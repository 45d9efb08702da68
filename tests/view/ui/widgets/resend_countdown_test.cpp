#include "view/ui/widgets/resend_countdown.h"

#include <gmock/gmock.h>

#include "engine/ui/controls/button.h"
#include "engine/ui/core/image.h"
#include "engine/ui/paint/sprites.h"
#include "engine/ui/text/label.h"
#include "engine/ui/ui_fixture.h"
#include "online/accounts/session/account_texts.h"

namespace resend_countdown_test {

struct ResendCountdown : UiFixture, Owner {
    ResendCountdown() {
        app.Get<Accounts::Localization>();
        Show(R"({"name": "send", "base": "kit_button"})");
        Named<Button>("send").onClick.Listen(*this, [this] { ++clicks; });
    }

    int clicks = 0;
};

TEST_F(ResendCountdown, CountsOnTheButtonAlsoWhileItIsHidden) {
    const Ref<Label> label = Named<Label>("send/label");
    Object& button = Named("send");
    ShowIntervalBtnText(3, *button.Get<Button>());
    std::vector<std::string> shown{label->Text()};
    Tap("send");
    button.SetActive(false);
    for (int frame = 0; frame < 95; ++frame) {
        Frame();
        if (label->Text() != shown.back()) shown.push_back(label->Text());
    }
    EXPECT_THAT(shown, testing::ElementsAre("(3)秒后重新获取", "(2)秒后重新获取", "(1)秒后重新获取", "获取验证码"));
    EXPECT_EQ(clicks, 0);

    button.SetActive(true);
    Frame();
    Tap("send");
    EXPECT_EQ(clicks, 1);
}

TEST_F(ResendCountdown, CountsOnWhileThePlayerLooksForTheCodeInAnotherWindow) {
    ShowIntervalBtnText(60, Named<Button>("send"));
    Frame([](Input& input) { input.inBackground = true; });
    Frame({}, 61);
    Frame([](Input& input) { input.inBackground = false; });
    Tap("send");
    EXPECT_EQ(clicks, 1);
}

TEST_F(ResendCountdown, ALabelOfItsOwnShowsOnlyMeanwhile) {
    Object& note = Show(R"({"name": "note", "active": false, "Label": {"text": ""}})");
    const ResendLook look{note.Get<Label>(), app.Need<Sprites>().Get("button"), app.Need<Sprites>().Get("panel")};
    ShowIntervalBtnText(1, Named<Button>("send"), look);
    EXPECT_TRUE(note.IsActive());
    EXPECT_EQ(Named<Image>("send").GetSprite(), look.HideSendSmsSprite);
    Wait(1.1);
    EXPECT_FALSE(note.IsActive());
    EXPECT_EQ(Named<Image>("send").GetSprite(), look.ShowSendSmsSprite);

    ShowIntervalBtnText(2, Named<Button>("send"), look);
    Named("send").Destroy();
    Wait(3);
    EXPECT_EQ(note.Get<Label>()->Text(), "(2)秒后重新获取");
}

}  // namespace resend_countdown_test
