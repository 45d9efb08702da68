#pragma once

#include "sim/building/building_worth.h"

// Pays for the local player's orders, and refunds them. Never call PayForUpgrade or PayForRepair for other players.
class BuildingPayments {
public:
    explicit BuildingPayments(Scope& match);

    // Free buildings cost nothing, and a buff can return the whole price. In both cases, there is no upkeep.
    void PayForBuilding(BuildingDao& building);
    void PayForUpgrade(BuildingDao& building);
    void PayForRepair(const BuildingDao& building);

    void OnUpgradeFinished(BuildingDao& building);
    void OnUpgradeLost(BuildingDao& building);

    // The whole price if the construction has not begun. Otherwise the static resources and a share of the others,
    // which the map's settings define. A ruin gives back only the static resources.
    std::vector<ResourceKeyPair> GetRefund(const BuildingDao& building) const;
    void GiveBack(const BuildingDao& building);  // Also returns an unused free building.

private:
    void Pay(std::vector<ResourceKeyPair>& paid, const std::vector<ResourceKeyPair>& costs);

    const MatchSetup& _setup;
    const GameTimer& _timer;
    const GameBuffController& _buffs;
    const BuildingWorth& _worth;
    const Localization& _texts;
    ResourceModel& _stock;
    Cues& _cues;
    Fix _rateGivenBack;
};
