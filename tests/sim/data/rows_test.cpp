#include <gmock/gmock.h>

#include "sim/core/match_setup.h"
#include "sim/data/building_rows.h"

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

}  // namespace rows_test
