#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "sim/core/resource_pair.h"

class Localization;
class MatchView;
class Scope;
struct BuildingConfig;

// What a building brings. `defence` is a wall's health, or the sight of a hall or a lookout.
struct BuildingGains {
    std::vector<ResourceKeyPair> once, daily, room, defence;
};
BuildingGains GetBuildingGains(const MatchView& match, const BuildingConfig& building);

// What an upgrade from `before` to `next` adds.
BuildingGains GetUpgradeGains(const MatchView& match, const BuildingConfig& before, const BuildingConfig& next);

// "6", or "1~18" if the amount depends on the place. `rate` is the factor from the town's buffs.
std::string AmountAtAnyPlace(const BuildingConfig& building, int count, Fix rate = 1);

// "Room: +100", with the icon of each resource; empty for a building that stores nothing.
std::string DescribeRoom(const Localization& texts, const BuildingGains& gains);

// The defence values with their icons. `sign` is "+" for the gains of an upgrade.
std::string DescribeDefence(const BuildingGains& gains, std::string_view sign = "");

// A building's costs, gains and storage room, one line each.
struct BuildingFigures {
    std::string takes, brings, room, effects;  // For an upgrade, the first three tell only what it adds.
};
BuildingFigures DescribeFigures(const Scope& scene, const BuildingConfig& building);
