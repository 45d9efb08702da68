#include <gmock/gmock.h>

#include <map>
#include <set>

#include "engine/random/random.h"
#include "sim/core/match_setup.h"
#include "sim/data/rows/building_rows.h"
#include "sim/data/rows/progress_rows.h"

namespace rows_test {

TEST(BuildingResourceConfig, CostsFollowTheRatesButAreNeverFree) {
    const struct {
        int cost;
        double rate;
        int real;
    } cases[] = {{-1, 0.5, -1}, {-10, 0.1, -4}, {-10, 1.5, -15}, {-10, 1, -10}};
    for (const auto& [cost, rate, real] : cases) {
        BuildingResourceConfig building;
        building.resource_minus_list = {{"wood", cost}, {"stone", -3}};
        EXPECT_THAT(building.RealResourceMinusList({{"wood", Fix(rate)}}),
                    testing::ElementsAre(ResourceKeyPair{"wood", real}, ResourceKeyPair{"stone", -3}))
            << cost << " at " << rate;
    }
}

TEST(BuildingConfig, DurationsFollowTheLessonAndTheOwner) {
    BuildingConfig building;
    building.build_duration = 10;
    LessonRules lesson;
    EXPECT_EQ(building.GetBuildDuration(lesson, Fix::Half), Fix(5));
    lesson.halvesDurations = true;
    EXPECT_EQ(building.GetRepairDuration(lesson, 2), Fix(5)) << "the owner's rate does not count then";
    building.building_type = BuildingTypeType::ATTACK;
    EXPECT_EQ(building.GetBuildDuration(lesson, 1), Fix(0)) << "towers stand at once";
}

TEST(BuildingProductionBuffConfig, ReachesWhatMakesOrHoldsItsResources) {
    BuildingConfig farm, house;
    farm.building_type = BuildingTypeType::FARM;
    farm.production_config.production_add_list = {{"food", 6}};
    house.building_type = BuildingTypeType::LIVING;
    house.res_config.resource_add_list = {{"population", 5}};

    BuildingProductionBuffConfig buff;
    buff.limit_resource_list = {"food", "population"};
    EXPECT_TRUE(buff.HaveImpactOn(farm) && buff.HaveImpactOnDynamicOnly(farm));
    EXPECT_TRUE(buff.HaveImpactOn(house));
    EXPECT_FALSE(buff.HaveImpactOnDynamicOnly(house));
    buff.limit_building_type_list = {BuildingTypeType::LIVING};
    EXPECT_FALSE(buff.HaveImpactOn(farm));
    EXPECT_TRUE(BuildingProductionBuffConfig().HaveImpactOn(farm)) << "without limits it reaches all";
}

TEST(BuildingConfig, TellsTheLeastAndTheMostThatItCatches) {
    BuildingConfig building{.width = 3, .production_config = {.productivity_factor = Fix(0.25), .cover_width = 5}};
    EXPECT_EQ(building.GetBuildingResourceMinMax(), std::pair(0, 0));
    building.production_config.nr_catch = "productivity";
    EXPECT_EQ(building.GetBuildingResourceMinMax(), std::pair(3, 19));
    building.production_config.nr_catch = "nr_tree";
    EXPECT_EQ(building.GetBuildingResourceMinMax(), std::pair(1, 4));
}

TEST(LevelConfig, DrawsResourcesAroundTheirCounts) {
    const LevelConfig level{.res_keys = {"wood", "food", "ink"}, .res_counts = {10, 3, 0}};
    Random random;
    std::map<std::string, std::set<int>> drawn;
    for (int draw = 0; draw < 500; ++draw) {
        for (const auto& [key, count] : level.RandomResources(random)) drawn[key].insert(count);
    }
    EXPECT_THAT(drawn["wood"], testing::ElementsAre(8, 9, 10, 11, 12, 13, 14));
    EXPECT_THAT(drawn["food"], testing::ElementsAre(2, 3)) << "4.5 is rounded to the even 4";
    EXPECT_THAT(drawn["ink"], testing::ElementsAre(0));
}

}  // namespace rows_test
