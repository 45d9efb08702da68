/*
 * Tests the searches by which towers, repairs and soldiers find enemies. A Lookout places
 * motionless enemies, and Look runs the search systems once without a full tick, so nothing moves
 * between placing and checking. The expected results come from exact edge cases or from a plain
 * comparison with all enemies. Edges and ties matter here, because the result must not depend on
 * the order in which enemies were placed.
 */
#include <gmock/gmock.h>

#include <set>

#include "engine/random/seeded_random.h"
#include "sim/ecs/enemies/enemy_space_division_system.h"
#include "sim/ecs/soldiers/drill_ground.h"
#include "sim/ecs/soldiers/soldier_detect_enemy_system.h"
#include "sim/ecs/towers/building_cal_nearby_enemy_count_system.h"
#include "sim/ecs/towers/building_check_has_nearby_enemy_system.h"
#include "sim/ecs/towers/building_search_closest_enemy_system.h"
#include "sim/math/random_helper.h"

namespace enemy_searches_test {

constexpr Fix RepairRadius = Fix(2.5);

DrillTables LookoutTables() {
    DrillTables tables;
    tables.Change<Parameters>([](Parameters& rules) { rules.BUILDING_REPAIR_NEARBY_ENEMY_RADIUS = RepairRadius; });
    return tables;
}

struct Lookout : DrillGround {
    Lookout() : DrillGround(LookoutTables()) {}

    Entity Place(Vector2d place) { return Spawn(BattleTables::Dummy, place); }
    // The space division has to run first: the searches after it then find the enemies placed
    // since the last look.
    void Look(Fix now = 1) {
        Pass<EnemySpaceDivisionSystem>(now);
        Pass<BuildingCalNearbyEnemyCountSystem>(now);
        Pass<BuildingCheckHasNearbyEnemySystem>(now);
        Pass<SoldierDetectEnemySystem>(now);
        Pass<BuildingSearchClosestEnemySystem>(now);
    }

