#include "sim/building/resource_model.h"

#include <gmock/gmock.h>

#include "sim/building/small_town.h"
#include "sim/building/test_town.h"

namespace resource_model_test {

using testing::ElementsAre;
using testing::IsEmpty;
using Changes = std::vector<ResourceKeyPair>;

Configurator Tables() {
    Configurator tables;
    tables.Set<ResourceConfig>({{.id = 0, .key = "people", .is_static = true},
                                {.id = 1, .key = "wood", .score = 2},
                                {.id = 2, .key = "ink", .score = 3}});
    tables.Set<Parameters>({{.MAX_EXPLORE_POINT_COUNT = 2}});
    std::vector<GameBuffConfig> buffs = {{.buff_key = "res_overdraft", .param = "0.5"}};
    for (GameBuffConfig& buff : buffs) buff.OnAfterDeserialize();
    tables.Set(std::move(buffs));
    return tables;
}

struct ResourceModelTest : testing::Test {
    TestTown town{Tables()};
    ResourceModel& stock = town.stock;
};

TEST_F(ResourceModelTest, GainsEndAtTheCapacityAndCostsDoNotEndAtZero) {
    const struct {
        const char* what;
        Changes changes;
        int people, wood;
    } steps[] = {
        {"no room yet", {{"wood", 10}, {"people", 5}}, 5, 0},
        {"unknown", {{"gold", 10}}, 5, 0},
        {"debts", {{"wood", -20}, {"people", -6}}, -1, -20},
    };
    for (const auto& [what, changes, people, wood] : steps) {
        stock.OnMakeResourceModification(changes);
        EXPECT_EQ(stock.GetResourceLeftByKey("people"), people) << what;
        EXPECT_EQ(stock.GetResourceLeftByKey("wood"), wood) << what;
    }
    stock.OnModifyResourceCapacity({{"wood", 100}});
    stock.OnMakeResourceModification({{"wood", 110}});
    stock.OnMakeResourceModification({{"wood", 50}});
    EXPECT_EQ(stock.GetResourceLeftByKey("wood"), 100);
    stock.OnModifyResourceCapacity({{"wood", 40}}, true);
    EXPECT_EQ(stock.GetResourceLeftByKey("wood"), 100) << "what is there stays until the next gain";
    stock.OnMakeResourceModificationStaticOnly({{"wood", -30}, {"people", -2}}, true);
    EXPECT_EQ(stock.GetResourceLeftByKey("wood"), 100);
    EXPECT_EQ(stock.GetResourceLeftByKey("people"), 1);
}

TEST_F(ResourceModelTest, TellsWhatIsLacking) {
    stock.OnModifyResourceCapacity({{"wood", 100}, {"ink", 100}});
    stock.OnMakeResourceModification({{"wood", 25}});
    EXPECT_FALSE(stock.CheckResourceListSatisfied({{"wood", -25}, {"ink", -10}, {"people", 4}}));
    EXPECT_FALSE(stock.CheckResourceListSatisfied({{"wood", -13}}, 2));
    EXPECT_TRUE(stock.CheckResourceListSatisfied({{"wood", -12}}, 2));
    EXPECT_TRUE(stock.CheckResourceListSatisfied({}));
}

TEST_F(ResourceModelTest, BuffsAllowAnOverdraft) {
    stock.OnModifyResourceCapacity({{"wood", 100}});
    town.Need<GameBuffController>().AddBuff(0);
    stock.OnMakeResourceModification({{"wood", -20}, {"people", -20}});
    EXPECT_EQ(stock.GetResourceLeftByKey("wood"), 30);
    EXPECT_EQ(stock.GetResourceLeftByKey("wood", false), -20);
    EXPECT_EQ(stock.GetResourceLeftByKey("people"), -20);
}

TEST_F(ResourceModelTest, CountsFreeBuildingsAndPoints) {
    stock.AddFreeBuilding("farm", -1);
    stock.AddFreeBuilding("farm", 2);
    stock.AddFreeBuilding("farm", -1);
    EXPECT_EQ(stock.GetFreeBuildingCountByKey("farm"), 1);
    stock.AddFreeBuilding("farm", -3);
    EXPECT_EQ(stock.GetFreeBuildingCountByKey("farm"), 0);

    stock.AddBuffPoint(4.5f);
    EXPECT_FALSE(stock.MinesBuffPoint(5));
    EXPECT_TRUE(stock.MinesBuffPoint(4.5f));
    EXPECT_EQ(stock.GetBuffPoint(), 0);

    for (int found = 0; found < 3; ++found) EXPECT_EQ(stock.RecordExplorePoint(), found < 2);
    EXPECT_EQ(stock.GetExplorePointCount(), 2);
}

TEST_F(ResourceModelTest, BeginsWithWhatTheMapHasReady) {
    MatchSetup setup;
    setup.predefinedSave.emplace().ResourcePredefineData = {{{.resource_id = 1, .count = 25}}, {{"ink", 3}}};
    TestTown ready(Tables(), setup);
    EXPECT_EQ(ready.stock.GetResourceLeftByKey("wood"), 25);
    EXPECT_EQ(ready.economy.GetResProductionSpeed("ink"), 3);
}

TEST_F(ResourceModelTest, GoesOnFromASaveWithAnotherTable) {
    stock.OnModifyResourceCapacity({{"wood", 100}, {"ink", 50}});
    stock.OnMakeResourceModification({{"wood", 60}, {"ink", 30}});
    const RunSave save = town.Save();
    EXPECT_EQ(TestTown(Tables(), {}, save).Hash().FullValue(), town.Hash().FullValue());

    Configurator tables = Tables();
    tables.Set<ResourceConfig>({{.id = 0, .key = "people", .is_static = true},
                                {.id = 1, .key = "wood"},
                                {.id = 2, .key = "ink"},
                                {.id = 3, .key = "iron"}});
    TestTown later(tables, {}, save);
    EXPECT_EQ(later.stock.GetResourceLeftByKey("ink"), 30);
    later.stock.OnModifyResourceCapacity({{"iron", 10}});
    later.stock.OnMakeResourceModification({{"iron", 7}});
    EXPECT_EQ(later.stock.GetResourceLeftByKey("iron"), 7);
}

TEST(ResourceModel, DevelopersHelpThemselves) {
    SmallTown town;
    town.stock.DebugAddResources(5);
    town.stock.DebugAddResource("wood", 1000);
    EXPECT_EQ(town.Left("people"), 15);
    EXPECT_EQ(town.Left("wood"), 500) << "as far as there is room";
    EXPECT_EQ(town.stock.GetBuffPoint(), 100);
}

}  // namespace resource_model_test
