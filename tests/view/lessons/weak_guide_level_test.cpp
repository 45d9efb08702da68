#include "view/lessons/weak_guide_level.h"

#include <gtest/gtest.h>

#include "sim/building/building_events.h"
#include "sim/building/resource_model.h"
#include "view/test_town_scene.h"
#include "view/ui/framework/screens/ui_view_system.h"
#include "view/ui/widgets/basic/tool_tips_view.h"

namespace weak_guide_level_test {

TEST(WeakGuideLevel, ItsWordsMakeRoomForAlertsAndFights) {
    TestTownScene town{{.seed = 1, .lesson = {.guide = "weak_guide_level", .enemiesCome = false}}};
    auto& views = town.Scene().Need<UIViewSystem>();
    const auto speaks = [&] { return views.IsViewVisible<ToolTipsView>(); };
    while (town.match.Need<GameTimer>().CurrentTime() < 180) town.Frame({}, 1);
    town.Seconds(1);
    ASSERT_FALSE(speaks()) << "he has saved enough ink";
    town.match.Need<ResourceModel>().OnMakeResourceModification({{"ink", -40}});
    town.Seconds(1);
    ASSERT_TRUE(speaks()) << "little ink comes in";

    views.ShowCommonAlertView("It takes the tip's place.");
    EXPECT_FALSE(speaks());
    town.Seconds(3);
    EXPECT_TRUE(speaks());

    town.Scene().Need<EventBus>().Ask<ON_BUILDING_HURT>({.index = town.buildings.GetHeadquarter(Everybody)->index});
    town.Seconds(1);
    EXPECT_FALSE(speaks());
    EXPECT_FALSE(town.app.Need<Scenes>().Find("guide_spotlight"));
    town.Seconds(10);
    EXPECT_TRUE(speaks());
}

}  // namespace weak_guide_level_test
