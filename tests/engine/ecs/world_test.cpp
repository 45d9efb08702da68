#include "engine/ecs/world.h"

#include <gmock/gmock.h>

#include <random>

#include "engine/base/absent_error.h"
#include "engine/ecs/query.h"

namespace world_test {

using testing::ElementsAre;
using testing::ElementsAreArray;

struct Number {
    int value = 0;
};
struct Marked {};
struct Heavy {
    int64_t weight = 0;
};
using Names = std::vector<std::string>;

class WorldTest : public testing::Test {
protected:
    std::vector<int> Walked() {
        std::vector<int> values;
        numbers.ForEach([&](int number, const Number& value) {
            EXPECT_EQ(number, int(values.size()));
            values.push_back(value.value);
        });
        EXPECT_EQ(numbers.Count(), int(values.size()));
        return values;
    }

    JobWorkers workers{1};
    World world{workers};
    Query<const Number> numbers{world};
};

TEST_F(WorldTest, AnEndedEntityIsAbsentAndNotTheNextInItsPlace) {
    const Entity old = world.Create(Number{1}, Names{"one"});
    EXPECT_EQ(world.Get<Names>(old), Names{"one"});
    EXPECT_FALSE(world.Has<Heavy>(old));
    world.Destroy(old);
    world.Destroy(old);
    const Entity next = world.Create(Number{2}, Names{"two"});
    EXPECT_EQ(next.index, old.index);
    EXPECT_FALSE(world.Exists(old));
    EXPECT_EQ(world.TryGet<Number>(old), nullptr);
    EXPECT_THROW(world.Get<Number>(old), AbsentError);
    EXPECT_FALSE(world.Exists(Entity()));
    EXPECT_THAT(Walked(), ElementsAre(2));
}

TEST_F(WorldTest, TemplatesAreSeenByNoQueryAndTheirCopiesLive) {
    const Entity original = world.CreateTemplate(Number{5}, Names{"a", "b"}, Marked());
    EXPECT_THAT(Walked(), ElementsAre());
    const Entity copy = world.Instantiate(original);
    world.Get<Names>(copy).push_back("c");
    world.Get<Number>(copy).value = 6;
    const Entity copyOfCopy = world.Instantiate(copy);
    EXPECT_THAT(Walked(), ElementsAre(6, 6));
    EXPECT_EQ(world.Get<Names>(copyOfCopy).size(), 3u);
    EXPECT_EQ(world.Get<Names>(original).size(), 2u);
    EXPECT_TRUE(world.Has<Marked>(copy));
    world.Destroy(original);
    EXPECT_THROW(world.Instantiate(original), AbsentError);
}

TEST_F(WorldTest, WalksInTheOrderOfCreation) {
    std::mt19937 random(1);
    std::vector<std::pair<Entity, int>> expected;
    for (int step = 0; step < 3000; ++step) {
        const int kind = int(random() % 8);
        if (kind == 0) {
            const auto many = world.CreateMany(5, Number{step}, Marked());
            for (const Entity entity : many) expected.emplace_back(entity, step);
        } else if (kind < 4) {
            expected.emplace_back(kind % 2 ? world.Create(Number{step}) : world.Create(Heavy{step}, Number{step}),
                                  step);
        } else if (!expected.empty()) {
            const auto gone = expected.begin() + random() % expected.size();
            world.Destroy(gone->first);
            expected.erase(gone);
        }
        if (step % 50 == 0) {
            std::vector<int> values;
            for (const auto& [entity, value] : expected) {
                values.push_back(value);
                ASSERT_EQ(world.Get<Number>(entity).value, value);
            }
            ASSERT_THAT(Walked(), ElementsAreArray(values)) << step;
            std::vector<Number> copy;
            const auto column = Query<const Entity, Number>(world).Column(copy);  // A new query sees the same values.
            ASSERT_TRUE(std::ranges::equal(column, values, {}, &Number::value)) << step;
        }
    }
}

TEST_F(WorldTest, ManyCanBeMadeAfterOneOfTheSameTable) {
    const Entity first = world.Create(Names{"a", "b"});
    const Entity last = world.CreateMany(100, world.Get<Names>(first)).back();  // 101 entities need a larger table.
    EXPECT_THAT(world.Get<Names>(last), ElementsAre("a", "b"));
}

TEST_F(WorldTest, QueriesChooseByWhatEntitiesCarry) {
    world.Create(Number{1});
    const Entity heavy = world.Create(Number{2}, Heavy{20});
    world.Create(Number{3}, Marked());

    Query<const Entity, const Heavy> heavies(world);
    EXPECT_EQ(heavies.Single(), heavy);
    heavies.ForEach([&](Entity entity, const Heavy& value) {
        EXPECT_EQ(entity, heavy);
        EXPECT_EQ(value.weight, 20);
    });
    Query<Number> light(world, Without<Heavy>());
    light.ForEach([](Number& number) { number.value *= 10; });
    EXPECT_THAT(Walked(), ElementsAre(10, 2, 30));
    EXPECT_THROW(numbers.Single(), AbsentError);

    std::vector<Number> numberCopy;
    std::vector<Heavy> heavyCopy;
    EXPECT_EQ(numbers.Column(numberCopy)[2].value, 30);
    EXPECT_EQ(heavies.Column(heavyCopy).data(), world.TryGet<Heavy>(heavy));
}

TEST_F(WorldTest, StaysAsItIsDuringAWalk) {
    const Entity first = world.Create(Number{1});
    EXPECT_THROW(numbers.ForEach([&](const Number&) { world.Create(Number{2}); }), std::logic_error);
    EXPECT_THROW(numbers.ForEach([&](const Number&) { world.Destroy(first); }), std::logic_error);
    const auto create = [&](int, int) { world.Create(Number{2}); };
    const auto walk = [&](int, int) { numbers.ForEach([](const Number&) {}); };
    EXPECT_THROW(workers.Run(1, create), std::logic_error);
    EXPECT_THROW(workers.Run(1, walk), std::logic_error);
    EXPECT_THROW(workers.Run(1, [&](int, int) { numbers.Count(); }), std::logic_error);
    EXPECT_THAT(Walked(), ElementsAre(1));
    world.Create(Number{3});  // Works again, because the failed loops no longer lock the world.
    numbers.ForEach([&](const Number&) { world.DestroyLater(first); });
    EXPECT_THAT(Walked(), ElementsAre(1, 3));
    world.DestroyWaiting();
    EXPECT_THAT(Walked(), ElementsAre(3));
}

}  // namespace world_test
