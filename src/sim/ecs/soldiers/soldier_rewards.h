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

// What a soldier's buffs give when its weapons hit and kill: health, and further weapons. Those launch no more in turn.
class SoldierRewards {
public:
    explicit SoldierRewards(Scope& match);

    // Empties the lists that the enemies' last pass filled, and reports the damage.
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
    std::vector<WeaponSpawnCommand> _launches;  // They wait: a new entity would void the references to the soldier.
    std::vector<SoldierDamageArg> _damage;
};
