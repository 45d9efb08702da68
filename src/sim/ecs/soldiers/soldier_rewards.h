#pragma once

#include <vector>

#include "sim/ecs/base/soldier_components.h"
#include "sim/ecs/base/weapon_components.h"
#include "sim/ecs/soldiers/soldier_events.h"

class EnemyHurtSystem;
class GameTimer;
class Scope;
class WeaponMotionSystem;
class World;
struct SoldierHitEnemyInfo;

// Gives soldiers the health and the extra weapons that their buffs promise for hits and kills.
class SoldierRewards {
public:
    explicit SoldierRewards(Scope& match);

    // Rewards the kills and hits in EnemyHurtSystem's lists, reports the damage, and empties the lists.
    void TakeKillsAndHits();

private:
    void OnSoldierKillEnemy(const SoldierHitEnemyInfo& kill);
    void OnSoldierHitEnemy(const SoldierHitEnemyInfo& hit);
    void RecordDamage(const SoldierComponentData& soldier, int damage);
    void Launch(int weaponId, const SoldierHitEnemyInfo& hit, Vector3d way);

    World& _world;
    const GameTimer& _timer;
    EnemyHurtSystem& _enemies;
    WeaponMotionSystem& _weapons;
    EventBus& _events;
    std::vector<WeaponSpawnCommand> _launches;  // Delayed, because new entities invalidate references to components.
    std::vector<SoldierDamageArg> _damage;
};
