/*
 * Creates the systems of a match and runs them in two fixed orders. The constructor makes the
 * systems first and then collects pointers to them in two lists: OnFixedUpdate goes through
 * _passes, AfterAllUpdate through _followUps. The systems work on the same world and shared
 * helpers, so their place in a list decides whether they see another system's results in this tick
 * or in the next one. AddToHash covers the components of the world and then the state that the
 * systems hold themselves.
 */
#include "sim/ecs/lockstep_systems.h"

#include "engine/base/guarded.h"
#include "engine/base/scope.h"
#include "engine/ecs/query.h"
#include "sim/core/state_hash.h"
#include "sim/ecs/base/buff_set.h"
#include "sim/ecs/base/enemy_components.h"
#include "sim/ecs/base/enemy_grid.h"
#include "sim/ecs/base/soldier_components.h"
#include "sim/ecs/base/weapon_hits.h"
#include "sim/ecs/buffs/game_buff_sync_system.h"
#include "sim/ecs/buffs/hold_still_buff_sync_system.h"
#include "sim/ecs/buffs/soldier_buff_helper.h"
#include "sim/ecs/enemies/enemy_alert_system.h"
#include "sim/ecs/enemies/enemy_attack_building_detect_system.h"
#include "sim/ecs/enemies/enemy_attack_soldier_detect_system.h"
#include "sim/ecs/enemies/enemy_attack_system.h"
#include "sim/ecs/enemies/enemy_dead_system.h"
#include "sim/ecs/enemies/enemy_hit_fly_system.h"
#include "sim/ecs/enemies/enemy_hurt_system.h"
#include "sim/ecs/enemies/enemy_show_system.h"
#include "sim/ecs/enemies/enemy_space_division_system.h"
#include "sim/ecs/enemies/enemy_spawner_system.h"
#include "sim/ecs/enemies/enemy_stuck_detect_system.h"
#include "sim/ecs/enemies/enemy_wake_up_system.h"
#include "sim/ecs/enemies/grab_soldier_position_map_system.h"
#include "sim/ecs/movement/local_avoid_system.h"
#include "sim/ecs/movement/people_rush_system.h"
#include "sim/ecs/movement/people_walk_system.h"
#include "sim/ecs/soldiers/soldier_attack_system.h"
#include "sim/ecs/soldiers/soldier_behaviour_system.h"
#include "sim/ecs/soldiers/soldier_cal_nearby_enemy_count_system.h"
#include "sim/ecs/soldiers/soldier_dead_system.h"
#include "sim/ecs/soldiers/soldier_detect_enemy_system.h"
#include "sim/ecs/soldiers/soldier_health_sync_system.h"
#include "sim/ecs/soldiers/soldier_under_attack_system.h"
#include "sim/ecs/towers/building_cal_nearby_enemy_count_system.h"
#include "sim/ecs/towers/building_check_has_nearby_enemy_system.h"
#include "sim/ecs/towers/building_search_closest_enemy_system.h"
#include "sim/ecs/weapons/soldier_buff_attack_system.h"
#include "sim/ecs/weapons/weapon_motion_system.h"
#include "sim/ecs/weapons/weapon_on_hit_system.h"
#include "sim/ecs/weapons/weapon_spawn_system.h"
#include "sim/map/map_grid.h"

