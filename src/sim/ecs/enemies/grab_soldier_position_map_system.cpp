/*
 * Rebuilds the list behind Soldiers() in each fixed update, from the soldiers who are not dead.
 */
#include "sim/ecs/enemies/grab_soldier_position_map_system.h"

#include "engine/base/scope.h"
#include "sim/map/map_grid.h"

GrabSoldierPositionMapSystem::GrabSoldierPositionMapSystem(Scope& match)
    : _soldiers(match.Need<World>()), _targets(match.Need<MapGrid>().Width()) {}

void GrabSoldierPositionMapSystem::OnFixedUpdate(Fix, Fix) {
    // Without this, soldiers who have died since would remain targets.
    _targets.Clear();
    _soldiers.ForEach([this](const SoldierComponentData& soldier, const FixedPosition& place) {
        if (!soldier.IsDead()) _targets.Add({.ID = soldier.SoldierId, .Pos = OnGround(place.Position), .Radius = 1});
    });
}
