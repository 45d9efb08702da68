/*
 * Checks the basic widgets one at a time: bars, a slider, a lockable button, a double click
 * handler and links in a label. Each test builds a widget from a template, drives it by calls,
 * taps or drags, and reads fills, handle positions or a record of what the listeners heard. A
 * Browser takes the place of the device and notes links instead of opening them.
 */
#include <gmock/gmock.h>

#include "engine/device/device.h"
#include "engine/ui/paint/theme.h"
#include "engine/ui/ui_fixture.h"
#include "online/scripted_web_view.h"
#include "support/expected_log.h"
#include "view/scenes/view_start.h"
#include "view/ui/widgets/basic/button_with_lock_mask.h"
#include "view/ui/widgets/basic/double_click_handler.h"
#include "view/ui/widgets/basic/label_link_handler.h"
#include "view/ui/widgets/basic/progress_bar.h"
#include "view/ui/widgets/basic/slider_bar.h"

namespace basic_widgets_test {

using testing::ElementsAre;

struct Browser : Device {
    // The comma operator records the link first and then reports success.
    bool OpenPage(const std::string& link) override { return opened.push_back(link), true; }
    std::vector<std::string> opened;
};

struct BasicWidgets : UiFixture {
    BasicWidgets() : UiFixture(StartWithBrowser) {}

    static void StartWithBrowser(Scope& app) {
        // The device must be lent before StartView runs, so that the view starts with this one.
        app.Lend<Device>(app.Make<Browser>());
        StartView(app);
    }

    float FillOf(std::string_view name) const { return Named<Image>(name).FillAmount(); }
    Color Themed(std::string_view name) { return app.Need<Theme>().ColorOf(name); }

