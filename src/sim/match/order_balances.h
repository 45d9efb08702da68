#pragma once

#include <vector>

#include "sim/core/resource_pair.h"
#include "sim/math/vectord.h"

class BuildingModel;
class BuildingPayments;
class BuildingWorth;
class LevelUpController;
class ResourceController;
class Scope;

// Gains are positive, costs negative. `stock` lists one-time changes, `perDay` the changes on each game day.
struct ResourceBalance {
    std::vector<ResourceKeyPair> stock, perDay;
};

// How removing, upgrading or repairing buildings would change the local player's resources.
class OrderBalances {
public:
    explicit OrderBalances(Scope& match);

    ResourceBalance OfRemoving(const std::vector<TileIndex>& buildings) const;
    ResourceBalance OfUpgrading(const std::vector<TileIndex>& buildings) const;  // Only the costs.
    ResourceBalance OfRepairing(const std::vector<TileIndex>& buildings) const;

private:
    template <typename Count>
    ResourceBalance Sum(const std::vector<TileIndex>& buildings, Count count) const;

    const BuildingModel& _buildings;
    const BuildingWorth& _worth;
    const BuildingPayments& _payments;
    const ResourceController& _economy;
    const LevelUpController& _experience;
};
