#include <fmt/format.h>
#include <gtest/gtest.h>

#include "sim/building/test_town.h"

// Ten days of a town with the game's own tables, as content/README.md tells them.

namespace {

using Plan = std::vector<std::vector<const char*>>;

Configurator GameTables() {
    Configurator tables;
    tables.Load(std::filesystem::path(DATA_DIR) / "Common.json");
    return tables;
}

// A modest place: the poorest soil, some trees, a few rocks.
Fix ProductivityOf(const BuildingProductionConfig& building) {
    const std::string& caught = building.nr_catch;
    const int covered = caught == "productivity" ? 25 : caught == "nr_tree" ? 12 : caught == "nr_stone" ? 6 : 1;
    return caught == "none" ? Fix::One : building.productivity_factor * covered;
}

void PrintLedger(int day, TestTown& town) {
    fmt::print("day {:>2}", day);
    for (const ResourceConfig& resource : town.Need<MatchTables>().Of(0).Get<ResourceConfig>()) {
        fmt::print("  {} {}/{} {:+}", resource.key, town.stock.GetResourceLeftByKey(resource.key),
                   town.stock.GetResourceCapacity(resource.key), town.economy.GetResProductionSpeed(resource.key));
    }
    fmt::print("\n");
}

// How many buildings of the plan the town cannot pay for.
int Play(TestTown& town, const Plan& days) {
    int refusals = 0, place = 0;
    town.Finish(town.Config("headquarter_0"), {100, 100});
    for (const auto& buildings : days) {
        for (const char* key : buildings) {
            ++place;
            const bool isBuilt = town.Build(key, {100 + 5 * (place % 7), 105 + 5 * (place / 7)},
                                            ProductivityOf(town.Config(key).production_config));
            refusals += !isBuilt;
        }
        town.RunDays(1);
        PrintLedger(int(&buildings - days.data()) + 1, town);
    }
    return refusals;
}

TEST(Ledger, ASensiblePlayerCanPayForTwentyBuildings) {
    TestTown town(GameTables());
    EXPECT_EQ(Play(town, {{"lumber_camp_0", "farm_0", "house_0", "lumber_camp_0"},
                          {"house_0", "house_0"},
                          {"quarry_0", "lumber_camp_0"},
                          {"house_0", "house_0"},
                          {"farm_0", "wall_0", "wall_0"},
                          {"storehouse_0", "house_0"},
                          {"library_0"},
                          {"quarry_0", "house_0"},
                          {"barracks_0"},
                          {"lumber_camp_0", "house_0", "wall_0"}}),
              0);
}

TEST(Ledger, ACarelessOneCannot) {
    TestTown town(GameTables());
    EXPECT_GE(Play(town, {{"house_0", "house_0", "house_0", "storehouse_0", "house_0"},
                          {"barracks_0"},
                          {"library_0"},
                          {"house_0"},
                          {"barracks_0"}}),
              2)
        << "homes and halls first, and nobody cuts wood";
}

}  // namespace
