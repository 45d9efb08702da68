#include "sim/ecs/base/weapon_hits.h"

#include <gmock/gmock.h>

#include <cstdlib>
#include <random>

#include "sim/math/collision_detect_helper.h"

namespace weapon_hits_test {

std::vector<int> Near(const HitAreas& areas, Vector2d point) {
    const std::span<const int> numbers = areas.Near(point);
    return {numbers.begin(), numbers.end()};
}

TEST(HitAreas, AnAreaIsFoundFromItsQuadrantAndTheEightAroundIt) {
    HitAreas areas(40);
    areas.Add({.Position = {Fix(4.9), 1, 5}});
    areas.Index();
    for (const Vector2d point : {Vector2d(-5, 0), Vector2d(Fix(9.9), Fix(14.9))})
        EXPECT_EQ(Near(areas, point).size(), 1u) << point.ToString();
    for (const Vector2d point : {Vector2d(Fix(-5.1), 5), Vector2d(10, 5), Vector2d(4, 15), Vector2d(-9000, 9000)})
        EXPECT_EQ(Near(areas, point).size(), 0u) << point.ToString();

    areas.Clear();
    areas.Index();
    EXPECT_TRUE(areas.Near({4, 5}).empty());
}

TEST(HitAreas, GiveWhatALookAtEveryOneGivesInTheOrderOfFiling) {
    std::mt19937 random(7);
    const auto anywhere = [&] { return Fix(int(random() % 480) - 80) * Fix(0.25); };
    const auto areNeighbours = [](Fix a, Fix b) {
        return std::abs(CollisionDetectHelper::CellAlong(a, 5) - CollisionDetectHelper::CellAlong(b, 5)) <= 1;
    };
    HitAreas areas(80);
    areas.Add({.Position = {5000, 1, -5000}});
    for (int round = 0; round < 2; ++round) {  // Areas can still be added after a call of Index.
        for (int count = 0; count < 300; ++count) areas.Add({.Position = {anywhere(), 1, anywhere()}});
        areas.Index();
        for (int count = 0; count < 100; ++count) {
            const Vector2d point = {anywhere(), anywhere()};
            std::vector<int> expected;
            for (int number = 0; number < areas.All().Count(); ++number) {
                const Vector3d middle = areas.All()[number].Position;
                if (areNeighbours(middle.x, point.x) && areNeighbours(middle.z, point.y)) expected.push_back(number);
            }
            ASSERT_EQ(Near(areas, point), expected) << point.ToString();
        }
    }
}

}  // namespace weapon_hits_test
