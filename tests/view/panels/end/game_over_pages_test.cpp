#include "view/panels/end/game_over_pages.h"

#include <gtest/gtest.h>

#include "view/panels/end/game_over_panel.h"
#include "view/test_room_scene.h"
#include "view/ui/framework/screens/panel_system.h"

namespace game_over_pages_test {

TEST(GameOverPages, ComparesThePlayersOfASharedMatch) {
    TestRoomScene game(GameMode::Cooperation);
    const auto panel = game.Scene().Need<PanelSystem>().Show<GameOverPanel>("game_over_panel");
    panel->pages->ShowScore({.PlayerScoreList = {{1, 800}}, .ScoreTotal = 800});
    EXPECT_FALSE(game.Named("stage/players").IsActive());
    panel->pages->ShowScore({.PlayerScoreList = {{2, 900}, {1, 800}}, .ScoreTotal = 800});
    EXPECT_TRUE(game.Named("stage/players").IsActive());
    EXPECT_EQ(game.TextOf("stage/players"), "<b>Wren</b> 900  ·  Heron 800");
}

}  // namespace game_over_pages_test
