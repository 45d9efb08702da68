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

// Sends soldiers who have just been born to free ground. Only their owner's device looks for it; its orders reach all
// with the next frame.
class SoldierPlacement {
public:
    explicit SoldierPlacement(Scope& match);

    // In a block near the headquarters. Those for whom there is no room stay where they are.
    void InitSetPositionsForSoldierGroup(const SoldierGroupDao& group);

    // Each beside the others of the group, if those have places.
    void CheckIfShouldSetSoldierTarget(const SoldierGroupDao& group, std::span<SoldierDao* const> newcomers);
    bool IsSoldierGroupHasPatrolTarget(const SoldierGroupDao& group) const;

    // Places that are taken: the places of the player's soldiers who stay, and the corners that have a
    // wall on every side.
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
