#include <gmock/gmock.h>

#include <cmath>

#include "engine/ui/core/canvases.h"
#include "engine/ui/text/label.h"
#include "engine/ui/ui_fixture.h"
#include "online/backend/services_start.h"
#include "online/services/service_settings.h"
#include "view/scenes/view_start.h"
#include "view/ui/widgets/layout/circular_layout_group.h"
#include "view/ui/widgets/layout/game_version_display.h"
#include "view/ui/widgets/layout/scale_select_view.h"
#include "view/ui/widgets/layout/size_widgets.h"

namespace layout_widgets_test {

using testing::ElementsAre;

constexpr Vector2 Middle = {640, 360};

struct LayoutWidgets : UiFixture {
    LayoutWidgets() : UiFixture(StartView) {}

    // Five items of 200 units with gaps of 20, in a window of 600.
    ScaleSelectView& ShowCarousel(int padding) {
        Describe("page", R"({"rect": [200, 100]})");
        Show(R"({"name": "pages", "base": "kit_scroll_row", "rect": [600, 200],
            "content/Row": {"spacing": 20, "padding": [)" +
             std::to_string(padding) + R"(, 0]},
            "content/children": [{"base": "page"}, {"base": "page"}, {"base": "page"}, {"base": "page"}, {"base": "page"}],
            "children": [{"name": "dots", "Row": 4, "children": [{"name": "dot", "rect": [8, 8], "Image": "circle"}]}],
            "ScaleSelectView": {"HorizPageIndicator": "dot", "HorizPageIndicatorHolder": "dots"}})");
        return Named<ScaleSelectView>("pages");
    }
};

TEST_F(LayoutWidgets, ACarouselKnowsWhereItsItemsAre) {
    ScaleSelectView& pages = ShowCarousel(0);
    EXPECT_FLOAT_EQ(pages.NormalizedPositionOf(2), 0.5);
    EXPECT_NEAR(pages.NormalizedPositionOf(0), -0.4167, 1e-4);

    Named<RectTransform>("pages").SetSizeDelta({1080, 200});
    pages.Init(4, {});
    EXPECT_EQ(pages.NormalizedPositionOf(4), 0) << "all is seen";
    EXPECT_NEAR(MiddleOf("content").x, Middle.x, 0.01);
}

TEST_F(LayoutWidgets, ACarouselSnapsAndTurnsAtAFling) {
    ScaleSelectView& pages = ShowCarousel(200);
    std::vector<int> chosen;
    pages.Init(3, [&](int index) { chosen.push_back(index); });
    const auto drag = [&](float way, int frames) { Drag(Middle, {way, 0}, frames), Wait(0.3); };
    drag(130, 30);
    drag(60, 30);
    for (int fling = 0; fling < 3; ++fling) drag(-90, 3);
    MoveMouse(Middle, -1);
    Wait(0.3);
    EXPECT_THAT(chosen, ElementsAre(3, 2, 3, 4, 3));

    const Object& content = Named("content");
    EXPECT_NEAR(content.Child(3)->Position().x, Middle.x, 0.01);
    for (const float width : {500.0f, 600.0f}) {
        Named<RectTransform>("pages").SetSizeDelta({width, 200});
        Wait(0.1);
        EXPECT_NEAR(content.Child(3)->Position().x, Middle.x, 0.01) << "also in a window of another size";
    }
    EXPECT_GT(content.Child(3)->LocalScale().x, content.Child(2)->LocalScale().x + 0.1f);
    const auto dots = Named("dots").GetAllWithin<Image>();
    ASSERT_EQ(dots.size(), 5u);
    EXPECT_TRUE(dots[3]->GetColor() != dots[0]->GetColor() && dots[4]->GetColor() == dots[0]->GetColor());
}

TEST_F(LayoutWidgets, AListThatFitsLetsTouchesThrough) {
    Show(
        R"({"base": "kit_scroll", "ScrollviewAutoRaycast": {}, "content/children": [{"name": "row", "rect": [50, 50], "Image": {}}]})");
    EXPECT_FALSE(app.Need<Canvases>().Raycast({100, 100}));
    EXPECT_TRUE(app.Need<Canvases>().Raycast(MiddleOf("row")));
    Named<RectTransform>("row").SetSizeDelta({50, 5000});
    Frame();
    EXPECT_TRUE(app.Need<Canvases>().Raycast({100, 100}));
}

TEST_F(LayoutWidgets, ChildrenStandOnACircleInTheOrderInWhichTheyWoke) {
    Object& ring = Show(R"({"CircularLayoutGroup": {}, "children": [{}, {}, {}, {}, {"active": false}]})");
    auto& group = *ring.Get<CircularLayoutGroup>();
    const auto angles = [&](std::vector<int> children) {
        group.ArrangeChildren();
        for (int& child : children) {
            const Vector3 place = ring.Child(child)->LocalPosition();
            child = (int(std::lround(Degrees(std::atan2(place.y, place.x)))) + 360) % 360;
        }
        return children;
    };
    EXPECT_THAT(angles({0, 1, 2, 3}), ElementsAre(90, 162, 234, 306));
    group.autoFill = true;
    ring.Child(1)->SetActive(false);
    EXPECT_THAT(angles({0, 2, 3}), ElementsAre(90, 210, 330));
    ring.Child(1)->SetActive(true);
    ring.Child(0)->DestroyNow();
    EXPECT_THAT(angles({1, 2, 0}), ElementsAre(90, 210, 330));
}

TEST_F(LayoutWidgets, ABoxFitsItsTextAndLeavesTheOtherSideAlone) {
    Show(R"({"children": [{"name": "twin", "rect": [1, 1], "UISizeSynchronizer": {"target": "/box"}},
        {"name": "box", "rect": [50, 30], "ContentFitterText": {"isFitterHeight": false, "padding": [10, 4]}, "Label": {}}]})");
    EXPECT_EQ(RectOf("box").Size(), (Vector2{10, 30}));
    for (const char* text : {"one", "another"}) {
        Named<Label>("box").SetText(text);
        Frames(2);
        EXPECT_EQ(Named<RectTransform>("box").Size(), (Vector2{Named<Label>("box").PreferredWidth() + 10, 30}));
        EXPECT_EQ(RectOf("twin"), RectOf("box"));
    }
}

