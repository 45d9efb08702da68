#pragma once

#include <string_view>
#include <vector>

#include "engine/ecs/query.h"
#include "sim/ecs/base/battle_cues.h"
#include "sim/ecs/base/fixed_update_system_base.h"
#include "sim/ecs/base/weapon_hits.h"
#include "sim/ecs/enemies/enemy_attack_building_detect_system.h"

class Cues;
class EnemyHurtSystem;
class EnemySpaceDivisionSystem;
class WeaponSpawnSystem;
struct MapGrid;
struct WeaponAttack;

// Launches weapons, moves them and adds their hits to WeaponHits.
class WeaponMotionSystem : public FixedUpdateSystemBase {
public:
    explicit WeaponMotionSystem(Scope& match);

    // These create an entity, so never call them while a query runs: add to WeaponHits::WeaponCommands instead.
    void AddWeaponById(int weaponId, const AddWeaponInfo& info);
    void AddWeaponByKey(std::string_view weaponKey, const AddWeaponInfo& info);
    void AddWeaponByConfig(const WeaponConfig* config, const AddWeaponInfo& info);

    // Shows the effect of a launch. Ignores the key "empty".
    void SpawnWeaponAttackEffect(std::string_view key, Vector3d position, Vector3d direction);

    // Marks the weapon as arrived: it stops, and adds no hits in later ticks. Call it only during OnFixedUpdate.
    void Stop(Entity entity, WeaponDataComponent& weapon, FixedPosition& place);

    void OnFixedUpdate(Fix now, Fix deltaTime) override;
    void AfterAllUpdate() override;
    void AddToHash(StateHash& hash) const override;

private:
    void Fly(const WeaponAttack& attack, WeaponDataComponent& weapon, FixedPosition& place, Fix deltaTime);
    void Move(const WeaponAttack& attack, WeaponDataComponent& weapon, FixedPosition& place, Fix deltaTime);
    void HurtAlongPath(const WeaponAttack& attack, WeaponDataComponent& weapon, Vector3d position);
    bool IsInWater(const WeaponDataComponent& weapon, Vector3d position) const;
    void Sink(Entity entity, WeaponDataComponent& weapon, FixedPosition& place);
    void Land(const WeaponAttack& attack, Vector3d position);
    void Split(const WeaponAttack& attack, Vector3d position);
    void QueueEffect(PlayEffectArg effect);

    void ForgetArrivedWeapons();
    void ShowEffects();
    void LaunchQueuedWeapons();
    void AttackBuildings();

    World& _world;
    const EventBus& _events;
    Cues& _cues;
    const MapGrid& _land;
    WeaponHits& _hits;
    WeaponSpawnSystem& _spawner;
    const EnemySpaceDivisionSystem& _enemies;
    const EnemyAttackBuildingDetectSystem& _buildings;
    EnemyHurtSystem& _hurt;
    Query<const Entity, WeaponDataComponent, FixedPosition, const WeaponSourceComponent> _weapons;

    ParallelList<Entity> _arrived;
    ParallelList<PlayEffectArg> _effects;
    ParallelList<PlaySoundArg> _sounds;
    std::vector<BuildingInfoElement> _nearBuildings;  // Reused to avoid allocations.
};
