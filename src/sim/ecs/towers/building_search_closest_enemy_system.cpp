#include "sim/ecs/towers/building_search_closest_enemy_system.h"

#include "engine/base/scope.h"
#include "sim/ecs/base/enemy_search.h"

BuildingSearchClosestEnemySystem::BuildingSearchClosestEnemySystem(Scope& match)
    : _enemies(match.Need<EnemyGrid>()), _towers(match.Need<World>()), _all(match.Need<World>()) {}

void BuildingSearchClosestEnemySystem::SetBuildingRadiusByBuildingId(int buildingId, Fix newRadius) {
    if (BuildingComponent* tower = _towers.Find(buildingId)) tower->Radius = newRadius;
}

void BuildingSearchClosestEnemySystem::ClearCloseEnemyPointByBuildingId(int buildingId) {
    if (BuildingComponent* tower = _towers.Find(buildingId)) tower->ClosestPoint = NoPoint;
}

void BuildingSearchClosestEnemySystem::OnFixedUpdate(Fix, Fix) {
    _all.ForEachParallel([this](BuildingComponent& tower) {
        tower.ClosestPoint = NoPoint;
        Fix least = Fix::MaxValue;
        ForEachEnemyWithin(_enemies, tower.Pos, tower.Radius, [&](const QuadrantData& enemy, Fix squared) {
            if (squared >= least || !enemy.CanBeAimedAt()) return;
            tower.ClosestPoint = enemy.Position;
            least = squared;
        });
    });
}
