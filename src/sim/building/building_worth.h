#pragma once

#include <optional>

#include "sim/building/resource_controller.h"
#include "sim/map/map_model.h"

// What buildings cost, give and are worth. The costs are those of the local player.
class BuildingWorth {
public:
    explicit BuildingWorth(Scope& match);

    // The factor for what the building produces and gives at this place.
    Fix CalculateProductivityFactorByIndex(const BuildingConfig& config, TileIndex index) const;

    std::vector<ResourceKeyPair> GetBuildingCost(const BuildingConfig& config) const;

    // Returns the cost of the next level minus that of the present one, because the table has the total costs of each
    // level. Null at the highest level.
    std::optional<ResourceCost> GetBuildingUpgradeCostResource(const BuildingDao& building) const;

    // What changes if all these buildings are upgraded: first the resources that they give, then the daily production
    // that grows.
    std::vector<ResourceKeyPairDelta> GetBuildingUpgradeProfit(const std::vector<const BuildingDao*>& buildings) const;

    // The experience for a building itself, and for being next to others. Neighbours count when they are finished.
    int CalculateBuildingAddExp(const BuildingConfig& config, TileIndex index) const;
    int CalculateBuildingAddExp(const BuildingDao& building) const {
        return CalculateBuildingAddExp(*building.config, building.index);
    }
    int CalculateBuildingBorderingAddExp(const BuildingDao& building) const;

    // The experience that a planned building and its neighbours would give each other, if all were finished.
    struct NeighbourExp {
        int total = 0;
        std::vector<std::pair<TileIndex, int>> ofNeighbours;
    };
    NeighbourExp GetNeighbourExp(const BuildingConfig& config, TileIndex index) const;

    // What a building would produce daily at this place, or else what it would give once. Null if the place does not
    // matter, or if neither consists of exactly one resource.
    struct Yield {
        std::string resource;
        int count = 0;
        int byBuffs = 0;  // Not included in `count`.
        bool isDaily = false;
    };
    std::optional<Yield> GetYieldOfPlace(const BuildingConfig& config, TileIndex index) const;

private:
    struct SharedExp {
        int own = 0, ofNeighbour = 0;
    };
    SharedExp GetSharedExp(const BuildingConfig& config, TileIndex index, const BuildingDao& other) const;

    const MapModel& _land;
    const Table<BuffConfig>& _neighbourRules;
    const GameBuffController& _buffs;
    const BuildingModel& _buildings;
    const ResourceController& _economy;
};
