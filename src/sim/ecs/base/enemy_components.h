#pragma once

#include "sim/ecs/base/unit_components.h"

struct EnemyConfig;

// The components of enemies. Large enemies have a MonoEnemyComponent, but no components for waves, hiding and targets.

struct EnemyAttackComponent {
    int EnemyConfigId = 0;
    const EnemyConfig* Config = nullptr;
    Fix LastAttackTime;
    int Health = 0;  // Dead if below 1.
    Fix DeadTime;
    int Thorns = 0;           // Damage that the enemy takes for its own attacks.
    bool Stuck = false;       // The enemy drowned or got stuck. Both are deadly.
    bool Ignore = false;      // A large enemy: the systems neither choose its targets nor remove it.
    bool Invincible = false;  // Nothing aims at it, but it takes damage.
    RECORD(EnemyAttackComponent, EnemyConfigId, LastAttackTime, Health, DeadTime, Thorns, Stuck, Ignore, Invincible)
};

// Factors on the enemy's values from EnemyConfig.
struct EnemyBuffComponentData {
    Fix AttackRate = 1, ExpRate = 1, HealthRate = 1, MovingSpeedRate = 1, HitFlyRate = 1;

    int GetAtk(int base) const { return std::max(1, Mathd::RoundToInt(AttackRate * base)); }
    int GetMaxHp(int base) const { return std::max(1, Mathd::RoundToInt(HealthRate * base)); }
    Fix GetExp(Fix base) const { return Mathd::Max(0, ExpRate * base); }
    Fix GetMovingSpeed(Fix base) const { return MovingSpeedRate * base; }
    Fix GetHitFly(Fix base) const { return base * HitFlyRate; }
    RECORD(EnemyBuffComponentData, AttackRate, ExpRate, HealthRate, MovingSpeedRate, HitFlyRate)
};

struct EnemyAttackBuildingHitData {
    Vector2d HitBuildingPos = NoPoint;
    int HitBuildingId = -1;  // The building's tile id.
    RECORD(EnemyAttackBuildingHitData, HitBuildingPos, HitBuildingId)
};

struct EnemyAttackSoldierHitData {
    int HitSoldierId = -1;
    Vector2d HitSoldierPos = NoPoint;
    RECORD(EnemyAttackSoldierHitData, HitSoldierId, HitSoldierPos)
};

// An enemy as local avoidance sees it.
struct Agent {
    Vector2d Position, PrefVelocity, Velocity;
    Fix Radius;
    Fix Weight;        // The higher, the more the enemy gives way.
    Fix MaxSpeed;      // An upper limit: buffs can only slow the enemy.
    int MapIndex = 0;  // The spawn group whose flow field it follows.
    RECORD(Agent, Position, PrefVelocity, Velocity, Radius, Weight, MaxSpeed, MapIndex)
};

struct EnemyHitFlyComponent {
    bool IsFlying = false;
    bool Ignore = false;  // Hits don't throw this enemy into the air.
    Fix BeginTime;
    Vector3d Start, End;
    Fix HitFlyHeight;
    RECORD(EnemyHitFlyComponent, IsFlying, Ignore, BeginTime, Start, End, HitFlyHeight)
};

struct EnemyBurnState {
    bool Enabled = false;
    Fix ActiveTime;
    RECORD(EnemyBurnState, Enabled, ActiveTime)
};

struct EnemyPoisonState {
    bool Enabled = false;
    Fix ActiveTime;
    RECORD(EnemyPoisonState, Enabled, ActiveTime)
};

struct EnemyHideComponentData {
    bool Hidden = false;  // Still in the fog, so it is not drawn.
    RECORD(EnemyHideComponentData, Hidden)
};

struct EnemyExpComponent {
    Fix Value;
    RECORD(EnemyExpComponent, Value)
};

struct EnemyStuckCountComponent {
    int Count = 0;
    RECORD(EnemyStuckCountComponent, Count)
};

struct EnemyIdleComponent {
    bool Idle = false;  // Stands still until EnemyWakeUpSystem wakes it.
    RECORD(EnemyIdleComponent, Idle)
};

struct EnemyWaveComponent {
    int WaveId = 0;  // -1: an enemy from an explore event. Invincible enemies at the end have the last wave's id + 1.
    RECORD(EnemyWaveComponent, WaveId)
};

struct MonoEnemyComponent {
    bool IsBoss = false;
    RECORD(MonoEnemyComponent, IsBoss)
};
