#pragma once

#include "sim/core/tile_type.h"
#include "sim/math/vectord.h"

class Scope;

// For developers: what no player can do to a match. One with others ignores it, and a recording does not have it.
// EnemyTrials brings enemies.
namespace MatchTrials {

// What grows on a tile goes, or comes up on plain land. False where that changes nothing: off the map, under a
// building, or where a worker is to clear the tile.
bool RemoveResource(Scope& match, TileIndex tile);
bool AddResource(Scope& match, TileIndex tile, TileType resource);

// In the local player's name, without buffs.
void LaunchWeapon(Scope& match, int weaponId, Vector3d start, Vector3d target);

}  // namespace MatchTrials
