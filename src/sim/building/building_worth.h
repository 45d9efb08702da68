#pragma once

#include <optional>

#include "sim/building/resource_controller.h"
#include "sim/map/map_model.h"

// What buildings cost, give and are worth. The costs are those of the local player.
class BuildingWorth {
public:
    explicit BuildingWorth(Scope& match);

    // How productive the building is at this place, as a factor. 1 if the land does not matter.
    Fix CalculateProductivityFactorByIndex(const BuildingConfig& config, TileIndex index) const;

    std::vector<ResourceKeyPair> GetBuildingCost(const BuildingConfig& config) const;

    // The next level's price minus the present one's. Null at the highest level.
    std::optional<ResourceCost> GetBuildingUpgradeCostResource(const BuildingDao& building) const;

    // The gain from upgrading all these buildings: first resources, then daily production.
    std::vector<ResourceKeyPairDelta> GetBuildingUpgradeProfit(const std::vector<const BuildingDao*>& buildings) const;

    // The experience that a building gives, without the bonus for neighbouring buildings.
    int CalculateBuildingAddExp(const BuildingConfig& config, TileIndex index) const;
    int CalculateBuildingAddExp(const BuildingDao& building) const {
        return CalculateBuildingAddExp(*building.config, building.index);
    }
    // The experience for being next to finished buildings.
    int CalculateBuildingBorderingAddExp(const BuildingDao& building) const;

    // The experience that a planned building and its neighbours would give each other.
    struct NeighbourExp {
        int total = 0;
        std::vector<std::pair<TileIndex, int>> ofNeighbours;
    };
    NeighbourExp GetNeighbourExp(const BuildingConfig& config, TileIndex index) const;

    // What a building would yield at a place.
    struct Yield {
        std::string resource;
        int count = 0;
        int byBuffs = 0;  // The extra amount from buffs, not included in `count`. 0 for a daily yield.
        bool isDaily = false;
    };
    // Null if the yield does not depend on the land, or is not a single resource.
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
