#include <gmock/gmock.h>

#include "engine/ui/core/canvases.h"
#include "sim/commands/frame_sync_service.h"
#include "sim/core/cues.h"
#include "sim/data/localization.h"
#include "support/expected_log.h"
#include "view/panels/begun_match_fixture.h"
#include "view/scenes/match_runner.h"
#include "view/ui/framework/screens/screens_fixture.h"
#include "view/ui/widgets/hints/hint_text.h"
#include "view/ui/widgets/hints/hint_view.h"
#include "view/ui/widgets/hints/message_view.h"

namespace hints_test {

using testing::ElementsAre;
using HintsInAMatch = MatchScreensFixture;
using HintsInTheMenu = MenuScreensFixture;

TEST_F(HintsInAMatch, AHintRisesAndGoesInASecondOfRealTime) {
    app.Need<Localization>().SetLanguage(Localization::English);
    GetMatch().Pause();
    Events().Ask<SHOW_HINT>({"免费", {}});
    Wait(0.9);
    EXPECT_EQ(Named<Label>("hint_text/content/text").Text(), "Free");
    EXPECT_NEAR(MiddleOf("hint_text/content").y, 460, 3);
    EXPECT_FALSE(app.Need<Canvases>().Raycast(MiddleOf("hint_text/content")));
    Wait(0.2);
    EXPECT_FALSE(Exists("hint_text"));
}

TEST_F(HintsInAMatch, ALongHintStaysUntilItCanBeRead) {
    for (const auto language : {Localization::English, Localization::Chinese}) {
        app.Need<Localization>().SetLanguage(language);
        HintView::ShowHint(app, "building_place_in_fog");
        Wait(3.8);
        EXPECT_TRUE(Exists("hint_text"));
        Wait(2.2);
        EXPECT_FALSE(Exists("hint_text"));
    }
}

TEST_F(HintsInAMatch, EachHintHasItsOwnTime) {
    const auto told = [this] {
        std::vector<std::string> lines;
        for (const Ref<HintText>& hint : app.Need<Scenes>().Root().GetAllWithin<HintText>())
            lines.push_back(hint->text->Text());
        return lines;
    };
    HintView::ShowHintText(app, "First");
    HintView::ShowHintText(app, "Second");
    Wait(0.5);
    HintView::ShowHintText(app, "Later");
    Wait(0.4);
    EXPECT_THAT(told(), ElementsAre("First", "Second", "Later")) << "the last one is in front";
    Wait(0.2);
    EXPECT_THAT(told(), ElementsAre("Later"));
    Wait(0.5);
    EXPECT_THAT(told(), ElementsAre());
}

TEST_F(HintsInAMatch, AHintRisesStraightToWhereItCoversNoWords) {
    Panels().InstantiatePanelByKey("internal_settings_panel");
    Wait(0.5);
    HintView::ShowHint(app, "hint");
    Frame();
    const Vector2 start = MiddleOf("hint_text/content");
    for (Vector2 last = start; last.y < start.y + 59;) {
        Frame();
        const Vector2 next = MiddleOf("hint_text/content");
        ASSERT_TRUE(next.x == start.x && next.y > last.y && next.y < start.y + 61);
        last = next;
    }
}

TEST_F(HintsInAMatch, MessagesStandInAListAndSlideAway) {
    Events().Ask<SHOW_MESSAGE>({"first", {}});
    Wait(1);
    const Rect alone = RectOf("message_text/holder");
    MessageView::ShowMessage(app, "second");
    Frame();
    EXPECT_GE(RectOf("message_text/holder").Min().y, alone.Max().y);
    Wait(4.3);
    EXPECT_GT(RectOf("message_text/holder").Min().x, alone.Min().x + 20);
    Wait(0.2);
    EXPECT_EQ(Named("messages").ChildCount(), 1);
    Panels().InstantiatePanelByKey("internal_settings_panel");
    Wait(8);
    EXPECT_EQ(Named("messages").ChildCount(), 1) << "a panel has covered it";
    Panels().PopPanel();
    Wait(6);
    EXPECT_EQ(Named("messages").ChildCount(), 0);
}

TEST_F(HintsInAMatch, AMessageGoesInTimeBesideAPanel) {
    Panels().InstantiatePanelByKey("building_info_panel");
    MessageView::ShowMessage(app, "news");
    Wait(6);
    EXPECT_FALSE(Exists("message_text"));
}

using HintsInATown = BegunMatchFixture;
TEST_F(HintsInATown, OldNewsAreNotKeptForThePlayer) {
    Panels().InstantiatePanelByKey("resource_exchange_panel");
    MessageView::ShowMessage(app, "news");
    Wait(10);
    EXPECT_TRUE(Exists("message_text"));
    Wait(15);
    EXPECT_FALSE(Exists("message_text"));
}

TEST_F(HintsInAMatch, ABulletLineCrossesTheWholeScreen) {
    HintView::ShowBullet(app, "They are coming from the east");
    Frame();
    EXPECT_GT(RectOf("bullet_text").Min().x, 1280);
    EXPECT_NEAR(MiddleOf("bullet_text").y, 0.8 * 720, 0.1 * 720 + 1);
    float right = 0;
    for (int frame = 0; frame < 200 && Exists("bullet_text"); ++frame, Frame({}, 0.1))
        right = RectOf("bullet_text").Max().x;
    EXPECT_FALSE(Exists("bullet_text"));
    EXPECT_LT(right, 0);
}

TEST_F(HintsInAMatch, EvenTheWidestBulletLineIsGoneInHalfAMinute) {
    std::string wide;
    for (int sign = 0; sign < 100; ++sign) wide += "﷽";
    HintView::ShowBullet(app, wide);
    for (int frame = 0; frame < 310; ++frame) Frame({}, 0.1);
    EXPECT_FALSE(Exists("bullet_text"));
}

TEST_F(HintsInAMatch, WhileFramesAreCaughtUpOnlyHintsShow) {
    auto& frames = Scene().Need<HostedMatch>().match.Need<FrameSyncService>();
    for (const int ahead : {1, 2}) frames.ReceiveFrame({frames.CurrentFrameIndex() + ahead, {}, {}});
    ASSERT_TRUE(frames.IsCatchingFrame());
    HintView::ShowBullet(app, "bullet");
    MessageView::ShowMessage(app, "message");
    HintView::ShowHint(app, "hint");
    EXPECT_FALSE(Exists("bullet_text") || Exists("message_text"));
    EXPECT_TRUE(Exists("hint_text"));
}

TEST_F(HintsInTheMenu, AControlThatCannotBePressedSaysWhy) {
    app.Need<Localization>().SetLanguage(Localization::English);
    Show(R"({"name": "buy", "base": "kit_button", "Button": {"interactable": false, "reason": "dialog_cancel"}})");
    Tap("buy");
    EXPECT_EQ(Named<Label>("hint_text_external/content/text").Text(), "Cancel");
}

TEST_F(HintsInTheMenu, WithoutACanvasAllIsDropped) {
    LoadEmptyScene();
    HintView::ShowHint(app, "hint");
    HintView::ShowBullet(app, "bullet");
    MessageView::ShowMessage(app, "message");
    EXPECT_FALSE(Exists("hint_text_external") || Exists("bullet_text") || Exists("message_text"));
}

TEST_F(HintsInTheMenu, TheDisksRefusalIsToldThoughNobodyAwaitsTheTask) {
    const ExpectedLog refusal("cannot write");
    [](Scope&) -> Task<> {
        throw std::filesystem::filesystem_error("cannot write", std::make_error_code(std::errc::permission_denied));
        co_return;
    }(app);
    Frames(2);
    EXPECT_THAT(Named<Label>("hint_text_external/content/text").Text(), testing::HasSubstr("permissions"));
}

}  // namespace hints_test
