#pragma once

#include <string_view>
#include <vector>

#include "engine/ecs/entity.h"
#include "engine/event/event_bus.h"
#include "sim/data/rows/enemy_rows.h"
#include "sim/ecs/base/enemy_components.h"
#include "sim/ecs/enemies/enemy_attack_building_detect_system.h"
#include "sim/units/entities_model.h"

class Cues;
class EnemyModel;
class StateHash;
class WeaponMotionSystem;
class World;
struct MapGrid;

// A cue: a large enemy with `show_alert` has come out of the fog.
struct BossAppearsArg {
    Entity enemy;
    std::string_view key;
    Vector3d position;
};
struct ON_BOSS_APPEARS : EventWith<BossAppearsArg> {};

enum class BossStateType { StartWalking, Walking, StartSkill, Skill, StartAttack, Attacking, StartDying, Dying };

// The appearance of a large enemy. Only for display.
struct MonoEnemyPose {
    std::string_view clip = "walk";  // "walk", "spell", "attack" or "die".
    Fix clipStart;
    Fix clipFrom;  // The skipped part of the clip, from 0 to 1.

    bool hiding = true;  // True outside the town's land.
    bool lockFacing = false;
    Vector2d facing;
    Fix attackStatus;  // Where the attack's animation strikes: 0 is close to this large enemy, 1 is at its full reach.
    Fix ammoStatus;
};

struct MonoEnemyBirth {
    Vector3d Position;
    int WaveId = 0;
    int BossId = 0;  // Distinguishes the bosses of one wave.
    int MapIndex = -1;
    bool Invincible = false;
};

// A large enemy or a boss. Its body is an entity that walks and takes damage like any other enemy.
class MonoEnemyBase {
public:
    // Creates the body. The table of enemies must contain `config.enemy_id`.
    MonoEnemyBase(Scope& match, const MonoEnemyConfig& config, const MonoEnemyBirth& birth);
    virtual ~MonoEnemyBase() = default;

    // Called after the enemy was added to MonoEnemies.
    virtual void AfterInit() {}

    void OnMonoFixedUpdate(Fix currentTime);

    void SelfDestroy();
    bool IsDestroyed() const { return _destroyed; }

    const MonoEnemyConfig& Config() const { return _config; }
    const MonoEnemyBirth& Birth() const { return _birth; }
    Entity Body() const { return _body; }
    Vector3d CurrentPosition() const { return _currentPosition; }
    BossStateType State() const { return _bossState; }
    const MonoEnemyPose& Pose() const { return _pose; }

    int Health() const;  // 0 if the enemy's entity does not exist.
    int MaxHealth() const { return _maxHealth; }
    void SetHealth(int health);

    MonoEnemyDao ToDao() const;
    void AddToHash(StateHash& hash) const;

protected:
    virtual void OnEnemySkill(Fix /*now*/) {}
    virtual Vector2d GetBossAttackCenter(Vector2d target) const { return target; }
    virtual Fix GetBossAttackAnimDistance(Vector2d /*target*/) const { return Fix::One; }
    // Performs the variant's own attack. Returns true if it replaces the general attack.
    virtual bool WhileEnemyAttackPerforming(Vector2d /*center*/) { return false; }
    virtual bool NeedStopWhenAttack() const { return true; }
    virtual void AfterUpdate() {}
    virtual void AfterEnemyAttack();  // Costs the enemy a little health.

    Scope& _match;
    const MonoEnemyConfig& _config;
    const EnemyModel& _model;
    World& _world;
    WeaponMotionSystem& _weapons;
    Cues& _cues;
    MonoEnemyPose _pose;
    int _currentRepeatCount = 0;  // The hits of this attack so far.

private:
    // These return whether another step follows in this tick.
    bool UpdateBossState(Fix now);
    bool Step(Fix now);
    bool Walk(Fix now);
    bool CastSkill(Fix now);
    bool Attack(Fix now);

    void StartWalking(Fix now);
    void StartSkill(Fix now);
    void StartAttack(Fix now);
    void StartDying(Fix now);

    void CheckHurt();
    void CheckInsideMap(Fix now);
    bool CheckSkillCd(Fix now) const;
    int GetAttackTargetIndex();
    void OnEnemyAttack();
    void Hold(bool hold);
    void Play(std::string_view clip, Fix now, Fix from = 0);

    const MapGrid& _land;
    const EnemyAttackBuildingDetectSystem& _buildings;
    MonoEnemyBirth _birth;
    Entity _body;
    int _maxHealth;

    Vector3d _currentPosition;
    BossStateType _bossState = BossStateType::StartWalking;
    int _attackingBuildingId = -1;
    Fix _attackStartTime, _lastSkillTime, _dieTime;
    bool _calledSkill = false, _calledAttack = false;  // The current cast or attack has had its effect.
    bool _insideMap = false, _hasAppeared = false, _destroyed = false;
    std::vector<BuildingInfoElement> _nearBuildings;  // Reused to avoid allocations.
};
