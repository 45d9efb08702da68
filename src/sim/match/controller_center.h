#pragma once

#include "sim/core/controller_basic.h"
#include "sim/math/vectord.h"

class BuildingController;
class BuildingLife;
class BuildingModel;
class BuildingPayments;
class Cues;
class MatchTables;
class PlacementRules;
class ResourceModel;
class SoldierController;
struct BuildingDao;

// Executes the players' orders for their towns. Each device takes resources only from its own player.
class ControllerCenter : public ControllerBasic {
public:
    explicit ControllerCenter(Scope& match);

private:
    void OnInputAddBuildings(int64_t playerId, int configId, const std::vector<TileIndex>& tiles);
    void OnInputRemoveNaturalResource(int64_t playerId, TileIndex index);

    // CarryOut calls these only for the player's own buildings and for shared ones.
    void UpgradeBuilding(int64_t playerId, BuildingDao& building);
    void RepairBuilding(int64_t playerId, BuildingDao& building);
    void RemoveBuilding(int64_t playerId, BuildingDao& building);
    void CutInLine(int64_t playerId, BuildingDao& building);

    using Order = void (ControllerCenter::*)(int64_t playerId, BuildingDao& building);
    void CarryOut(Order order, int64_t playerId, const std::vector<TileIndex>& buildings);
    void Refuse(int64_t playerId, const char* reason);

    const MatchTables& _tables;
    const SoldierController& _soldiers;
    const PlacementRules& _rules;
    BuildingModel& _buildings;
    BuildingController& _town;
    BuildingLife& _life;
    BuildingPayments& _payments;
    ResourceModel& _stock;
    Cues& _cues;
};
