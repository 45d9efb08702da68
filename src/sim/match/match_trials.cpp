#include "sim/match/match_trials.h"

#include "sim/building/building_model.h"
#include "sim/core/match_setup.h"
#include "sim/ecs/weapons/weapon_motion_system.h"
#include "sim/map/map_grid.h"
#include "sim/map/map_model.h"

namespace MatchTrials {
namespace {

bool IsPlayedAlone(const Scope& match) { return !match.Need<MatchSetup>().IsRemoteServer(); }

bool IsOpenToTrials(Scope& match, TileIndex tile) {
    const auto& land = match.Need<MapGrid>();
    return IsPlayedAlone(match) && land.terrain.Contains(tile) && land.building[tile] == -1 && land.road[tile] == -1 &&
           !match.Need<BuildingModel>().GetRemovableNrResourceByIndex(tile);
}

}  // namespace

bool RemoveResource(Scope& match, TileIndex tile) {
    auto& land = match.Need<MapModel>();
    if (!IsOpenToTrials(match, tile) || !land.GetNrConfigByIndex(tile)) return false;
    land.RemoveNrResourceByIndex(tile);
    return true;
}

bool AddResource(Scope& match, TileIndex tile, TileType resource) {
    if (!IsOpenToTrials(match, tile) || match.Need<MapGrid>().terrain[tile] != TileType::LAND) return false;
    match.Need<MapModel>().AddNrResourceByIndex(tile, resource);
    return true;
}

void LaunchWeapon(Scope& match, int weaponId, Vector3d start, Vector3d target) {
    if (!IsPlayedAlone(match)) return;
    const AddWeaponInfo launch = {.StartPosition = start,
                                  .TargetPosition = target,
                                  .WeaponSource = {.PlayerId = match.Need<MatchSetup>().localPlayerId}};
    match.Need<WeaponMotionSystem>().AddWeaponById(weaponId, launch);
}

}  // namespace MatchTrials
