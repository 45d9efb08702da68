#include <gmock/gmock.h>

#include "sim/core/game_timer.h"
#include "view/hud/stock/ui_resource_modified_view.h"
#include "view/test_game.h"

namespace resource_widgets_test {

TEST(ResourceChangeText, IsSpelledInSprites) {
    const auto spell = UIResourceModifiedView::GetResourceRichText;
    EXPECT_EQ(spell({"wood", -25}), "<sprite name=decrease><sprite name=wood><sprite name=n2><sprite name=n5>");
    EXPECT_EQ(spell({"food", 3}), "<sprite name=increase><sprite name=food><sprite name=n3>");
    EXPECT_EQ(spell({"food", 0}), "<sprite name=decrease><sprite name=food><sprite name=n0>");
    EXPECT_EQ(UIResourceModifiedView::GetResourceFloatRichText({"ink", 1234.5f}),
              "<sprite name=increase><sprite name=ink><sprite name=n1><sprite name=n,><sprite name=n2>"
              "<sprite name=n3><sprite name=n4><sprite name=n.><sprite name=n5>");
}

struct ResourceChanges : testing::Test {
    Ref<UIResourceModifiedView> Make() {
        return icons.Show<UIResourceModifiedView>("res_modified_view", Vector3{30, 1, 30}, {}).view;
    }
    static float Height(const UIResourceModifiedView& view) {
        return view.moving_holder->GetObject().LocalPosition().y;
    }

    TestMatchScene game;
    SceneIconSystem& icons = game.Scene().Get<SceneIconSystem>();
};

// The amounts that rise above a building appear one after the other, even while the match is paused.
TEST_F(ResourceChanges, RiseAndGoOneAfterTheOther) {
    const auto first = Make(), second = Make();
    first->SetResourcePair({"wood", -25}, Vector3{30, 1, 30}, {}, 0);
    second->SetResourcePair({"stone", -5}, Vector3{30, 1, 30}, {}, 1);
    game.GetMatch().Need<GameTimer>().Pause();
    game.Wait(1.7);
    EXPECT_GT(Height(*first), 30);
    EXPECT_LT(Height(*second), 5);
    game.Wait(1.2);
    EXPECT_FALSE(first);
    EXPECT_TRUE(second);
    game.Wait(1.2);
    EXPECT_FALSE(second);
}

TEST_F(ResourceChanges, StayWhereTheyAreToldTo) {
    const auto view = Make();
    view->SetResourcePairDontDestroy({"wood", 25}, Vector3{30, 1, 30}, {});
    game.Wait(5);
    ASSERT_TRUE(view);
    EXPECT_EQ(Height(*view), 0);
}

}  // namespace resource_widgets_test
