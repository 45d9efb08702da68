/*
 * Checks that a StateHash gives equal values for equal state and can write a readable dump line
 * per hashed value, for single records, query columns and whole towns. The dump matters when two
 * matches drift apart, because comparing it line by line names the value that differs.
 */
#include "sim/core/state_hash.h"

#include <gmock/gmock.h>

#include <map>
#include <sstream>

#include "engine/ecs/query.h"
#include "sim/building/small_town.h"

namespace state_hash_test {

using testing::ElementsAre;

// The float glow is listed in RECORD but leaves no line in the expected dump.
struct Guard {
    std::string name;
    Fix speed;
    std::vector<int8_t> rounds;
    std::optional<TileIndex> post;
    float glow = 0;
    RECORD(Guard, name, speed, rounds, post, glow)
};

TEST(StateHash, WritesALineForEachValueThatCounts) {
    const auto add = [](StateHash& hash) {
        const StateHash::Section section = hash.Enter("gate({})", 3);
        // Fix keeps 32 fractional bits, so 1.5 is dumped as 1.5 * 2^32 = 0x180000000.
        hash.Shared(Guard{"Old\nTom", Fix(1.5), {-4}, TileIndex{7, 8}, 0.5f});
        hash.Own("keys", std::map<int, bool>{{2, true}});
    };
    StateDump dump;
    StateHash plain, dumping(dump);
    add(plain);
    add(dumping);
    EXPECT_EQ(dumping.FullValue(), plain.FullValue());
    EXPECT_EQ(dump.Lines(), R"(gate(3).name "Old\nTom"
gate(3).speed 1.5 (0x180000000)
gate(3).rounds.size 1
gate(3).rounds[0] -4
gate(3).post.present 1
gate(3).post.x 7
gate(3).post.y 8
gate(3).keys.size 1 own
gate(3).keys[0].key 2 own
gate(3).keys[0].value 1 own
)");
}

TEST(StateHash, FoldsTheColumnsOfAQuery) {
    JobWorkers workers(1);
    World world(workers);
    world.Create(TileIndex{1, 2}, 10);
    // The extra Guard gives this entity another set of components, so the query must number rows
    // across both sets.
    const Entity second = world.Create(TileIndex{3, 4}, 20, Guard());
    Query<const TileIndex, const int> walkers(world);

    StateDump dump;
    StateHash before(dump), after;
    before.SharedColumns("walkers", walkers);
    EXPECT_THAT(dump.Lines(), testing::EndsWith("walkers[1].TileIndex.y 4\nwalkers[1].int 20\n"));
    ++world.Get<int>(second);
    after.SharedColumns("walkers", walkers);
    EXPECT_NE(after.SharedValue(), before.SharedValue());
}

TEST(StateHash, TheDumpsOfTwoMatchesDifferWhereTheyDrifted) {
    SmallTown one, other;
    for (SmallTown* town : {&one, &other}) town->Put(SmallTownTables::House, {5, 0});
    BuildingDao& house = other.At({5, 0});
    house.health = 99;

    std::istringstream first(one.Dump()), second(other.Dump());
    std::vector<std::string> differing;
    // Lines are paired by position, which works because both towns hold the same house and their
    // dumps have matching lines.
    for (std::string a, b; std::getline(first, a) && std::getline(second, b);) {
        if (a != b) differing.push_back(b);
    }
    EXPECT_THAT(differing,
                ElementsAre(fmt::format("BuildingController.building({},{}).health 99", house.index.x, house.index.y)));
}

}  // namespace state_hash_test
