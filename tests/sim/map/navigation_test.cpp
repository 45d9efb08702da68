#include "sim/map/navigation.h"

#include <gmock/gmock.h>

#include <unordered_set>

#include "engine/random/seeded_random.h"
#include "sim/map/drawn_grid.h"
#include "sim/map/priority_queue.h"

namespace navigation_test {

using testing::ElementsAre;
using testing::IsEmpty;
using Tiles = std::vector<TileIndex>;

// The path as text: its length, and the tiles where it begins, turns and ends.
std::string Path(const MapGrid& grid, TileIndex start, TileIndex end) {
    const NavPath path = Navigation(grid).GetPathFromToInMap(start, end, NavMap::Soldier);
    std::string text = std::to_string(path.tileCount);
    for (const Vector3d& point : path.points) {
        EXPECT_EQ(point.x - Mathd::FloorToInt(point.x), Fix::Half);
        text += " " + std::to_string(Mathd::FloorToInt(point.x)) + "," + std::to_string(Mathd::FloorToInt(point.z));
    }
    return text;
}

TEST(Navigation, FindsWays) {
    const MapGrid grid = DrawGrid({
        ".....#",
        "####.#",
        "...#.#",
        ".#.#.#",
        ".#...#",
        "####..",
    });
    EXPECT_EQ(Path(grid, {0, 0}, {4, 0}), "5 0,0 4,0");
    EXPECT_EQ(Path(grid, {0, 0}, {4, 2}), "7 0,0 4,0 4,2");
    EXPECT_EQ(Path(grid, {0, 0}, {0, 4}), "17 0,0 4,0 4,4 2,4 2,2 0,2 0,4");
    EXPECT_EQ(Path(grid, {3, 3}, {3, 3}), "1 3,3");
    EXPECT_EQ(Path(grid, {3, 3}, {4, 3}), "2 3,3 4,3") << "who stands on a closed tile can leave it";
    EXPECT_EQ(Path(grid, {4, 3}, {3, 3}), "0");
    EXPECT_EQ(Path(grid, {0, 0}, {6, 0}), "0");
    EXPECT_EQ(Path(grid, {-1, 0}, {0, 0}), "0");
}

TEST(Navigation, GoesRoundWhatIsHardOrHidden) {
    EXPECT_EQ(Path(DrawGrid({".9.", ".9.", "..."}), {0, 0}, {2, 0}), "7 0,0 0,2 2,2 2,0");
    EXPECT_EQ(Path(DrawGrid({".2.", ".9.", "..."}), {0, 0}, {2, 0}), "3 0,0 2,0");
    EXPECT_EQ(Path(DrawGrid({".?.", ".9.", ".#."}), {0, 0}, {2, 0}), "5 0,0 0,1 2,1 2,0");
    EXPECT_EQ(Path(DrawGrid({".?.", ".#.", ".#."}), {0, 0}, {2, 0}), "3 0,0 2,0");
}

TEST(Navigation, AnUncutWayHasEveryTileAndDoesNotMindTheFog) {
    const MapGrid grid = DrawGrid({".??", "..?", "#.."});
    Navigation navigation(grid);
    const std::vector<Vector3> straight = navigation.GetPathFromToInMapNoCut({0, 0}, {2, 0}, NavMap::Labor);
    EXPECT_EQ(straight, (std::vector<Vector3>{{0.5f, 1, 0.5f}, {1.5f, 1, 0.5f}, {2.5f, 1, 0.5f}}));
    EXPECT_THAT(navigation.GetPathFromToInMapNoCut({0, 0}, {0, 2}, NavMap::Labor), IsEmpty());

    const MapGrid round = DrawGrid({".?.", ".#.", "..."});
    EXPECT_EQ(Navigation(round).GetPathFromToInMapNoCut({0, 0}, {2, 0}, NavMap::Labor), straight);
    EXPECT_EQ(Navigation(round).GetPathFromToInMapFloat({0, 0}, {2, 0}, NavMap::Labor).tileCount, 7);

    const MapGrid bends = DrawGrid({".#.", ".#.", "..."});
    EXPECT_EQ(Navigation::CutPath(Navigation(bends).GetPathFromToInMapNoCut({0, 0}, {2, 0}, NavMap::Labor)),
              Navigation(bends).GetPathFromToInMapFloat({0, 0}, {2, 0}, NavMap::Labor).points);
}

TEST(Navigation, GoesRoundAnObstacleWhereverItStands) {
    const MapGrid grid = DrawGrid({"...", "...", "..#"});
    Navigation navigation(grid);
    const auto tileCount = [&] { return navigation.GetPathFromToInMap({0, 0}, {2, 0}, NavMap::Labor).tileCount; };
    const auto weight = [&](TileIndex tile) { return navigation.GetTileWeightIncludeDynamics(tile, NavMap::Labor); };
    Owner cart;
    TileIndex place = {1, 0};
    for (int twice = 0; twice < 2; ++twice) navigation.AddDynamicObstacle(cart, [&] { return place; });
    EXPECT_EQ(tileCount(), 5);
    EXPECT_EQ(weight(place), 11);

    for (const TileIndex elsewhere : {TileIndex{2, 2}, {-1, 7}}) {
        place = elsewhere;
        EXPECT_EQ(tileCount(), 3);
        EXPECT_EQ(weight(place), BlockedWeight);
    }

    place = {1, 0};
    navigation.RemoveDynamicObstacle(cart);
    EXPECT_EQ(tileCount(), 3);
    navigation.AddDynamicObstacle(cart, [&] { return place; });
    cart.EndOwned();
    EXPECT_EQ(weight(place), 1);
}

TEST(Navigation, NoticesThatATileOpened) {
    MapGrid grid = DrawGrid({".#.", ".#.", ".#."});
    Navigation navigation(grid);
    EXPECT_EQ(navigation.GetPathFromToInMap({0, 0}, {2, 0}, NavMap::Soldier).tileCount, 0);
    grid.weights[size_t(NavMap::Soldier)][{1, 2}] = ObstacleWeight;
    navigation.ForgetRegions(NavMap::Soldier);
    EXPECT_EQ(navigation.GetPathFromToInMap({0, 0}, {2, 0}, NavMap::Soldier).tileCount, 7);
    EXPECT_EQ(navigation.GetPathFromToInMap({0, 0}, {2, 0}, NavMap::Labor).tileCount, 0);
}

TEST(Navigation, ForgetsOldSearches) {
    const MapGrid grid = DrawGrid({"...", ".#.", "..."});
    Navigation navigation(grid);
    for (int search = 0; search < 600; ++search) {
        ASSERT_EQ(navigation.GetPathFromToInMap({1, 1}, {2, 2}, NavMap::Labor).tileCount, 3) << search;
        ASSERT_EQ(navigation.GetPathFromToInMap({0, 1}, {2, 1}, NavMap::Labor).tileCount, 5) << search;
    }
}

TEST(PriorityQueue, GivesTheNewerOfEqualOnesFirst) {
    PriorityQueue<char> queue;
    for (const auto& [value, priority] : {std::pair{'a', 5}, {'b', 3}, {'c', 7}, {'d', 3}})
        queue.Enqueue(value, priority);
    EXPECT_EQ(queue.Peek(), 'd');
    std::string order;
    while (queue.Count() > 0) order += queue.Dequeue();
    EXPECT_EQ(order, "dbac");
}

TEST(PriorityQueueArr, FixesTheOrderOfEqualOnes) {
    PriorityQueueArr<char> queue(4);
    queue.Enqueue('a', 5);
    queue.Enqueue('b', 3);
    queue.Enqueue('c', 7);
    queue.Enqueue('d', 3);
    std::string order;
    while (queue.Count() > 0) order += queue.Dequeue();
    EXPECT_EQ(order, "bdac");
}

// Compares the queue with a plain list that is searched in the same way.
TEST(PriorityQueueArr, KeepsItsOrderWhicheverSideMakesRoom) {
    constexpr int Count = 3000;
    PriorityQueueArr<int> queue(Count);
    std::vector<std::pair<int, int>> list;
    SeededRandom random(3);
    for (int value = 0; value < Count; ++value) {
        const int priority = random.Next(0, 30) + value / 100;
        queue.Enqueue(value, priority);
        int low = 0, high = int(list.size()) - 1;
        while (low <= high) {
            const int middle = (low + high) / 2;
            const int found = list[size_t(middle)].first;
            if (found == priority) low = middle;
            if (found == priority) break;
            (priority < found ? low : high) = priority < found ? middle + 1 : middle - 1;
        }
        list.insert(list.begin() + low, {priority, value});
        if (random.Next(0, 3) > 0) continue;
        ASSERT_EQ(queue.Dequeue(), list.back().second);
        list.pop_back();
    }
}

TEST(Navigation, FindsPlacesForSoldierGroups) {
    const auto places = [](const std::vector<std::string>& rows, const std::vector<int>& widths,
                           const Tiles& obstacles) {
        const MapGrid grid = DrawGrid(rows);
        return Navigation(grid).FindSoldierPositionsInMapWithSortedWidthList(widths, {2, 2}, obstacles);
    };
    const std::vector<std::string> meadow(6, "......");
    EXPECT_THAT(places(meadow, {}, {}), IsEmpty());
    EXPECT_EQ(places(meadow, {1, 1}, {}), (Tiles{{1, 1}, {1, 2}}));
    EXPECT_EQ(places(meadow, {1, 1}, {{2, 2}, {2, 3}}), (Tiles{{2, 1}, {1, 0}}));
    EXPECT_EQ(places(meadow, {2, 2, 1}, {}), (Tiles{{1, 1}, {1, 3}, {3, 1}}));
    EXPECT_EQ(places({"......", ".##...", "......", "......", "......", "......"}, {2}, {}), (Tiles{{1, 2}}));
    EXPECT_EQ(places({"######", "######", "##.###", "######", "######", "######"}, {1, 1}, {}), (Tiles{{1, 1}}));
}

TEST(Navigation, PutsNoTwoSoldiersOnOneTile) {
    const MapGrid meadow = DrawGrid(std::vector<std::string>(12, "............"));
    const std::vector<int> widths = {2, 2, 2, 2, 1, 1, 1, 1, 1, 1};
    const Tiles places = Navigation(meadow).FindSoldierPositionsInMapWithSortedWidthList(widths, {6, 6}, {});
    ASSERT_EQ(places.size(), widths.size());
    std::unordered_set<TileIndex> taken;
    for (size_t soldier = 0; soldier < places.size(); ++soldier) {
        for (int x = 0; x < widths[soldier]; ++x) {
            for (int y = 0; y < widths[soldier]; ++y)
                EXPECT_TRUE(taken.insert(places[soldier] - TileIndex{x, y}).second) << "soldier " << soldier;
        }
    }
}

TEST(Navigation, PutsAWideSoldierBesideTheEdgeOfTheMap) {
    const MapGrid grid = DrawGrid({"..", ".."});
    EXPECT_THAT(Navigation(grid).FindSoldierPositionsInMapWithSortedWidthList({2}, {1, 1}, {}),
                ElementsAre(TileIndex{0, 0}));
}

TEST(Navigation, FindsWhereToWorkOnABuilding) {
    MapGrid grid = DrawGrid({"....", "..#.", "....", "?..."});
    EXPECT_EQ(Navigation(grid).GetOutlineWalkableIndexedByIndex({1, 2}, 1, NavMap::Labor),
              (Tiles{{0, 1}, {0, 2}, {2, 2}, {2, 3}, {1, 3}, {1, 1}}));
    grid.extendWidth = 0;
    EXPECT_EQ(Navigation(grid).GetOutlineWalkableIndexedByIndex({1, 2}, 1, NavMap::Labor),
              (Tiles{{2, 2}, {2, 3}, {1, 3}, {1, 1}}));
}

}  // namespace navigation_test
