#include "sim/ecs/movement/velocity_solver.h"

#include <gtest/gtest.h>

#include <cmath>

#include "engine/random/seeded_random.h"
#include "sim/math/collision_detect_helper.h"

namespace velocity_solver_test {

constexpr Fix Radius = Fix(0.25), InvTimeStep = 10;

Agent Going(Vector2d position, Vector2d velocity, Fix weight = Fix::Half) {
    return {position, velocity, velocity, Radius, weight, 2};
}

Vector2d Against(const Agent& agent, const Agent& other) {
    VelocitySolver solver(agent, InvTimeStep);
    solver.AvoidAgent(other.Position, {other.Velocity, other.Radius, other.Weight});
    return solver.ComputeNewVelocity();
}

double DistanceToTile(Vector2d point, TileIndex tile) {
    const auto beyond = [](Fix offset) { return std::max(0.0, std::abs(double(offset)) - 0.5); };
    return std::hypot(beyond(point.x - tile.x), beyond(point.y - tile.y));
}

struct Dice : SeededRandom {
    using SeededRandom::SeededRandom;
    Vector2d Within(Fix reach) { return Vector2d(Next(-1023, 1024), Next(-1023, 1024)) * (reach >> 10); }
};

TEST(VelocitySolver, AloneItTakesWhatItPrefersUpToItsSpeed) {
    EXPECT_EQ(VelocitySolver(Going({}, {1, -1}), InvTimeStep).ComputeNewVelocity(), Vector2d(1, -1));
    const Vector2d trimmed = VelocitySolver(Going({}, {0, 5}), InvTimeStep).ComputeNewVelocity();
    EXPECT_NEAR(double(trimmed.y), 2, 1e-3);
}

TEST(VelocitySolver, TheWeightsShareTheWayOut) {
    const auto change = [](Fix own, Fix other) {
        const Agent agent = Going({}, {1, 0}, own);
        return double((Against(agent, Going({Fix(0.9), Fix(0.1)}, {-1, 0}, other)) - agent.Velocity).Magnitude());
    };
    EXPECT_GT(change(1, 0), 0.5);
    EXPECT_NEAR(change(Fix::Half, Fix::Half), change(1, 0) / 2, 1e-3);
    EXPECT_NEAR(change(0, 1), 0, 1e-3);
}

TEST(VelocitySolver, TwoThatOverlapPartWithinATick) {
    const Vector2d velocity = Against(Going({}, {}), Going({Fix(0.3), 0}, {}));
    EXPECT_NEAR(double(velocity.x), -1, 1e-3);  // Half of the overlap of 0.2, within a tenth of a second.
    EXPECT_NEAR(double(velocity.y), 0, 1e-3);
}

TEST(VelocitySolver, TwoThatMeetPassWithoutTouching) {
    Dice dice(1);
    for (int meeting = 0; meeting < 2000; ++meeting) {
        const Agent a = Going({}, dice.Within(Fix::Half)), b = Going(dice.Within(1), dice.Within(Fix::Half));
        if (b.Position.SqrMagnitude() <= Fix(0.26)) continue;
        const Vector2d closing = Against(a, b) - Against(b, a);
        const Fix nearest = RVOMath::DistSqPointLineSegment({}, closing * 10, b.Position);
        ASSERT_GT(std::sqrt(double(nearest)), 0.495) << meeting;
    }
}

TEST(VelocitySolver, SqueezedBetweenTwoItYieldsToBothAlike) {
    const Agent agent = Going({}, {});
    VelocitySolver solver(agent, InvTimeStep);
    solver.AvoidAgent({Fix(0.3), 0}, {{}, Radius, Fix::Half});   // Asks for a velocity of x <= -1.
    solver.AvoidAgent({Fix(-0.4), 0}, {{}, Radius, Fix::Half});  // Asks for a velocity of x >= 0.5.
    EXPECT_NEAR(double(solver.ComputeNewVelocity().x), -0.25, 1e-3);
}

TEST(VelocitySolver, ItSlidesAlongAWallThatItTouches) {
    const Agent agent = Going({Fix(0.3), 0}, {1, 1});
    VelocitySolver solver(agent, InvTimeStep);
    solver.AvoidTiles(std::array<TileIndex, 3>{{{1, -1}, {1, 0}, {1, 1}}});
    EXPECT_EQ(solver.ComputeNewVelocity(), Vector2d(0, 1));
}

TEST(VelocitySolver, NoCrowdPressesItIntoATileOrBeyondItsSpeed) {
    Dice dice(2);
    for (int crowd = 0; crowd < 50000; ++crowd) {
        Agent agent = Going(dice.Within(Fix::Half), dice.Within(1));
        agent.PrefVelocity = dice.Within(1);
        std::vector<TileIndex> tiles;
        for (const TileIndex tile : CollisionDetectHelper::EightDirections) {
            if (dice.Next(0, 3) == 0) tiles.push_back(tile);
        }
        VelocitySolver solver(agent, InvTimeStep);
        solver.AvoidTiles(tiles);
        for (int neighbor = crowd % 9; neighbor > 0; --neighbor)
            solver.AvoidAgent(agent.Position + dice.Within(Fix(0.7)), {dice.Within(1), Radius, Fix::Half});

        const Vector2d velocity = solver.ComputeNewVelocity();
        ASSERT_LT(double(velocity.Magnitude()), 2.01) << crowd;
        for (const TileIndex tile : tiles) {
            const double allowed = std::min(double(Radius), DistanceToTile(agent.Position, tile));
            ASSERT_GT(DistanceToTile(agent.Position + velocity * Fix::PointOne, tile), allowed - 1e-3) << crowd;
        }
    }
}

}  // namespace velocity_solver_test