namespace {

// The order matters: the constructor of a system can only use systems that exist already.
void MakeLockstepSystems(Scope& match) {
    // The map must be in the scope before this point, as must the World and the FlowFields that
    // some constructors ask for.
    const int mapWidth = match.Need<MapGrid>().Width();
    match.Make<BuffSets>(match);
    // LocalAvoidSystem asks for this grid in its constructor, so the grid has to be made before
    // it.
    match.Make<EnemyGrid>(mapWidth);
    match.Make<WeaponHits>(mapWidth);

    match.Make<SoldierBuffHelper>(match);
    match.Make<HoldStillBuffSyncSystem>(match);
    match.Make<GameBuffSyncSystem>(match);

    match.Make<PeopleRushSystem>(match);
    match.Make<PeopleWalkSystem>(match);
    match.Make<LocalAvoidSystem>(match);

    // Making a system does not run it. EnemySpawnerSystem and WeaponSpawnSystem are in neither
    // list below, so the loops of LockstepSystems do not call them.
    match.Make<EnemySpawnerSystem>(match);
    match.Make<GrabSoldierPositionMapSystem>(match);
    match.Make<EnemySpaceDivisionSystem>(match);
    match.Make<EnemyAttackSoldierDetectSystem>(match);
    match.Make<EnemyAttackBuildingDetectSystem>(match);
    match.Make<EnemyAttackSystem>(match);
    match.Make<EnemyWakeUpSystem>(match);
    match.Make<EnemyHurtSystem>(match);
    match.Make<EnemyHitFlySystem>(match);
    match.Make<EnemyStuckDetectSystem>(match);
    match.Make<EnemyDeadSystem>(match);
    match.Make<EnemyShowSystem>(match);
    match.Make<EnemyAlertSystem>(match);

    match.Make<BuildingCalNearbyEnemyCountSystem>(match);
    match.Make<BuildingCheckHasNearbyEnemySystem>(match);
    match.Make<BuildingSearchClosestEnemySystem>(match);

    match.Make<WeaponSpawnSystem>(match);
    match.Make<WeaponMotionSystem>(match);
    match.Make<WeaponOnHitSystem>(match);
    match.Make<SoldierBuffAttackSystem>(match);

    match.Make<SoldierCalNearbyEnemyCountSystem>(match);
    match.Make<SoldierBehaviourSystem>(match);
    match.Make<SoldierDetectEnemySystem>(match);
    match.Make<SoldierAttackSystem>(match);
    match.Make<SoldierUnderAttackSystem>(match);
    match.Make<SoldierDeadSystem>(match);
    match.Make<SoldierHealthSyncSystem>(match);
}

// The pointers come out in the order of the template arguments. They own nothing, so the systems
// in the scope must outlive the list.
template <typename... Systems>
std::vector<FixedUpdateSystemBase*> SystemsInOrder(Scope& match) {
    return {&match.Need<Systems>()...};
}

// Adds const to each component type, so that hashing cannot change the world.
template <typename... Components>
Query<const Components...> ReadAll(World& world) {
    return Query<const Components...>(world);
}

}  // namespace

