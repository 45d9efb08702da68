#pragma once

#include "sim/building/building_controller.h"
#include "sim/building/building_events.h"
#include "sim/building/building_life.h"
#include "sim/building/building_payments.h"
#include "sim/building/building_worth.h"
#include "sim/match/test_match.h"

// Tables for towns in tests. Most buildings cost wood, and provide or occupy people.
struct SmallTownTables : Configurator {
    enum BuildingId { Hall, Hall2, House, House2, Farm, Farm2, Wall, Tower, Well };

    SmallTownTables() {
        using enum BuildingTypeType;
        Set<ResourceConfig>({{.id = 0, .key = "people", .is_static = true},
                             {.id = 1, .key = "wood"},
                             {.id = 2, .key = "food"},
                             {.id = 3, .key = "ink"}});
        buildings = {
            Building("headquarter_1", HEADQUARTER, 2, {{"people", 10}, {"wood", 100}, {"ink", 50}}, {{"food", 20}}),
            Building("headquarter_2", HEADQUARTER, 2, {{"people", 20}, {"wood", -50}}, {{"food", 30}}),
            Building("house_0", LIVING, 2, {{"people", 5}, {"wood", -10}}, {{"food", -1}}),
            Building("house_1", LIVING, 2, {{"people", 9}, {"wood", -30}}, {{"food", -3}}),
            Building("farmland_0", FARM, 3, {{"people", -2}, {"wood", -7}}, {{"food", 4}}),
            Building("farmland_1", FARM, 3, {{"people", -3}, {"wood", -20}}, {{"food", 6}}),
            Building("wall", WALL, 1, {{"wood", -2}}, {}),
            Building("tower", ATTACK, 2, {}, {}),
            Building("well", AURA, 2, {{"wood", -5}}, {{"ink", 1}}),
        };
        for (const int id : {Hall, House, Farm}) buildings[size_t(id)].next = id + 1;
        buildings[Hall].cap_config.capacity_modification_list = {{"wood", 500}, {"food", 500}, {"ink", 500}};
        buildings[Hall2].cap_config = buildings[Hall].cap_config;
        Set<DefenceTowerConfig>({{.building_key = "tower", .tag_1 = "watch"}});
        Set<Parameters>({{.BUILDING_REPAIR_SPEED = Fix(0.05), .BUILDING_AUTO_REBORN_TIME = 5}});
    }

    // Copies `buildings` into the tables. SmallTown calls this by itself.
    SmallTownTables& Finish() {
        for (BuildingConfig& building : buildings) {
            building.res_config.OnAfterDeserialize();
            building.production_config.OnAfterDeserialize();
        }
        Set(buildings);
        return *this;
    }

    std::vector<BuildingConfig> buildings;

private:
    BuildingConfig Building(std::string key, BuildingTypeType type, int width, std::vector<ResourceKeyPair> costs,
                            std::vector<ResourceKeyPair> production) {
        return {.id = _nextId++,
                .key = std::move(key),
                .build_duration = 2,
                .building_type = type,
                .width = width,
                .health_max = 100,
                .res_config = {.resource_modification_list = std::move(costs), .repair_resource_list = {{"wood", -3}}},
                .production_config = {.resource_production_list = std::move(production)}};
    }
    int _nextId = 0;
};

// A match on an open meadow, with an intact headquarters in the middle.
struct SmallTown : TestMatch {
    explicit SmallTown(SmallTownTables tables = {}, MatchSetup setup = {}, RunSave save = {}, int workers = 1)
        : TestMatch(std::move(setup), std::move(save), tables.Finish(), workers) {
        std::ranges::fill(Need<MapGrid>().state.Values(), TileState::Unlocked);
        Start();
        if (BuildingDao& headquarter = At({0, 0}); headquarter.damaged) Need<BuildingLife>().Recover(headquarter);
        Need<GameTimer>().SetTimeFreeze(false);
    }

    // Offsets start at the headquarters.
    TileIndex Tile(TileIndex offset) const { return Need<MapController>().GetMapCenter() + offset; }
    BuildingDao* Find(TileIndex offset) { return buildings.GetBuildingDaoByIndex(Tile(offset)); }
    BuildingDao& At(TileIndex offset) { return *Find(offset); }
    const BuildingConfig& Config(int id) { return *Need<MatchTables>().Of(LocalPlayer).Get<BuildingConfig>().At(id); }

    // Places a finished building without a cost.
    BuildingDao& Put(int id, TileIndex offset) {
        return Need<BuildingLife>().Add(Config(id), Need<MatchSetup>().localPlayerId, Tile(offset), true);
    }

    // Sends a command as the player would, and runs the tick in which it arrives.
    template <typename Command>
    void Order(Command command) {
        Need<Commands>().Send(std::move(command));
        Run(1);
    }
    void Build(int id, TileIndex offset) { Order(AddBuilding{.configId = id, .index = Tile(offset)}); }

    int Left(std::string_view key) { return stock.GetResourceLeftByKey(key, false); }

    BuildingModel& buildings = Need<BuildingModel>();
    ResourceModel& stock = Need<ResourceModel>();
};
