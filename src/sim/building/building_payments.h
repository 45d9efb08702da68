#pragma once

#include "sim/building/building_worth.h"

// What the local player pays for his buildings and gets back. He pays for what he orders. The rest does nothing for the
// buildings of others: each device keeps only its own player's stock.
class BuildingPayments {
public:
    explicit BuildingPayments(Scope& match);

    // A free build costs nothing, and at times a buff gives everything back. Neither has an upkeep then.
    void PayForBuilding(BuildingDao& building);
    void PayForUpgrade(BuildingDao& building);
    void PayForRepair(const BuildingDao& building);

    void OnUpgradeFinished(BuildingDao& building);
    void OnUpgradeLost(BuildingDao& building);

    // All that was paid for a building which nobody has begun; else what it occupies, such as people, and the part of
    // the rest that the map grants.
    std::vector<ResourceKeyPair> GetRefund(const BuildingDao& building) const;
    void GiveBack(const BuildingDao& building);  // A free build as well.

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
