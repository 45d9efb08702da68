#pragma once

#include "sim/building/resource_controller.h"
#include "sim/match/test_match.h"

// A match in which buildings are finished as soon as they are paid for.
struct TestTown : TestMatch {
    explicit TestTown(const Configurator& tables, MatchSetup setup = {}, RunSave save = {})
        : TestMatch(std::move(setup), std::move(save), tables) {
        Start();
    }

    const BuildingConfig& Config(std::string_view key) {
        return *Need<MatchTables>().Of(LocalPlayer).Get<BuildingConfig>().Find(key);
    }

    // Returns false if the player cannot pay.
    bool Build(std::string_view key, TileIndex index, Fix productivity = 1) {
        const BuildingConfig& config = Config(key);
        const auto& costs = config.res_config.resource_minus_list;
        if (!stock.CheckResourceListSatisfied(costs)) return false;
        stock.OnMakeResourceModification(costs);
        stock.AddResourceModificationUnit(index, config.production_config.production_mines_list);
        Finish(config, index, productivity);
        return true;
    }

    BuildingDao& Finish(const BuildingConfig& config, TileIndex index, Fix productivity = 1, int64_t playerId = 0) {
        BuildingDao& building = *Need<BuildingModel>().AddBuildingByConfig(config, playerId, index);
        economy.OnBuildingBuildFinished(building, productivity);
        return building;
    }

    ResourceController& economy = Need<ResourceController>();
    ResourceModel& stock = Need<ResourceModel>();
};
