#pragma once

#include "sim/core/tile_type.h"
#include "sim/math/vectord.h"

class Scope;

// Changes that developers make to a running match. Replays do not contain them. In matches with other players, they do
// nothing.
namespace MatchTrials {

// These return false if the tile can't be changed. New resources need plain land.
bool RemoveResource(Scope& match, TileIndex tile);
bool AddResource(Scope& match, TileIndex tile, TileType resource);

// Fires for the local player, without buffs.
void LaunchWeapon(Scope& match, int weaponId, Vector3d start, Vector3d target);

}  // namespace MatchTrials
