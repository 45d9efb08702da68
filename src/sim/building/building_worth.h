#pragma once

#include <optional>

#include "sim/building/resource_controller.h"
#include "sim/map/map_model.h"

// What buildings cost, bring and are worth, for decisions and to be shown: match.Need<BuildingWorth>(). Costs are the
// local player's.
class BuildingWorth {
public:
    explicit BuildingWorth(Scope& match);

    // How good a place is for a building: the factor of what it makes and gives there.
    Fix CalculateProductivityFactorByIndex(const BuildingConfig& config, TileIndex index) const;

    std::vector<ResourceKeyPair> GetBuildingCost(const BuildingConfig& config) const;

    // Costs are totals, so an upgrade costs the difference of two levels, and changes the upkeep by theirs. Nullopt at
    // the highest level.
    std::optional<ResourceCost> GetBuildingUpgradeCostResource(const BuildingDao& building) const;

    // What upgrading them all changes: first what they hold, then what they make in a day.
    std::vector<ResourceKeyPairDelta> GetBuildingUpgradeProfit(const std::vector<const BuildingDao*>& buildings) const;

    // The experience that a building is worth by itself and by its neighbours. A neighbour that is only ordered brings
    // its share when it is finished.
    int CalculateBuildingAddExp(const BuildingConfig& config, TileIndex index) const;
    int CalculateBuildingAddExp(const BuildingDao& building) const {
        return CalculateBuildingAddExp(*building.config, building.index);
    }
    int CalculateBuildingBorderingAddExp(const BuildingDao& building) const;

    // What a building would earn at a place by its neighbours, and they by it, once all of them are finished.
    struct NeighbourExp {
        int total = 0;
        std::vector<std::pair<TileIndex, int>> ofNeighbours;
    };
    NeighbourExp GetNeighbourExp(const BuildingConfig& config, TileIndex index) const;

    // What a building that lives off its place would bring there: in a day, or once and for all. Nullopt for others,
    // and for those that bring several things.
    struct Yield {
        std::string resource;
        int count = 0;
        int byBuffs = 0;  // On top.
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
