#pragma once

#include "sim/core/tile_type.h"
#include "sim/math/vectord.h"

class Scope;

// Changes that only developers can make. They do nothing in a match with other players, and records don't contain them.
namespace MatchTrials {

// Removes or adds a natural resource. New resources need plain land. False if the tile can't be changed.
bool RemoveResource(Scope& match, TileIndex tile);
bool AddResource(Scope& match, TileIndex tile, TileType resource);

// Fires for the local player, without buffs.
void LaunchWeapon(Scope& match, int weaponId, Vector3d start, Vector3d target);

}  // namespace MatchTrials
