#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "sim/core/resource_pair.h"

class Localization;
class MatchView;
class Scope;
struct BuildingConfig;

// What a kind of building brings: once and for all, each day, as room for so much more, and what tells in a fight: how
// much a wall bears, and how far a lookout sees.
struct BuildingGains {
    std::vector<ResourceKeyPair> once, daily, room, defence;
};
BuildingGains GetBuildingGains(const MatchView& match, const BuildingConfig& building);

// What a higher level brings on top of the one before.
BuildingGains GetUpgradeGains(const MatchView& match, const BuildingConfig& before, const BuildingConfig& next);

// "6", or "1~18" for a building that brings more at a better place; `rate` is what the town's buffs make of it.
std::string AmountAtAnyPlace(const BuildingConfig& building, int count, Fix rate = 1);

// "Room: +100 wood"; empty for a building that stores nothing.
std::string DescribeRoom(const Localization& texts, const BuildingGains& gains);

// Each with its icon; `sign` is "+" for what a higher level adds.
std::string DescribeDefence(const BuildingGains& gains, std::string_view sign = "");

// What a building takes and brings, and the room that it has, a line each. For a higher level: what it adds to the one
// before. `effects` alone is always complete: a line for each of the building's buffs.
struct BuildingFigures {
    std::string takes, brings, room, effects;
};
BuildingFigures DescribeFigures(const Scope& scene, const BuildingConfig& building);