TEST_F(LayoutWidgets, PanelsGoByTheScreen) {
    canvas->SetReferenceResolution({1000, 500});
    screen.Resize(2000, 1000);
    Show(
        R"({"children": [{"name": "wide", "rect": [1000, 500], "PanelScaler": {}}, {"name": "square", "rect": [1000, 1000], "PanelScaler": {}},
        {"name": "capped", "rect": [1, 70], "PanelAdaptiveSize": {"widthPercentage": 0.6, "maxWidth": 500}},
        {"name": "free", "rect": [1, 70], "PanelAdaptiveSize": {"widthPercentage": 0.6, "maxWidth": 1000}}]})");
    EXPECT_EQ(RectOf("wide"), (Rect{200, 100, 1600, 800}));
    EXPECT_EQ(RectOf("square"), (Rect{600, 100, 800, 800}));
    EXPECT_EQ(Named<RectTransform>("capped").Size(), (Vector2{500, 70}));
    EXPECT_FLOAT_EQ(Named<RectTransform>("free").Size().x, 600);
}

TEST_F(LayoutWidgets, TheVersionNamesThePlayerWhileHeIsSignedIn) {
    Show(R"({"name": "version", "Canvas": {}, "Label": {}, "GameVersionDisplay": {"VersionText": ""}})");
    auto& display = Named<GameVersionDisplay>("version");
    EXPECT_EQ(Named("version").Parent().TryGet(), &app.Need<Scenes>().KeptRoot());
    EXPECT_EQ(display.VersionText->Text(), display.GetVersion());

    app.Make<ServiceSettings>(ServiceSettings::ForEmbeddedServer("http://127.0.0.1"));  // Nothing is sent.
    const Task<PandrelService*> services = StartServices(app);
    while (!services.Done()) Frame();
    AccountStateManager& accounts = services.Answer()->Accounts->StateManager;
    UserAuthService::LoginReply reply;
    reply.Session.emplace().Token = "token";
    reply.User.emplace().Id = 1;
    reply.Player.emplace().Id = 9007199254740993;
    accounts.Login(UniversalSdkType::Guest, reply);
    accounts.Events.OnLoginResultAction(AccountSuccessResult{});
    accounts.Events.OnLogoutAction(false);
    EXPECT_EQ(display.VersionText->Text(), display.GetVersion() + " uid:9007199254740993");
    accounts.Logout();
    EXPECT_EQ(display.VersionText->Text(), display.GetVersion());
}

}  // namespace layout_widgets_test
