#include "view/hud/alerts/wave_banners.h"

#include <gtest/gtest.h>

#include "engine/ui/core/canvas_group.h"
#include "sim/building/building_events.h"
#include "sim/units/enemies/wave_alerts.h"
#include "view/hud/stock/upgrade_cost_views.h"
#include "view/test_town_scene.h"
#include "view/ui/framework/adaptation/canvas_util.h"
#include "view/ui/framework/screens/alert_views.h"
#include "view/ui/framework/screens/panel_system.h"
#include "view/ui/framework/screens/ui_view_system.h"
#include "view/ui/widgets/basic/tool_tips_view.h"
#include "view/ui/widgets/hints/hint_view.h"

namespace wave_banners_test {

struct WaveBanners : testing::Test {
    void AnnounceWave() {
        town.Scene().Need<EventBus>().Ask<SHOW_COMMON_ALERT>({"第{0}波进攻！\n还剩下{1}个波次！", {"3", "5"}});
    }
    bool IsShown() { return town.Scene().Need<UIViewSystem>().IsViewVisible<CommonAlterView>(); }
    bool IsAmongMessages() { return bool(town.app.Need<Scenes>().Find("message_text")); }

    TestTownScene town;
};

TEST_F(WaveBanners, GiveWayToAFightAtOnce) {
    town.Scene().Need<EventBus>().Ask<ON_BUILDING_HURT>({.index = town.buildings.GetHeadquarter(Everybody)->index});
    AnnounceWave();
    town.Seconds(0.5);
    EXPECT_TRUE(IsAmongMessages());
    town.Seconds(6);
    EXPECT_FALSE(IsShown()) << "that is old news";
}

TEST_F(WaveBanners, TakeNoQuestionFromThePlayer) {
    auto& views = town.Scene().Need<UIViewSystem>();
    views.ShowUIView<ResearchResourceView>("research_resource_view");
    AnnounceWave();
    town.Seconds(0.5);
    EXPECT_TRUE(views.IsViewVisible<ResearchResourceView>());
    EXPECT_FALSE(IsShown());
    EXPECT_TRUE(IsAmongMessages());
}

// A wave does not close a tip that the player reads, but a panel does.
TEST_F(WaveBanners, LeaveThePlayerWhatHeReads) {
    const auto& views = town.Scene().Need<UIViewSystem>();
    town.Tap("TimeLinePanel");
    AnnounceWave();
    town.Seconds(0.5);
    EXPECT_TRUE(views.IsViewVisible<ToolTipsView>());
    EXPECT_TRUE(IsAmongMessages());
    town.Scene().Need<PanelSystem>().InstantiatePanelByKey("building_select_panel");
    town.Seconds(0.5);
    EXPECT_FALSE(views.IsViewVisible<ToolTipsView>());
}

TEST_F(WaveBanners, WaitBehindAPanel) {
    AnnounceWave();
    town.Seconds(0.5);
    EXPECT_TRUE(IsShown());
    EXPECT_FALSE(IsAmongMessages());
    const Ref<PanelBase> panel = town.Scene().Need<PanelSystem>().InstantiatePanelByKey("building_select_panel");
    town.Seconds(1);
    EXPECT_FALSE(IsShown());
    panel->Close();
    town.Seconds(1);
    EXPECT_TRUE(IsShown());
}

// The interface fades while a boss appears.
TEST_F(WaveBanners, WaitWhileTheInterfaceHasFaded) {
    AnnounceWave();
    town.Seconds(0.5);
    EXPECT_TRUE(IsShown());
    CanvasGroup& interface = CanvasGroup::Of(CanvasUtil::GameCanvas(town.Scene())->GetObject());
    interface.alpha = 0;
    town.Seconds(3);
    EXPECT_FALSE(IsShown());
    interface.alpha = 1;
    town.Seconds(0.5);
    EXPECT_TRUE(IsShown());
}

TEST_F(WaveBanners, LeaveThePlaceToAHint) {
    HintView::ShowHintText(town.Scene(), "Under way.");
    AnnounceWave();
    town.Seconds(0.5);
    EXPECT_FALSE(IsShown());
    town.Seconds(2);
    EXPECT_TRUE(IsShown());
    HintView::ShowHintText(town.Scene(), "Under way.");
    town.Seconds(0.5);
    EXPECT_FALSE(IsShown());
    town.Seconds(2);
    EXPECT_TRUE(IsShown());
}

}  // namespace wave_banners_test
