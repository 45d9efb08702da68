#include <gmock/gmock.h>

#include "sim/data/rows/enemy_rows.h"
#include "sim/match/room/battle_manager.h"
#include "view/panels/battle_cards/battle_card_play_view.h"
#include "view/test_room_scene.h"

namespace battle_cards_test {

using testing::HasSubstr;
using testing::Not;

TEST(BattleCards, SayWhoseCardHasReachedThePlayer) {
    TestRoomScene game(GameMode::Battle);
    const auto& cards = game.GetMatch().Need<Configurator>().Get<BattleCardConfig>();
    const auto helpful = std::ranges::find(cards, CardType::Survive, &BattleCardConfig::type);
    ASSERT_NE(helpful, cards.end());
    BattleCardReport report = {.ownCard = {1, &*helpful}, .opponentCard = {2, &*helpful}, .opponentId = 2};
    Scope& scene = game.app.Need<Scenes>().Root().GetScope();

    EXPECT_EQ(DescribeReport(scene, report), "");
    report.ownReachesMe = true;
    const std::string own = DescribeReport(scene, report);
    EXPECT_THAT(own, Not(testing::IsEmpty()));
    EXPECT_THAT(own, Not(HasSubstr("Wren")));
    report.theirsReachesMe = true;
    EXPECT_THAT(DescribeReport(scene, report), HasSubstr("Wren"));
}

}  // namespace battle_cards_test
