#pragma once

#include "sim/building/building_worth.h"

// Pays for the local player's orders, and refunds them.
class BuildingPayments {
public:
    explicit BuildingPayments(Scope& match);

    // Uses up a free building if the player has one.
    void PayForBuilding(BuildingDao& building);
    void PayForUpgrade(BuildingDao& building);       // Only call this for the local player.
    void PayForRepair(const BuildingDao& building);  // Only call this for the local player.

    void OnUpgradeFinished(BuildingDao& building);
    void OnUpgradeLost(BuildingDao& building);

    // Before the construction begins, the refund is all that was paid.
    std::vector<ResourceKeyPair> GetRefund(const BuildingDao& building) const;
    // Pays the refund. A free building can be placed again if its construction had not begun.
    void GiveBack(const BuildingDao& building);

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
