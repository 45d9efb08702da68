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

// In a minimised window the match goes on, but no animation ends.
TEST(BattleCards, OnlyTheLastOnesAreShownToAPlayerWhoWasAway) {
    TestRoomScene game(GameMode::Battle);
    int settled = 0;
    const Owner player;
    game.Scene().Need<EventBus>().Listen<ON_BATTLE_CARDS_SETTLED>(player, [&](const BattleCardReport&) { ++settled; });
    game.Frame([](Input& input) { input.inBackground = true; });
    for (int second = 0; second < 200 && settled < 2; ++second) game.Play(1);
    ASSERT_EQ(settled, 2);
    const auto isCardView = [](const Ref<Object>& child) { return bool(child->Get<BattleCardPlayView>()); };
    const Object& view = game.app.Need<Scenes>().Find<BattleCardPlayView>()->GetObject();
    EXPECT_EQ(std::ranges::count_if(view.Parent()->Children(), isCardView), 1);
}

}  // namespace battle_cards_test
