#pragma once

#include <memory>
#include <vector>

#include "sim/core/controller_basic.h"
#include "sim/units/towers/weapons_launcher.h"

class BuildingLife;
class BuildingModel;
class GameTimer;

// Has a launcher for each tower of the town.
class TowerLaunchers : public ControllerBasic {
public:
    explicit TowerLaunchers(Scope& match);

    // Null unless the tile is the middle of a tower.
    const WeaponsLauncher* Find(TileIndex index) const;

    void OnTickEnd() override;
    void AddToHash(StateHash& hash) const override;

private:
    // Stores the tile, because the record of a removed building is gone when ON_REAL_REMOVE_BUILDING arrives.
    struct Entry {
        TileIndex index;
        std::unique_ptr<WeaponsLauncher> launcher;
    };

    void Add(TileIndex index);
    void Drop(TileIndex index);
    void OnLevelChanged(std::string_view towerKey);
    void RemoveSpentTraps();
    WeaponsLauncher* LauncherAt(TileIndex index) const;

    Scope& _match;
    const GameTimer& _timer;
    BuildingModel& _buildings;
    BuildingLife& _life;
    BuildingSearchClosestEnemySystem& _search;
    std::vector<Entry> _launchers;  // In the order in which the launchers were added.
};
