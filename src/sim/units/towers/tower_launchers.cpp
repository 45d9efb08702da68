#include "sim/units/towers/tower_launchers.h"

#include <algorithm>

#include "engine/base/guarded.h"
#include "sim/building/building_events.h"
#include "sim/building/building_life.h"
#include "sim/building/building_model.h"
#include "sim/ecs/towers/building_search_closest_enemy_system.h"
#include "sim/units/soldiers/army_events.h"

TowerLaunchers::TowerLaunchers(Scope& match)
    : ControllerBasic(match),
      _match(match),
      _timer(match.Need<GameTimer>()),
      _buildings(match.Need<BuildingModel>()),
      _life(match.Need<BuildingLife>()),
      _search(match.Need<BuildingSearchClosestEnemySystem>()) {
    for (const auto& building : _buildings.GetBuildingList()) Add(building->index);

    ListenEvent<ON_ADD_BUILDING>([this](const BuildingArg& added) { Add(added.index); });
    ListenEvent<ON_REAL_REMOVE_BUILDING>([this](const BuildingArg& removed) { Drop(removed.index); });
    ListenEvent<ON_BUILDING_FINISH>([this](const OnBuildingFinishArg& finished) {
        if (!finished.IsUpgrade) return;
        Drop(finished.index);
        Add(finished.index);
    });
    ListenEvent<ON_DEFENCE_TOWER_LEVEL_CHANGED>([this](const auto& towers) { OnLevelChanged(towers.key); });
    ListenEvent<ON_TOWER_STRUCK>([this](TileIndex index) {
        if (WeaponsLauncher* launcher = LauncherAt(index)) launcher->OnHurt();
    });
}

const WeaponsLauncher* TowerLaunchers::Find(TileIndex index) const { return LauncherAt(index); }

WeaponsLauncher* TowerLaunchers::LauncherAt(TileIndex index) const {
    const auto entry = std::ranges::find(_launchers, index, &Entry::index);
    return entry == _launchers.end() ? nullptr : entry->launcher.get();
}

void TowerLaunchers::Add(TileIndex index) {
    BuildingDao* building = _buildings.GetBuildingDaoByIndex(index);
    if (building && building->config->building_type == BuildingTypeType::ATTACK)
        _launchers.push_back({index, std::make_unique<WeaponsLauncher>(_match, *building)});
}

void TowerLaunchers::Drop(TileIndex index) {
    if (std::erase_if(_launchers, [index](const Entry& entry) { return entry.index == index; }) > 0)
        _search.RemoveDetectBuilding(MapAlgorithms::GetTileIdByIndex(index));
}

void TowerLaunchers::OnLevelChanged(std::string_view towerKey) {
    for (const auto& [index, launcher] : _launchers) {
        if (launcher->Building().config->key == towerKey) launcher->InitConfig();
    }
}

void TowerLaunchers::OnTickEnd() {
    const Fix now = _timer.CurrentTime();
    for (const Entry& entry : _launchers)
        Guarded(typeid(WeaponsLauncher), [&] { entry.launcher->OnScaledUpdate(now); });
    RemoveSpentTraps();
}

void TowerLaunchers::RemoveSpentTraps() {
    for (size_t place = _launchers.size(); place-- > 0;) {
        const Entry& entry = _launchers[place];
        if (entry.launcher->IsSpent()) _life.Remove(*_buildings.GetBuildingDaoByIndex(entry.index));
    }
}

void TowerLaunchers::AddToHash(StateHash& hash) const {
    for (const Entry& entry : _launchers) entry.launcher->AddToHash(hash);
}
