#include "sim/ecs/enemies/enemy_alert_system.h"

#include <gmock/gmock.h>

#include <set>

#include "sim/ecs/test_battle.h"
#include "sim/map/flow_fields.h"

namespace enemy_alert_system_test {

using testing::ElementsAre;

struct EnemyAlert : testing::Test, TestBattle {
    EnemyAlert() {
        ForEachTile(BattleField::Width, [&](TileIndex tile) {
            if (tile.x < 20) Need<MapGrid>().state[tile] = TileState::Hidden;
        });
        screen.Listen<ENEMY_HINT>(listener, [this](const EnemyHintArg& hint) { hints.push_back(hint); });
        screen.Listen<ENEMY_HINT_LIST_END>(listener,
                                           [this](const EnemyHintListArg& end) { ends.push_back(end.generatedEnemy); });
    }

    void Watch(int ticks) {
        hints.clear();
        ends.clear();
        for (; ticks > 0; --ticks) {
            TestBattle::Run(1);
            Need<Cues>().RaiseOn(screen);
        }
    }
    void SpawnInFog(int count, bool idle = false) {
        for (; count > 0; --count) {
            spawner.SpawnEnemyById(
                {.EnemyId = BattleTables::Dummy, .Position = {++spawned, 1, 30}, .MapIndex = 0, .Idle = idle});
        }
    }

    EnemyAlertSystem& alert = Need<EnemyAlertSystem>();
    EventBus screen;
    Owner listener;
    std::vector<EnemyHintArg> hints;
    std::vector<bool> ends;
    int spawned = 0;
};

TEST_F(EnemyAlert, AComingWaveIsShownWhereItLeavesTheFog) {
    const std::vector<TileIndex> starts = {{2, 30}, EnemyAlertSystem::NoStart, {57, 30}, {-1, 30}};
    alert.UpdateAlertHintsByStartIndex(starts, std::vector{0, 1, 2, 0});
    Watch(1);
    ASSERT_EQ(hints.size(), 2u);
    EXPECT_EQ(hints[0].tile, (TileIndex{20, 30}));
    EXPECT_EQ(hints[0].start, Vector3d(2, 1, 30));
    EXPECT_EQ(hints[1].tile, (TileIndex{57, 30}));
    EXPECT_THAT(ends, ElementsAre(false));
}

TEST_F(EnemyAlert, ALaneThatLeadsInACircleGivesNoHint) {
    const_cast<TileMap<int8_t>&>(Need<FlowFields>().DirectionsOf(0))[{10, 30}] = 6;
    alert.UpdateAlertHintsByStartIndex(std::vector<TileIndex>{{2, 30}}, std::vector{0});
    Watch(1);
    EXPECT_TRUE(hints.empty() && ends.empty());
}

TEST_F(EnemyAlert, TenInTheFogGiveFiveHintsAndTheLastTenAreListed) {
    SpawnInFog(9);
    SpawnInFog(3, true);
    Watch(5);
    EXPECT_TRUE(hints.empty());
    EXPECT_EQ(alert.GetEnemyCount(), 12);

    SpawnInFog(1);
    Watch(5);
    std::set<Fix> starts;
    for (const EnemyHintArg& hint : hints) starts.insert(hint.start.x);
    EXPECT_EQ(starts.size(), 5u);
    EXPECT_THAT(ends, ElementsAre(true));
    EXPECT_EQ(alert.RemainingEnemyList().size(), 10u);

    SpawnInFog(1);
    Watch(5);
    EXPECT_TRUE(alert.RemainingEnemyList().empty());
}

}  // namespace enemy_alert_system_test