    // Subscriptions made in the tests are tied to this owner, which is destroyed before the base
    // fixture.
    Owner listener;
};

TEST_F(BasicWidgets, ABarDropsAtOnceAndGrowsIntoAGain) {
    auto& bar = *Show(R"({"base": "kit_progress_bar", "ProgressBar": {"colorGradient": ["black", "blue", "white"]}})")
                     .Get<ProgressBar>();
    // The bar must ignore this scale: at a tenth of the speed, its half second would not be over
    // after the two waits of 0.3.
    app.Need<FrameClock>().SetScale(0.1f);
    bar.SetProgress(0.8f);
    bar.DoFillAmount(0.5f, 0.5f);
    EXPECT_EQ(FillOf("fill"), 0.5f);
    EXPECT_EQ(FillOf("change"), 0.8f);
    // Three colours spread evenly put blue at the middle, which is the fill of 0.5.
    EXPECT_NEAR(Named<Image>("fill").GetColor().b, Themed("blue").b, 1e-5);
    EXPECT_EQ(Named<Image>("change").GetColor(), Themed("danger"));
    Wait(0.3);
    EXPECT_THAT(FillOf("change"), testing::AllOf(testing::Gt(0.5f), testing::Lt(0.7f)));
    bar.DoFillAmount(0.5f, 5);  // The same value starts nothing new.
    Wait(0.3);
    EXPECT_EQ(FillOf("change"), 0);

    bar.SetProgress(0.2f);
    bar.DoFillAmount(0.5f, 0.5f);
    // On a gain the roles swap: the change bar jumps to the goal and the fill grows up to it.
    EXPECT_EQ(FillOf("fill"), 0.2f);
    EXPECT_EQ(FillOf("change"), 0.5f);
    EXPECT_EQ(Named<Image>("change").GetColor(), Themed("cream"));
    Wait(0.6);
    EXPECT_EQ(FillOf("fill"), 0.5f);
}

TEST_F(BasicWidgets, ARiseThatIsOvertakenDoesNotGoOn) {
    auto& bar = *Show(R"({"base": "kit_progress_bar"})").Get<ProgressBar>();
    for (const bool atOnce : {false, true}) {
        bar.SetProgress(0.4f);
        bar.DoFillAmount(0.9f, 1);
        Wait(0.2);
        atOnce ? bar.SetProgress(0.1f) : bar.DoFillAmount(0.1f, 0.5f);
        // The first rise has 0.8 seconds left when it is overtaken. Waiting 1.2 would let it
        // overwrite the 0.1 if it were still running.
        Wait(1.2);
        EXPECT_EQ(FillOf("fill"), 0.1f);
        EXPECT_EQ(FillOf("change"), 0);
    }
}

TEST_F(BasicWidgets, ADelayedBarMovesEvenlyOnTheScaledClock) {
    auto& bar = *Show(R"({"base": "kit_progress_bar", "DelayProgress": {"speed": 0.6}})").Get<DelayProgress>();
    bar.SetProgressNow(0.5f);
    // A difference of 0.005 is too small to set the bar moving.
    bar.SetProgress(0.505f);
    Frames(3);
    EXPECT_EQ(FillOf("fill"), 0.5f);
    bar.SetProgress(0.25f);
    app.Need<FrameClock>().SetScale(0.5f);
    Frames(10);
    // Ten frames of a thirtieth of a second at speed 0.6 and scale 0.5 move the bar by 0.1, from
    // 0.5 to 0.4.
    EXPECT_NEAR(FillOf("fill"), 0.4f, 1e-4);
    Wait(2);
    // The tolerance allows for the small remainder that the bar may leave open.
    EXPECT_NEAR(FillOf("fill"), 0.25f, 0.0101);
}

TEST_F(BasicWidgets, ASliderGoesFromStopToStop) {
    screen.Resize(1920, 1080);
    auto& slider =
        *Show(R"({"base": "kit_slider_bar", "rect": [400, 44], "SliderBar": {"PageCount": 4}})").Get<SliderBar>();
    std::vector<float> heard;
    slider.OnRatioChanged.Listen(listener, [&] { heard.push_back(slider.CurrentRatio()); });
    // At this size the bar's 400 units cover 600 pixels, from 660 to 1260, so the result runs from
    // 0 to 1.
    const auto handleAt = [&] { return (MiddleOf("handle").x - 660) / 600; };

    Drag(MiddleOf("handle"), {300, 0});
    EXPECT_EQ(handleAt(), 0) << "not yet enabled";
    slider.SetEnable(true);
    // 280 of 600 pixels is about 0.47, and the handle snaps to the nearest of the stops 0.25
    // apart.
    Drag(MiddleOf("handle"), {280, 0});
    EXPECT_EQ(handleAt(), 0.5f);
    // The drag goes far past the end and is held at 1; made in a single step, it passes 0.75
    // without reporting it.
    Drag(MiddleOf("handle"), {900, 0}, 1);
    EXPECT_THAT(heard, ElementsAre(0.25f, 0.5f, 1));

    // A ratio halfway between two stops goes to the even one: 0.375 is 1.5 stops and becomes 2,
    // 0.625 is 2.5 and also becomes 2. The fill keeps the exact ratio.
    for (const auto& [ratio, stop] : {std::pair{0.125f, 0.0f}, {0.375f, 0.5f}, {0.625f, 0.5f}, {0.7f, 0.75f}}) {
        slider.SetRatioWithoutCall(ratio);
        EXPECT_EQ(handleAt(), stop);
        EXPECT_EQ(FillOf("fill"), ratio);
    }
    // A step of 0.0005 from 0.7 is too small to be reported, while -3 is clamped to 0 and heard.
    slider.SetRatio(0.7005f);
    slider.SetRatio(-3);
    EXPECT_THAT(heard, ElementsAre(0.25f, 0.5f, 1, 0));
}

TEST_F(BasicWidgets, TheMaskTakesTapsOnlyWhileTheButtonIsLocked) {
    auto& button = *Show(R"({"name": "start", "base": "kit_button_lockable"})").Get<ButtonWithLockMask>();
    std::string heard;
    button.AddButtonClickListener(listener, [&] { heard += "go "; });
    button.AddLockMaskClickListener(listener, [&] { heard += "locked "; });
    for (const bool interactable : {true, false, true}) {
        button.SetInteractable(interactable);
        Tap("start");
    }
    EXPECT_EQ(heard, "go locked go ");
}

TEST_F(BasicWidgets, TwoQuickTapsAreOneDoubleClick) {
    auto& handler = *Show(R"({"name": "card", "Image": {}, "DoubleClickHandler": {}})").Get<DoubleClickHandler>();
    std::string heard;
    handler.ClickEvent.Listen(listener, [&] { heard += "1"; });
    handler.DoubleClickEvent.Listen(listener, [&] { heard += "2"; });
    Tap("card");
    // A single tap is not reported at once, because a second one could still make it a double
    // click.
    EXPECT_EQ(heard, "");
    Wait(0.35);
    Tap("card");
    Tap("card");
    Wait(0.25);
    EXPECT_EQ(heard, "12");
    Tap("card");  // Ignored, because it follows a double click too soon.
    Wait(0.6);
    Tap("card");
    Wait(0.35);
    EXPECT_EQ(heard, "121");
}

TEST_F(BasicWidgets, LinksOpenOnlyTheWebPagesThatWereGiven) {
    const Browser& browser = app.Need<Browser>();
    auto& links = *Show(R"({"name": "terms", "Label": {}, "LabelLinkHandler": {}})").Get<LabelLinkHandler>();
    const auto tap = [&](const std::string& id) {
        Named<Label>("terms").SetText("<link=" + id + ">terms</link>");
        Tap("terms");
    };
    const std::vector<std::string> urls = {"https://a.example/", "http://b.example/", "file:///etc/passwd"};
    links.SetLinks(urls, false);
    // Only link_1 names a web page in the list. The others have a wrong prefix, a malformed or
    // negative number, an index past the end or an address that is not http or https.
    for (const char* id : {"link_1", "page_0", "link_0_0", "link_", "link_x", "link_-1", "link_2", "link_3"}) tap(id);
    EXPECT_THAT(browser.opened, ElementsAre(urls[1]));

    // With true the links go to a web view inside the app, so the browser's record must not grow.
    links.SetLinks(urls, true);
    const auto& webViews = app.Make<ScriptedWebViews>(app);
    const ExpectedLog refusal("neither http nor https");
    for (const char* id : {"link_2", "link_0"}) tap(id);
    EXPECT_EQ(webViews.newest->address, urls[0]);
    EXPECT_THAT(browser.opened, ElementsAre(urls[1]));
}

}  // namespace basic_widgets_test
