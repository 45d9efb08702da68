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

// What the local player asks of his town: match.Need<BuildingRequests>(). A request is sent as a command if he can have
// it and pay for it; otherwise it is refused with a hint, and false.
class BuildingRequests {
public:
    explicit BuildingRequests(Scope& match);

    bool AddBuilding(const BuildingConfig& config, TileIndex index);
    bool AddWalls(const BuildingConfig& config, const std::vector<TileIndex>& tiles);
    bool UpgradeBuildings(const std::vector<TileIndex>& buildings);  // Of one kind.
    bool RepairBuildings(const std::vector<TileIndex>& buildings);
    bool RemoveBuildings(const std::vector<TileIndex>& buildings);
    bool RemoveNaturalResource(TileIndex index);

    // How many more he may order of a building that is granted one by one, less those on their way; -1: any number.
    int GetBuildingLeftCount(const BuildingConfig& config) const;

    // How many more cost him nothing.
    int CountFreeBuildings(const BuildingConfig& config) const;

    // False for a kind of tower of which he has no more in stock.
    bool HasTowerInStock(const BuildingConfig& config) const;

    // Whether he can pay for another one, beside all that he has just ordered, and may build it.
    bool IsBuildingCanBuildDetailed(const BuildingConfig& config) const;
    BuildingAvailability IsBuildingCanBuildSimplified(const BuildingConfig& config) const;  // Without free builds.

    // What he lacks to pay for so many more at once, those apart that are free for him.
    ResourceShortage GetShortage(const BuildingConfig& config, int count = 1) const;

    // Whether that many like this one can be upgraded now.
    BuildingUpgradeFailedReason CheckCanBuildingUpgradeReason(TileIndex building, int count = 1) const;
    bool CanHeadquarterLevelUp() const;

    // The building with those of its neighbours that a request for all covers: as many as he can pay for.
    std::vector<TileIndex> GetUpgradeAllBuildingList(TileIndex building) const;
    std::vector<TileIndex> GetRepairAllBuildingList(TileIndex building) const;
    std::vector<TileIndex> GetRemoveAllBuildingList(TileIndex building) const;

    // Whether to let him confirm an upgrade. He gets a hint when the headquarters has to wait for other players.
    bool AskUpgradeBuilding(TileIndex building);

    // The list for him to confirm. When it is empty he gets a hint.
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