    BuildingSearchClosestEnemySystem& towers = Need<BuildingSearchClosestEnemySystem>();
    BuildingCheckHasNearbyEnemySystem& repairs = Need<BuildingCheckHasNearbyEnemySystem>();
};

TEST(TowerSearch, KeepsItsRadiusUntilItIsSetAndForgetsWhatIsTaken) {
    Lookout field;
    field.towers.AddDetectBuilding(1, Standing({20, 20}), 3);
    // A second call with the same id changes nothing. With a radius of 9 the enemy at 3.01 tiles
    // would be found below.
    field.towers.AddDetectBuilding(1, Standing({20, 20}), 9);
    field.Place({Fix(23.01), 20});
    field.Look();
    EXPECT_EQ(field.towers.GetCloseEnemyPointByBuildingId(1), NoPoint);
    field.towers.SetBuildingRadiusByBuildingId(1, 4);
    field.Look();
    EXPECT_EQ(field.towers.GetCloseEnemyPointByBuildingId(1), Vector2d(Fix(23.01), 20));
    field.towers.ClearCloseEnemyPointByBuildingId(1);
    EXPECT_EQ(field.towers.GetCloseEnemyPointByBuildingId(1), NoPoint);

    field.towers.RemoveDetectBuilding(1);
    // Setting a radius does not bring a removed building back.
    field.towers.SetBuildingRadiusByBuildingId(1, 4);
    field.Look();
    EXPECT_FALSE(field.towers.HasBuildingEntity(1));
    EXPECT_EQ(field.towers.GetCloseEnemyPointByBuildingId(1), NoPoint);
}

TEST(TowerSearch, CountsThoseThatItCannotAimAtAndTakesTheWesternOfTwo) {
    Lookout field;
    field.towers.AddDetectBuilding(1, Standing({20, 20}), 3);
    // Neither the invincible enemy at distance 1 nor the one on a hidden tile at distance 2 can be
    // a target, but both are counted.
    field.Of<EnemyAttackComponent>(field.Place({21, 20})).Invincible = true;
    field.Place({20, 22});
    field.Need<MapGrid>().state[{20, 22}] = TileState::Hidden;
    field.Place({23, 20});
    field.Place({17, 20});
    field.Look();
    // Both remaining enemies are exactly 3 tiles away, which is still within the radius. The
    // smaller x decides.
    EXPECT_EQ(field.towers.GetCloseEnemyPointByBuildingId(1), Vector2d(17, 20));
    EXPECT_EQ(field.towers.GetNearbyEnemyCountByBuildingId(1), 4);
}

TEST(TowerSearch, AgreesWithALookAtEverybody) {
    Lookout field;
    SeededRandom random(3);
    // Gives coordinates from 5 to 55 in steps of 0.01, well inside the map of 60 tiles. The fixed
    // seed repeats the same places in each run.
    const auto somewhere = [&] { return Vector2d(random.Next(500, 5500), random.Next(500, 5500)) * Fix(0.01); };
    std::vector<Vector2d> enemies(150), towers(200);
    for (Vector2d& enemy : enemies) field.Place(enemy = somewhere());
    // The ids follow the order of the towers. The loop after Look counts in the same way, so each
    // id meets its own tower again.
    for (int id = 0; Vector2d & tower : towers) {
        field.towers.AddDetectBuilding(id, Standing(tower = somewhere()), 4);
        field.repairs.AddBuilding(id++, Standing(tower));
    }
    field.Look();
    for (int id = 0; const Vector2d tower : towers) {
        const auto squared = [&](Vector2d enemy) { return Vector2d::DistanceSqr(enemy, tower); };
        const auto cell = [](Vector2d point) {
            return Vector2d(Mathd::FloorToInt(point.x), Mathd::FloorToInt(point.y));
        };
        const Vector2d closest = std::ranges::min(enemies, {}, squared);
        EXPECT_EQ(field.towers.GetCloseEnemyPointByBuildingId(id), squared(closest) <= 16 ? closest : NoPoint);
        // The count has a radius of 3 of its own (9 squared), whatever radius the tower was given,
        // here 4.
        EXPECT_EQ(field.towers.GetNearbyEnemyCountByBuildingId(id),
                  std::ranges::count_if(enemies, [&](Vector2d enemy) { return squared(enemy) <= 9; }));
        // Repairs compare whole tiles, not exact places. Along one axis, 20.0 and 22.9 are 2 tiles
        // apart and near, while 20.9 and 23.0 are 3 apart and not near, although the real distance
        // is smaller.
        EXPECT_EQ(field.repairs.BuildingHasNearbyEnemy(id++), std::ranges::any_of(enemies, [&](Vector2d enemy) {
                      return Vector2d::DistanceSqr(cell(enemy), cell(tower)) <= RepairRadius * RepairRadius;
                  }));
    }
}

TEST(SoldierSearch, DrawsOneOfTheClosestThreeEachSecond) {
    Lookout field;
    const Entity archer = field.Enlist(7, "archer_lv1", {20, 20});
    // Just beyond the archer's reach of 6. Together with the invincible enemy next to him, this
    // leaves no target.
    field.Place({Fix(26.01), 20});
    field.Of<EnemyAttackComponent>(field.Place({20, 21})).Invincible = true;
    field.Look();
    EXPECT_EQ(field.Soldier(archer).ClosestPoint, NoPoint);

    // In order of distance, then of x, then of y. (17, 20), (20, 17) and (20, 23) are all 3 tiles
    // away, so the last one comes fourth and is never drawn.
    const Vector2d closest[] = {{22, 20}, {17, 20}, {20, 17}};
    // Placed in the reverse order, so that the order of creation cannot give the right result by
    // chance.
    for (const Vector2d place : {Vector2d(14, 20), Vector2d(20, 23), closest[2], closest[1], closest[0]})
        field.Place(place);
    std::set<int> drawn;
    for (int second = 0; second < 12; ++second) {
        // The seed is the whole second plus 7, the id of the soldier. Looking at 0.9 past the
        // second shows that the fraction has no influence. The insertion returns the slot whether
        // it is new or already known.
        const int slot = *drawn.insert(RandomHelper::RandomInt(0, 3, second + 7)).first;
        field.Look(second + Fix(0.9));
        EXPECT_EQ(field.Soldier(archer).ClosestPoint, closest[slot]);
    }
    EXPECT_EQ(drawn.size(), 3u);
}

}  // namespace enemy_searches_test
