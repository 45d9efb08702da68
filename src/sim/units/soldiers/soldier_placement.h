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

// Sends new soldiers to their places.
class SoldierPlacement {
public:
    explicit SoldierPlacement(Scope& match);

    // Sends the group's soldiers to places near the headquarters.
    void InitSetPositionsForSoldierGroup(const SoldierGroupDao& group);

    // Sends the new soldiers to places near their group. Does nothing if the group has no place yet.
    void CheckIfShouldSetSoldierTarget(const SoldierGroupDao& group, std::span<SoldierDao* const> newcomers);
    bool IsSoldierGroupHasPatrolTarget(const SoldierGroupDao& group) const;

    // Returns the target tiles of the player's soldiers, except those who are setting out. Also returns the corners
    // where four walls meet.
    using Tiles = std::vector<TileIndex>;
    using IsSettingOut = std::function<bool(const SoldierDao&)>;
    static Tiles FindObstacles(const SoldierModel& army, const BuildingModel& town, int64_t playerId,
                               const IsSettingOut& isSettingOut);

private:
    std::optional<TileIndex> FindStartTile(TileIndex center, const Tiles& obstacles) const;
    Tiles FindCandidates(const Tiles& taken) const;
    std::optional<TileIndex> Choose(Tiles candidates, const Tiles& taken, int width) const;
    int Weight(TileIndex tile) const;

    const MapGrid& _grid;
    const MapController& _map;
    const Navigation& _navigation;
    const BuildingModel& _buildings;
    const SoldierModel& _model;
    SoldierBehaviourSystem& _entities;
};
