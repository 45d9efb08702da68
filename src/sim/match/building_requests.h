#pragma once

#include <vector>

#include "sim/building/sent_orders.h"

class BuildingController;
class BuildingModel;
class BuildingWorth;
class Cues;
class LabController;
class PlacementRules;
class ResourceModel;
class Scope;
class SoldierController;
struct BuildingConfig;
struct BuildingDao;
struct MatchSetup;

enum class BuildingUpgradeFailedReason : int {
    OK,
    DAMAGED,
    WRONG_STATE,
    ALREADY_MAX,
    NOT_UNLOCKED,
    COST_NOT_ENOUGH,
    OTHER_PLAYER_NOT_UNLOCK,
    NOT_SELF_BUILDING,
};

enum class BuildingAvailability : int { Available = 0, LacksStock = -1, LacksProduction = -2, NotResearched = -3 };

// The local player's requests for his town. Invalid requests return false and send nothing.
class BuildingRequests {
public:
    explicit BuildingRequests(Scope& match);

    bool AddBuilding(const BuildingConfig& config, TileIndex index);
    bool AddWalls(const BuildingConfig& config, const std::vector<TileIndex>& tiles);
    bool UpgradeBuildings(const std::vector<TileIndex>& buildings);  // They must be of the same kind and level.
    bool RepairBuildings(const std::vector<TileIndex>& buildings);
    bool RemoveBuildings(const std::vector<TileIndex>& buildings);
    bool RemoveNaturalResource(TileIndex index);

    // How many more buildings of this kind the player can order. -1: no limit.
    int GetBuildingLeftCount(const BuildingConfig& config) const;

    int CountFreeBuildings(const BuildingConfig& config) const;

    // False if the building is one of the player's towers and out of stock.
    bool HasTowerInStock(const BuildingConfig& config) const;

    // Whether the player may build one more, and can pay for it.
    bool IsBuildingCanBuildDetailed(const BuildingConfig& config) const;
    // Checks the full price, even if the player has a free building of this kind.
    BuildingAvailability IsBuildingCanBuildSimplified(const BuildingConfig& config) const;

    // The resources that are missing to order `count` buildings at once. Free buildings cost nothing.
    ResourceShortage GetShortage(const BuildingConfig& config, int count = 1) const;

    // Why `count` buildings like this one can't be upgraded now, or OK.
    BuildingUpgradeFailedReason CheckCanBuildingUpgradeReason(TileIndex building, int count = 1) const;
    bool CanHeadquarterLevelUp() const;

    // These return the buildings for one request, chosen from `building` and connected ones of its kind.
    std::vector<TileIndex> GetUpgradeAllBuildingList(TileIndex building) const;
    std::vector<TileIndex> GetRepairAllBuildingList(TileIndex building) const;
    std::vector<TileIndex> GetRemoveAllBuildingList(TileIndex building) const;

    // Whether to ask the player to confirm the upgrade. Shows a hint if the headquarters must wait for other players.
    bool AskUpgradeBuilding(TileIndex building);

    // Like GetRepairAllBuildingList, but shows a hint if the list is empty.
    std::vector<TileIndex> AskRepairAllBuildings(TileIndex building);

private:
    template <typename Command>
    bool OrderBuildings(Command command, const BuildingConfig& config, int count);
    bool SendUpgrades(const std::vector<TileIndex>& buildings);
    bool Refuse(const char* reason) const;
    ResourceCost GetCost(const BuildingConfig& config) const;
    bool CanPayForUpgrades(const BuildingDao& building, int count) const;
    bool IsOwn(const BuildingDao* building) const;

    const MatchSetup& _setup;
    const BuildingModel& _buildings;
    const BuildingController& _town;
    const BuildingWorth& _worth;
    const PlacementRules& _rules;
    const LabController& _lab;
    const SoldierController& _soldiers;
    const ResourceModel& _stock;
    SentOrders& _orders;
    Commands& _commands;
    Cues& _cues;
};
