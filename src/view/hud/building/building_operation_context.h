#pragma once

#include <string_view>
#include <vector>

#include "sim/match/building_requests.h"
#include "sim/match/order_balances.h"

// An operation that the player confirms in BuildingModifyView.
struct BuildingOperationContext {
    std::string_view textKeys;  // The common prefix of the keys of its title, description and lists.
    bool showObtain = false;
    bool showModify = false;           // If true, the panel lists the gains of an upgrade.
    bool shouldCheckResource = false;  // If false, the player can always confirm.

    ResourceBalance (OrderBalances::*balance)(const std::vector<TileIndex>& buildings) const;
    bool (BuildingRequests::*order)(const std::vector<TileIndex>& buildings);
};

inline constexpr BuildingOperationContext BuildingRemoveContext = {
    .textKeys = "building_modify_view_remove_",
    .showObtain = true,
    .balance = &OrderBalances::OfRemoving,
    .order = &BuildingRequests::RemoveBuildings,
};
inline constexpr BuildingOperationContext BuildingUpgradeContext = {
    .textKeys = "building_modify_view_upgrade_",
    .showModify = true,
    .shouldCheckResource = true,
    .balance = &OrderBalances::OfUpgrading,
    .order = &BuildingRequests::UpgradeBuildings,
};
inline constexpr BuildingOperationContext BuildingRepairContext = {
    .textKeys = "building_modify_view_repair_",
    .showObtain = true,
    .shouldCheckResource = true,
    .balance = &OrderBalances::OfRepairing,
    .order = &BuildingRequests::RepairBuildings,
};
