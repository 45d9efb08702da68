#include <gmock/gmock.h>

#include "engine/ecs/query.h"
#include "engine/job/parallel_multi_map.h"
#include "engine/job/parallel_set.h"

namespace parallel_pass_test {

struct Place {
    int x = 0, y = 0;
    int Cell() const { return x / 4 + y / 4 * 1000; }
};
struct Fighter {
    int health = 100;
};
struct Archer {};

struct Hit {
    Entity from;
    int damage;
    bool operator==(const Hit&) const = default;
};

// The hits, places and health of a fight, which must not depend on the number of workers.
using Trace = std::vector<int64_t>;

void Add(Trace& trace, Entity entity) { trace.push_back(int64_t(entity.version) << 32 | entity.index); }

Trace Fight(int workerCount) {
    JobWorkers workers(workerCount);
    AwakeWorkers awake(workers);
    World world(workers);
    Query<const Entity, Place, Fighter> fighters(world);
    Query<const Entity, const Place, const Archer> archers(world);
    ParallelMultiMap<int, Entity> byCell;
    ParallelMultiMap<Entity, Hit> hits;
    ParallelSet<int> bloodyCells;
    ParallelList<Place> graves;
    for (int i = 0; i < 3000; ++i) {
        const Place place{i * 37 % 100, i * 91 % 100};
        i % 5 ? world.Create(place, Fighter()) : world.Create(Fighter(), place, Archer());
    }
    Trace trace;
    for (int round = 0; round < 30; ++round) {
        fighters.ForEachParallel([&](int number, Entity entity, Place& place, Fighter&) {
            place.x = (place.x + number * 7 + round) % 100;
            byCell.Add(place.Cell(), entity);
        });
        fighters.ForEachParallel([&](int number, Entity entity, const Place& place, Fighter&) {
            for (const Entity near : byCell.Find(place.Cell())) {
                if (near == entity || (near.index + number) % 3) continue;
                hits.Add(near, {entity, 1 + number % 40});
                hits.Add(entity, {near, world.Get<const Place>(near).x % 2});
            }
        });
        archers.ForEachParallel([&](Entity entity, const Place& place, const Archer&) {
            const auto targets = byCell.Find(place.Cell() + 1);
            if (!targets.empty()) hits.Add(targets.front(), {entity, 30});
        });
        fighters.ForEachParallel([&](Entity entity, const Place& place, Fighter& fighter) {
            for (const Hit& hit : hits.Find(entity)) fighter.health -= hit.damage;
            if (fighter.health > 0) return;
            bloodyCells.Add(place.Cell());
            graves.Append(place);
            world.DestroyLater(entity);
        });
        for (const auto& [entity, all] : hits) {
            Add(trace, entity);
            for (const Hit& hit : all) Add(trace, hit.from), trace.push_back(hit.damage);
        }
        trace.insert(trace.end(), bloodyCells.begin(), bloodyCells.end());
        world.DestroyWaiting();
        for (const Place& grave : graves) {
            if (grave.x % 3 == 0) Add(trace, world.Create(grave, Fighter()));
        }
        fighters.ForEach([&](Entity entity, const Place& place, const Fighter& fighter) {
            Add(trace, entity);
            trace.push_back(place.x * 1000 + fighter.health);
        });
        byCell.Clear(), hits.Clear(), graves.Clear();
    }
    EXPECT_GT(fighters.Count(), 100);
    EXPECT_GT(bloodyCells.Count(), 100);
    return trace;
}

TEST(ParallelPass, LeavesTheSameWhateverTheNumberOfWorkers) {
    const Trace alone = Fight(1);
    EXPECT_EQ(Fight(2), alone);
    EXPECT_EQ(Fight(8), alone);
}

TEST(ParallelPass, ReadsOtherEntitiesButCannotWriteThem) {
    JobWorkers workers(2);
    World world(workers);
    const Entity other = world.Create(Place{3, 4});
    const Entity walker = world.Create(Place(), Fighter());
    Query<Place, const Fighter> fighters(world);
    fighters.ForEachParallel([&](Place& place, const Fighter&) { place = std::as_const(world).Get<Place>(other); });
    EXPECT_EQ(world.Get<Place>(walker).y, 4);
    const auto push = [&](Place&, const Fighter&) { ++world.Get<Place>(other).x; };
    EXPECT_THROW(fighters.ForEachParallel(push), std::logic_error);
}

}  // namespace parallel_pass_test
