#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <stdexcept>

#include "meta/windows/kit/common_ui_utils.h"
#include "meta/windows/kit/screen_adapt_component.h"
#include "meta/windows/windows_fixture.h"
#include "support/expected_log.h"

namespace dialogs_test {

using testing::ElementsAre, testing::UnorderedElementsAre;

class Dialogs : public WindowsFixture {
public:
    std::function<void()> Note(const std::string& answer) {
        return [this, answer] { answers.push_back(answer); };
    }
    Object& Ask(const std::string& name, bool hideCancel = false) {
        return UIWindowDialog::Show(menuViews.PanelHolder(), {.content = name,
                                                              .hideCancel = hideCancel,
                                                              .confirmCall = Note(name + " yes"),
                                                              .cancelCall = Note(name + " no")})
            .GetObject();
    }

    std::vector<std::string> answers;
};

TEST_F(Dialogs, TwoStayTwoAndEachIsAnsweredOnce) {
    Object& first = Ask("first");
    Object& second = Ask("second");
    Wait(UntilTapsCount);
    const Vector2 confirm = RectTransform::Of(*second.FindWithin("confirm")).WorldRect().Center();
    TapAt(confirm);
    TapAt(confirm);
    EXPECT_THAT(answers, ElementsAre("second yes"));
    Wait(UntilTapsCount);
    TapIn(first, "cancel");
    EXPECT_THAT(answers, ElementsAre("second yes", "first no"));
}

TEST_F(Dialogs, WhoHasAskedHearsOfTheEnd) {
    Ask("question");
    Ask("notice", true);
    LoadEmptyScene();
    EXPECT_THAT(answers, UnorderedElementsAre("question no", "notice yes"));

    answers.clear();
    menuViews.PanelHolder().SetActive(false);  // Imitates a scene that is ending.
    Ask("too late");
    EXPECT_THAT(answers, ElementsAre("too late no"));
}

TEST_F(Dialogs, AnActionThatThrowsLeavesNoDialog) {
    const auto fail = [] { throw std::runtime_error("no room"); };
    Object& dialog = UIWindowDialog::Show(menuViews.PanelHolder(), {.content = "?", .confirmCall = fail}).GetObject();
    Wait(UntilTapsCount);
    const Ref<Object> shown = dialog;
    ExpectedLog failure("no room");
    TapIn(dialog, "confirm");
    Wait(UntilTapsCount);
    EXPECT_FALSE(shown);
}

TEST_F(Dialogs, ALongTextScrollsAndLeavesTheButtonsInPlace) {
    std::string text = "Two\\nlines";
    Object& brief = UIWindowDialog::Show(menuViews.PanelHolder(), {.content = text}).GetObject();
    EXPECT_EQ(brief.FindWithin("text")->Get<Label>()->ParsedText(), "Two\nlines");

    for (int line = 0; line < 60; ++line) text += "\\nand one more";
    Object& dialog = UIWindowDialog::Show(menuViews.PanelHolder(), {.content = text}).GetObject();
    Wait(UntilTapsCount);
    const auto place = [&](std::string_view path) { return RectTransform::Of(*dialog.FindWithin(path)).WorldRect(); };
    EXPECT_GT(place("confirm").Min().y, 0);
    EXPECT_LT(place("ribbon").Max().y, 720);
    const float before = place("text").Max().y;
    Drag(place("viewport").Center(), {0, 200});
    EXPECT_GT(place("text").Max().y, before + 100);
}

TEST_F(Dialogs, CanHaveALookOfTheirOwn) {
    const UIWindowDialog& dialog = UIWindowDialog::Show(menuViews.PanelHolder(), {.content = "?"})
                                       .SetTitleText("Fire", 1)
                                       .SetTitleImage(app.Need<Sprites>().Find("eye"), true)
                                       .SetContentText("Two lines\nof a text", 1.5f)
                                       .SetButton("Put it out", "Let it burn")
                                       .SetBgWidth(700);
    Wait(UntilTapsCount);
    const auto place = [&](std::string_view path) {
        return RectTransform::Of(*dialog.GetObject().FindWithin(path)).WorldRect();
    };
    EXPECT_FLOAT_EQ(place("window").Size().x, 700);
    EXPECT_LE(place("title").Max().x, place("title_image").Min().x) << "side by side";
    EXPECT_GE(place("cancel").Size().x, place("cancel/label").Size().x);
}

TEST_F(Dialogs, ThoseOfPackagesOutliveTheScenesInFrontOfEverything) {
    auto& windows = app.Get<CommonUIUtils>();
    const Ref<Object> canvas = windows.GetSDKCanvas();
    windows.SetCanvasSortingOrder(5);
    EXPECT_EQ(windows.GetSDKCanvas().Get<Canvas>()->SortingOrder(), 32767);
    Object& one = windows.ShowWindowOneButton("Title", "No network", "Exit", {}).GetObject();
    Object& two = windows.ShowWindowTwoButton("Title", "No network", "Again", "Exit", {}, Note("exit")).GetObject();
    LoadEmptyScene();
    Wait(UntilTapsCount);
    EXPECT_FALSE(one.FindWithin("cancel")->IsActive());
    EXPECT_EQ(two.FindWithin("confirm/label")->Get<Label>()->Text(), "Again");
    TapIn(two, "cancel");
    EXPECT_THAT(answers, ElementsAre("exit"));
    Wait(UntilTapsCount);
    TapIn(one, "confirm");
    Wait(UntilTapsCount);
    EXPECT_EQ(canvas->ChildCount(), 0);

    windows.ShowLoading();
    windows.HideLoading();
    windows.ShowLoading();
    windows.ShowLoading(menuViews.KeptCanvas());
    Wait(60);
    EXPECT_EQ(canvas->ChildCount(), 0);
    EXPECT_EQ(menuViews.KeptCanvas().ChildCount(), 1);
    windows.HideLoading();
    Frame();
    EXPECT_EQ(menuViews.KeptCanvas().ChildCount(), 0);
}

TEST_F(Dialogs, AnObjectCanHaveASizeForEachWayTheScreenIsHeld) {
    Object& object = Show(R"({"ScreenAdaptComponent": {"scaleOfLandScape": [2, 2, 2], "scaleOfPortrait": [3, 3, 3]}})");
    std::vector<ScreenOrientation> changes;
    object.Get<ScreenAdaptComponent>()->onOrientationChange.Listen(app, [&](auto now) { changes.push_back(now); });
    EXPECT_EQ(object.LocalScale().x, 2);
    screen.Resize(720, 1280);
    Frame();
    EXPECT_EQ(object.LocalScale().x, 3);
    EXPECT_THAT(changes, ElementsAre(ScreenOrientation::Portrait));
}

}  // namespace dialogs_test
