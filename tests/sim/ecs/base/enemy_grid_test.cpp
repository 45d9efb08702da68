#include "sim/ecs/base/enemy_grid.h"

#include <gtest/gtest.h>

#include "engine/job/job_workers.h"
#include "engine/random/seeded_random.h"
#include "sim/ecs/movement/agent_neighbors.h"

namespace enemy_grid_test {

// Enemies at multiples of an eighth of a tile, so that many are at equal distances.
struct Scattered {
    Scattered(EnemyGrid& grid, int count, int from, int to) {
        SeededRandom random(count);
        const auto anywhere = [&] { return Fix(random.Next(from * 8, to * 8)) >> 3; };
        grid.Begin(count + 1);  // One more than the number of enemies that are added.
        for (int number = 0; number < count; ++number) {
            places.push_back({anywhere(), anywhere()});
            grid.Put(number, {places.back(), {number, 1}}, {.Radius = number});
        }
        JobWorkers workers(2);
        grid.Sort(workers);
    }

    std::vector<int> InCells(int x, int firstZ, int lastZ) const {
        std::vector<int> found;
        for (int z = firstZ; z <= lastZ; ++z) {
            for (int number = 0; const Vector2d place : places) {
                if (Mathd::FloorToInt(place.x) == x && Mathd::FloorToInt(place.y) == z) found.push_back(number);
                ++number;
            }
        }
        return found;
    }

    std::vector<Vector2d> places;  // places[i] belongs to the enemy with the entity index i.
};

TEST(EnemyGrid, FindsWhatALookAtEveryEnemyFinds) {
    EnemyGrid grid(10);
    for (const int count : {300, 0, 7}) {
        const Scattered enemies(grid, count, -3, 13);
        for (int x = -5; x < 15; ++x) {
            for (int z = -6; z < 15; ++z) {
                std::vector<int> found;
                for (const QuadrantData& enemy : grid.Cells(x, z - 1, z + 1)) found.push_back(enemy.Enemy.index);
                ASSERT_EQ(found, enemies.InCells(x, z - 1, z + 1));
                ASSERT_TRUE(found.empty() || grid.MayHaveEnemies({x + 1, z}, 1));
            }
        }
        EXPECT_FALSE(grid.MayHaveEnemies({20, 5}, 3));
        EXPECT_TRUE(grid.Cells(-5000, -5000, 5000).empty());
    }
}

TEST(EnemyGrid, LeavesOutWhoIsFarOffTheMap) {
    EnemyGrid grid(10);
    const Scattered enemies(grid, 20, 500, 600);
    EXPECT_TRUE(grid.All().empty());
}

TEST(AgentNeighbors, AreTheEightNearestWithinATileInTheOrderOfTheCells) {
    for (const int count : {30, 600}) {
        EnemyGrid grid(10);
        const Scattered enemies(grid, count, 0, 4);
        for (int self = 0; self < count; ++self) {
            const Vector2d place = enemies.places[size_t(self)];
            const auto distanceSq = [&](int other) {
                return Vector2d::DistanceSqr(place, enemies.places[size_t(other)]);
            };
            std::vector<int> expected;
            for (int x = -1; x < 5; ++x) std::ranges::copy(enemies.InCells(x, -1, 4), std::back_inserter(expected));
            std::erase_if(expected, [&](int other) { return other == self || distanceSq(other) >= 1; });
            std::ranges::stable_sort(expected, {}, distanceSq);
            expected.resize(std::min<size_t>(8, expected.size()));

            const AgentNeighbors neighbors(grid, {self, 1}, place);
            std::vector<int> found;
            for (size_t rank = 0; rank < neighbors.Count(); ++rank)
                found.push_back(int(grid.Motions()[neighbors.PlaceOf(rank)].Radius));
            ASSERT_EQ(found, expected);
        }
    }
}

}  // namespace enemy_grid_test
