#include "view/ui/widgets/followers/scene_icon_system.h"

#include <gmock/gmock.h>

#include "support/expected_log.h"
#include "view/test_game.h"

namespace scene_icon_system_test {

struct SceneIcons : testing::Test {
    TestMatchScene game;
    SceneIconSystem& icons = game.Scene().Get<SceneIconSystem>();
};

TEST_F(SceneIcons, EndWithWhatTheyHangOver) {
    auto building = std::make_unique<Owner>();
    const Ref<Object> boss = game.app.Need<Scenes>().Root().AddChild("boss");
    const auto health = icons.ShowBuildingHealthBar({*building, {10, 1, 10}}, {0, 2, 0});
    const auto courage = icons.ShowBossHealthBar(*boss, {0, 3, 0});
    const auto decay = icons.ShowSoldierDecayBar(Vector3{5, 1, 5}, {});
    const auto mark = icons.ShowEnemyPosTagIcon(*boss, {0, 4, 0});
    EXPECT_THAT((std::vector{courage.tag, decay.tag, mark.tag}),
                testing::ElementsAre(health.tag + 1, health.tag + 2, health.tag + 3));
    game.Frame();
    EXPECT_TRUE(health.view && courage.view && decay.view && mark.view);

    building.reset();
    boss->Destroy();
    icons.RemoveSceneFollowerByTag(decay.tag);
    game.Frame();
    game.Frame();
    EXPECT_FALSE(health.view || courage.view || decay.view || mark.view);
    EXPECT_FALSE(icons.Find(health.tag));
    icons.RemoveSceneFollowerByTag(health.tag);  // It has already been removed.
}

TEST_F(SceneIcons, NameATemplateWithoutTheComponent) {
    ExpectedLog log("prefab: kit_button has no component: ProgressBar");
    EXPECT_FALSE(icons.Show<ProgressBar>("kit_button", Vector3{}, {}).view);
}

}  // namespace scene_icon_system_test
