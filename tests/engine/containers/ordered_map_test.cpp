/*
 * Checks a map and a set that are walked in the order of their places, where a new entry takes the
 * place freed last or else goes to the end. The map may be changed during a walk, and its entries
 * keep their addresses as it grows. A long random run compares it with std::map.
 */
#include "engine/containers/ordered_map.h"

#include <gmock/gmock.h>

#include <map>
#include <random>

#include "engine/containers/ordered_set.h"

namespace ordered_map_test {

using testing::ElementsAre;
using testing::Pair;

TEST(OrderedMap, IsWalkedInOrderAndReusesThePlaceFreedLast) {
    OrderedMap<std::string, int> map = {{"a", 1}, {"b", 2}, {"c", 3}};
    map["d"] = 4;
    EXPECT_FALSE(map.TryAdd("a", 9));
    EXPECT_TRUE(map.Remove("a"));
    EXPECT_TRUE(map.Remove("c"));
    EXPECT_FALSE(map.Remove("c"));
    // The place of c was freed last, so e goes between b and d. Next f takes the place of a at the
    // front, and g finds none free and goes to the end.
    map["e"] = 5;
    EXPECT_THAT(map, ElementsAre(Pair("b", 2), Pair("e", 5), Pair("d", 4)));
    map["f"] = 6;
    map["g"] = 7;
    EXPECT_THAT(map, ElementsAre(Pair("f", 6), Pair("b", 2), Pair("e", 5), Pair("d", 4), Pair("g", 7)));

    EXPECT_EQ(map.At("g"), 7);
    EXPECT_THROW(map.At("a"), AbsentError);
    EXPECT_EQ(map.GetValueOrDefault("a", -1), -1);

    map.Clear();
    EXPECT_TRUE(map.Empty());
    map["h"] = 8;
    EXPECT_THAT(map, ElementsAre(Pair("h", 8)));
}

TEST(OrderedMap, MayChangeWhileItIsWalked) {
    OrderedMap<int, std::string> map = {{1, "one"}, {2, "two"}, {3, "three"}};
    std::vector<int> walked;
    for (auto& [key, value] : map) {
        if (key == 1) {
            map.Remove(2);
            // Key 4 takes the place of 2, just ahead of the walk, and the others follow 3. Keys 1,
            // 3 and 4 to 100 make 99 visits, counting 50, which is removed only after its visit.
            for (int added = 4; added <= 100; ++added) map[added];
        }
        value += "!";  // The entry is still at its old address.
        walked.push_back(key);
        if (key == 50) map.Remove(50);
    }
    EXPECT_EQ(map.At(1), "one!");
    EXPECT_THAT(std::vector(walked.begin(), walked.begin() + 4), ElementsAre(1, 4, 3, 5));
    EXPECT_EQ(walked.size(), 99);
}

TEST(OrderedMap, FindsWhatAnOrdinaryMapFinds) {
    std::mt19937 random(1);
    OrderedMap<int64_t, int> map;
    std::map<int64_t, int> expected;
    for (int step = 0; step < 20000; ++step) {
        // With only 700 keys in 20000 steps, additions and removals often meet an existing key.
        // The fixed seed makes each run the same.
        const int64_t key = int64_t(random() % 700) << 32;  // Only the high bits differ, as in fixed-point numbers.
        if (random() % 2) {
            map[key] = expected[key] = step;
        } else {
            EXPECT_EQ(map.Remove(key), expected.erase(key) == 1);
        }
    }
    const OrderedMap<int64_t, int> copy = map;
    map.Clear();
    EXPECT_EQ(copy.Count(), expected.size());
    // Copying into a std::map sorts the entries, so only the contents are compared here and not
    // the order.
    EXPECT_EQ((std::map<int64_t, int>(copy.begin(), copy.end())), expected);
    for (const auto& [key, value] : expected) EXPECT_EQ(copy.At(key), value);
}

TEST(OrderedSet, KeepsItsOrder) {
    OrderedSet<int> set = {5, 3, 9, 3};
    EXPECT_FALSE(set.Add(9));
    EXPECT_TRUE(set.Remove(5));
    EXPECT_TRUE(set.Add(1));
    EXPECT_THAT(set, ElementsAre(1, 3, 9));
    EXPECT_TRUE(set.Contains(3));
    EXPECT_FALSE(set.Contains(5));
}

}  // namespace ordered_map_test
