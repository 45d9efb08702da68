/*
 * Fills the parallel containers from the jobs of a pass and compares them with what a sequential
 * loop would give. Additions made during a pass are held back and merged in loop order when it
 * ends, while those made outside take effect at once. The later tests use ParallelMultiMap and
 * KeyIndex without workers, to check removal and the reuse of places.
 */
#include <gmock/gmock.h>

#include <random>

#include "engine/job/job_workers.h"
#include "engine/job/parallel_counters.h"
#include "engine/job/parallel_list.h"
#include "engine/job/parallel_multi_map.h"
#include "engine/job/parallel_set.h"

namespace parallel_containers_test {

using testing::ElementsAre;
using testing::ElementsAreArray;
using testing::IsEmpty;

template <typename Container>
std::vector<int> Walked(const Container& container) {
    return {container.begin(), container.end()};
}

// A parallel pass fills the containers in the order of a plain loop, whatever the number of workers.
TEST(ParallelContainers, KeepTheOrderOfThePass) {
    constexpr int Count = 2000;
    for (const int workerCount : {1, 2, 8}) {
        JobWorkers workers(workerCount);
        ParallelList<int> list;
        ParallelSet<int> set;
        ParallelMultiMap<int, int> map;
        ParallelCounters<10> counters;
        list.Append(-1);  // Outside of a pass it takes effect at once.
        workers.Run(Count, [&](int first, int last) {
            for (int i = first; i < last; ++i) {
                // Numbers add no, one or two copies, so the ranges yield different amounts and the
                // merge can't rely on equal shares.
                for (int copy = 0; copy < i % 3; ++copy) list.Append(i);
                // The walk keeps the order of first additions: 0, 7, 14 % 11 = 3, 21 % 11 = 10 and
                // so on; later repeats change nothing.
                set.Add(i * 7 % 11);
                map.Add(i * 3 % 5, i);
                // There are ten counters, so 10 and 11 fall outside and must be ignored.
                counters.Increment(i % 12);
                EXPECT_EQ(list.Count(), 1);  // Values that a pass appends are visible only after the pass.
            }
        });
        std::vector<int> expected = {-1};
        for (int i = 0; i < Count; ++i) expected.insert(expected.end(), i % 3, i);
        EXPECT_THAT(Walked(list), ElementsAreArray(expected));
        EXPECT_THAT(Walked(set), ElementsAre(0, 7, 3, 10, 6, 2, 9, 5, 1, 8, 4));
        EXPECT_EQ(counters.GetCount(9), Count / 12);
        EXPECT_EQ(counters.GetCount(10) + counters.GetCount(-1), 0);

        std::vector<int> keys;
        for (const auto& [key, values] : map) {
            keys.push_back(key);
            EXPECT_EQ(values.size(), Count / 5u);
            // The values of a key were added with rising i, so sorted values mean that the merge
            // kept the loop's order.
            EXPECT_TRUE(std::ranges::is_sorted(values));
        }
        EXPECT_THAT(keys, ElementsAre(0, 3, 1, 4, 2));
    }
}

TEST(ParallelMultiMap, RemovesAndReusesPlaces) {
    ParallelMultiMap<int, char> map;
    const auto walked = [&] {
        std::string all;
        for (const auto& [key, values] : map) all.append(std::to_string(key)).append(values.begin(), values.end());
        return all;
    };
    for (const auto& [key, value] :
         std::initializer_list<std::pair<int, char>>{{1, 'a'}, {2, 'b'}, {1, 'c'}, {3, 'd'}, {1, 'a'}}) {
        map.Add(key, value);
    }
    // Values are grouped by key in the order of the keys' first addition, and a repeated pair is
    // kept twice.
    EXPECT_EQ(walked(), "1aca2b3d");
    // This takes out both copies of 'a' and leaves 'c'.
    map.Remove(1, 'a');
    // The key goes with its last value, so the walk skips it and Find gives an empty range.
    map.Remove(2, 'b');
    map.Remove(9);
    EXPECT_EQ(walked(), "1c3d");
    EXPECT_THAT(map.Find(2), IsEmpty());
    map.Add(4, 'e');
    // Key 4 takes the place that key 2 left, so after a removal the walk no longer follows the
    // order of addition.
    EXPECT_EQ(walked(), "1c4e3d");
    map.Clear();
    EXPECT_EQ(walked(), "");
    map.Add(3, 'f');
    EXPECT_EQ(walked(), "3f");
}

// Mirrors random additions and removals in an unordered_map and compares one lookup after each
// step. The seed is fixed, so a failure repeats.
TEST(KeyIndex, FindsAndRemovesAmongNeighbours) {
    std::mt19937 random(7);
    KeyIndex<int> index;
    std::unordered_map<int, int> expected;
    for (int step = 0; step < 20000; ++step) {
        const int key = int(random() % 500) * 1000;
        // A key that is present is removed and an absent one is added, so Remove is called only
        // for keys that the index holds.
        if (expected.erase(key)) {
            index.Remove(key);
        } else {
            index[key] = expected[key] = step;
        }
        const int other = int(random() % 500) * 1000;
        ASSERT_EQ(index.Find(other), expected.contains(other) ? expected[other] : index.Absent);
    }
}

}  // namespace parallel_containers_test
