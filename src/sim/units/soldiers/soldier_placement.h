#pragma once

#include <functional>
#include <optional>
#include <span>
#include <vector>

#include "sim/units/soldiers/army_records.h"

class BuildingModel;
class MapController;
class Navigation;
class Scope;
class SoldierBehaviourSystem;
class SoldierModel;
struct MapGrid;
struct MatchSetup;

// Sends new soldiers to free ground. Only their owner's device chooses the places, and sends them as commands.
class SoldierPlacement {
public:
    explicit SoldierPlacement(Scope& match);

    // Sends the group to a block near the headquarters. Soldiers without a free place stay where they are.
    void InitSetPositionsForSoldierGroup(const SoldierGroupDao& group);

    // Sends each new soldier next to the other soldiers of his group, if these have received a place.
    void CheckIfShouldSetSoldierTarget(const SoldierGroupDao& group, std::span<SoldierDao* const> newcomers);
    bool IsSoldierGroupHasPatrolTarget(const SoldierGroupDao& group) const;

    // Returns the tiles that soldiers who set out cannot take: the destinations of the player's other soldiers, and the
    // corners between four walls. `isSettingOut` tells which soldiers set out.
    using Tiles = std::vector<TileIndex>;
    using IsSettingOut = std::function<bool(const SoldierDao&)>;
    static Tiles FindObstacles(const SoldierModel& army, const BuildingModel& town, int64_t playerId,
                               const IsSettingOut& isSettingOut);

private:
    std::optional<TileIndex> FindStartTile(const Tiles& obstacles) const;
    Tiles FindCandidates(const Tiles& taken) const;
    std::optional<TileIndex> Choose(Tiles candidates, const Tiles& taken, int width) const;
    int Weight(TileIndex tile) const;

    const MatchSetup& _setup;
    const MapGrid& _grid;
    const MapController& _map;
    const Navigation& _navigation;
    const BuildingModel& _buildings;
    const SoldierModel& _model;
    SoldierBehaviourSystem& _entities;
};