LockstepSystems::LockstepSystems(Scope& match) : _world(match.Need<World>()) {
    // Has to come before the two lists, which look up the finished systems.
    MakeLockstepSystems(match);
    // EnemyWakeUpSystem stands before LocalAvoidSystem, which skips idle enemies, so an enemy that
    // wakes in this pass can also walk in it. EnemyStuckDetectSystem comes after LocalAvoidSystem,
    // so it checks the tile that the enemy has just reached, and before EnemyDeadSystem, so the
    // health is already negative when that system runs.
    _passes = SystemsInOrder<GrabSoldierPositionMapSystem, EnemySpaceDivisionSystem, EnemyAttackSoldierDetectSystem,
                             EnemyAttackBuildingDetectSystem, BuildingCalNearbyEnemyCountSystem,
                             SoldierCalNearbyEnemyCountSystem, BuildingCheckHasNearbyEnemySystem,
                             SoldierBehaviourSystem, PeopleRushSystem, PeopleWalkSystem, HoldStillBuffSyncSystem,
                             EnemyAttackSystem, EnemyWakeUpSystem, LocalAvoidSystem, SoldierDetectEnemySystem,
                             BuildingSearchClosestEnemySystem, SoldierAttackSystem, SoldierBuffAttackSystem,
                             WeaponMotionSystem, EnemyHurtSystem, SoldierUnderAttackSystem, EnemyHitFlySystem,
                             WeaponOnHitSystem, EnemyStuckDetectSystem, EnemyDeadSystem, SoldierDeadSystem,
                             SoldierHealthSyncSystem, EnemyShowSystem, GameBuffSyncSystem, EnemyAlertSystem>(match);
    // This order differs from the one above: GrabSoldierPositionMapSystem, for example, is first
    // there but follows the walking systems here. BuildingCheckHasNearbyEnemySystem is only in
    // _passes, so a new AfterAllUpdate in it would also need an entry here.
    _followUps =
        SystemsInOrder<EnemyAttackSoldierDetectSystem, EnemyAttackBuildingDetectSystem,
                       BuildingCalNearbyEnemyCountSystem, SoldierCalNearbyEnemyCountSystem, SoldierBehaviourSystem,
                       PeopleRushSystem, PeopleWalkSystem, HoldStillBuffSyncSystem, GrabSoldierPositionMapSystem,
                       EnemyAttackSystem, EnemyWakeUpSystem, EnemySpaceDivisionSystem, LocalAvoidSystem,
                       SoldierDetectEnemySystem, BuildingSearchClosestEnemySystem, SoldierAttackSystem,
                       SoldierBuffAttackSystem, WeaponMotionSystem, SoldierUnderAttackSystem, EnemyHurtSystem,
                       EnemyHitFlySystem, WeaponOnHitSystem, SoldierHealthSyncSystem, EnemyStuckDetectSystem,
                       EnemyDeadSystem, SoldierDeadSystem, EnemyShowSystem, GameBuffSyncSystem, EnemyAlertSystem>(
            match);
}

void LockstepSystems::OnFixedUpdate(Fix now, Fix step) {
    // The typeid of the dereferenced pointer names the concrete system, not the base class.
    for (FixedUpdateSystemBase* system : _passes) Guarded(typeid(*system), [&] { system->OnFixedUpdate(now, step); });
    // Waits until the loop is done, so that the destroyed entities are not removed between two
    // systems of the same tick.
    _world.DestroyWaiting();
}

void LockstepSystems::AfterAllUpdate() {
    for (FixedUpdateSystemBase* system : _followUps) Guarded(typeid(*system), [&] { system->AfterAllUpdate(); });
}

// A new component that affects the simulation has to join one of these lists, or differences in it
// stay out of the hash.
void LockstepSystems::AddToHash(StateHash& hash) const {
    // Stands alone, because enemies and soldiers both have a FixedPosition.
    hash.SharedColumns("places", ReadAll<FixedPosition>(_world));
    hash.SharedColumns(
        "enemies", ReadAll<EnemyAttackComponent, EnemyBuffComponentData, Agent, EnemyHitFlyComponent, EnemyBurnState,
                           EnemyPoisonState, EnemyExpComponent, EnemyStuckCountComponent, EnemyIdleComponent>(_world));
    hash.SharedColumns(
        "smallEnemies",
        ReadAll<EnemyWaveComponent, EnemyHideComponentData, EnemyAttackBuildingHitData, EnemyAttackSoldierHitData>(
            _world));
    hash.SharedColumns("soldiers",
                       ReadAll<SoldierComponentData, SoldierBehaviourComponentData, SoldierAttackComponentData,
                               SoldierCardComponentData, SoldierHurtComponentData, WalkComponentData, RushComponentData,
                               GameBuffComponent, LastPositionComponent, LastTramplePositionComponent>(_world));
    hash.SharedColumns("weapons", ReadAll<WeaponDataComponent, WeaponSourceComponent>(_world));
    hash.SharedColumns("towers", ReadAll<BuildingComponent>(_world));
    hash.SharedColumns("repairs", ReadAll<BuildingHasEnemyComponent>(_world));
    for (const FixedUpdateSystemBase* system : _passes) {
        // The variable is not read, but it lives until the end of the iteration, so the system's
        // values are added while its section exists.
        const StateHash::Section section = hash.Enter(typeid(*system));
        system->AddToHash(hash);
    }
}
