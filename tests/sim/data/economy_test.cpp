/*
 * Plays the opening days of a town on the shipped Common.json to check that its prices and yields
 * suit a sensible player and punish a careless one. Refusals feeds a plan, one list of buildings
 * per day, to a Ledger and counts those the town could not pay for. Buildings of a day are paid
 * from the stock as it stands, and only then does EndDay add the production.
 */
#include <gtest/gtest.h>

#include <map>

#include "sim/data/all_rows.h"
#include "sim/data/configurator.h"

namespace {

// The ledger of a town: what its buildings cost, give and make, settled once a day. Building takes no time here.
class Ledger {
public:
    // Static resources begin with room for 9999, others with none until a building brings some.
    // The building in row 0 is there from the start and costs nothing.
    explicit Ledger(const Configurator& tables) : _tables(tables) {
        for (const ResourceConfig& resource : tables.Get<ResourceConfig>()) {
            if (resource.is_static) _capacity[resource.key] = 9999;
        }
        Add(*tables.Get<BuildingConfig>().At(0));
    }

    // False when the town cannot pay for it.
    bool Build(const char* key) {
        const BuildingConfig& building = *_tables.Get<BuildingConfig>().Find(key);
        // Costs are negative counts: with -30 and a stock of 20, 20 < 30 refuses. All costs are
        // checked before the first is taken, so a refusal leaves the stock untouched.
        for (const ResourceKeyPair& cost : building.res_config.resource_minus_list) {
            if (_stock[cost.key] < -cost.count) return false;
        }
        for (const ResourceKeyPair& cost : building.res_config.resource_minus_list) _stock[cost.key] += cost.count;
        Add(building);
        return true;
    }

    void EndDay() {
        for (const auto& [key, count] : _production) Gain(key, count);
    }

private:
    void Add(const BuildingConfig& building) {
        // Room comes before the gains, because Gain cuts at the capacity and would lose what a
        // building brings for its own new room.
        for (const ResourceKeyPair& room : building.cap_config.capacity_modification_list)
            _capacity[room.key] += room.count;
        for (const ResourceKeyPair& gain : building.res_config.resource_add_list) Gain(gain.key, gain.count);
        const BuildingProductionConfig& production = building.production_config;
        for (const ResourceKeyPair& made : production.production_add_list)
            _production[made.key] +=
                Mathd::CeilToInt(Covered(production.nr_catch) * production.productivity_factor * made.count);
        // The counts are negative here, so this lowers the daily sum.
        for (const ResourceKeyPair& used : production.production_mines_list) _production[used.key] += used.count;
    }

    // A modest place: the poorest soil, some trees, a few rocks.
    static Fix Covered(const std::string& caught) {
        return caught == "productivity" ? 25 : caught == "nr_tree" ? 12 : caught == "nr_stone" ? 6 : 1;
    }

    // A resource without an entry has capacity 0, so gains of it vanish.
    void Gain(const std::string& key, int count) { _stock[key] = std::min(_stock[key] + count, _capacity[key]); }

    // Held by reference, so the tables must outlive the ledger; Refusals declares them first.
    const Configurator& _tables;
    std::map<std::string, int> _stock, _capacity, _production;
};

using Plan = std::vector<std::vector<const char*>>;

int Refusals(const Plan& days) {
    Configurator tables;
    tables.Load(std::filesystem::path(DATA_DIR) / "Common.json");
    Ledger town(tables);
    int refusals = 0;
    for (const auto& day : days) {
        // A refused building is skipped and not tried again on a later day.
        for (const char* building : day) refusals += !town.Build(building);
        town.EndDay();
    }
    return refusals;
}

// The first ten days, as content/README.md tells them.
TEST(Economy, PaysForTwentyBuildingsOfASensiblePlayer) {
    EXPECT_EQ(Refusals({{"lumber_camp_0", "farm_0", "house_0", "lumber_camp_0"},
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

TEST(Economy, RefusesACarelessOne) {
    // A lower bound is enough, since the exact number of refusals may shift with the prices.
    EXPECT_GE(Refusals({{"house_0", "house_0", "house_0", "storehouse_0", "house_0"},
                        {"barracks_0"},
                        {"library_0"},
                        {"house_0"},
                        {"barracks_0"}}),
              2)
        << "homes and halls first, and nobody cuts wood";
}

}  // namespace
