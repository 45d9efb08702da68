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

// Gains above 0 and costs below: at once, and in each game day.
struct ResourceBalance {
    std::vector<ResourceKeyPair> stock, perDay;
};

// What an order for some of his buildings changes for the local player, to be shown before he gives it:
// match.Need<OrderBalances>().
class OrderBalances {
public:
    explicit OrderBalances(Scope& match);

    ResourceBalance OfRemoving(const std::vector<TileIndex>& buildings) const;
    ResourceBalance OfUpgrading(const std::vector<TileIndex>& buildings) const;  // Only what it costs.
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
