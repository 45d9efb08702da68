#pragma once

#include <memory>
#include <vector>

#include "sim/core/controller_basic.h"
#include "sim/units/towers/weapons_launcher.h"

class BuildingLife;
class BuildingModel;
class GameTimer;

// Gives each tower of the town its launcher for as long as it stands. They act when what the units did in the last tick
// has taken effect, so that their weapons fly in this tick's passes.
class TowerLaunchers : public ControllerBasic {
public:
    explicit TowerLaunchers(Scope& match);

    // Null when no tower has its middle on that tile.
    const WeaponsLauncher* Find(TileIndex index) const;

    void OnTickEnd() override;
    void AddToHash(StateHash& hash) const override;

private:
    // A removed building's record is gone by the time that anyone hears of it.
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
    std::vector<Entry> _launchers;  // In the order in which the towers came.
};
