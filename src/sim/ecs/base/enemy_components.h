#pragma once

#include "sim/ecs/base/unit_components.h"

struct EnemyConfig;

// What an enemy carries. A large enemy's entity has MonoEnemyComponent in place of its targets, its wave and
// EnemyHideComponentData.

struct EnemyAttackComponent {
    int EnemyConfigId = 0;
    const EnemyConfig* Config = nullptr;
    Fix LastAttackTime;
    int Health = 0;  // Below 1 it is dead.
    Fix DeadTime;
    int Thorns = 0;       // Damage that comes back to it for its attacks.
    bool Stuck = false;   // Drowned or caught: it dies without a reward.
    bool Ignore = false;  // A large enemy, which chooses its targets and leaves by itself.
    bool Invincible = false;
    RECORD(EnemyAttackComponent, EnemyConfigId, LastAttackTime, Health, DeadTime, Thorns, Stuck, Ignore, Invincible)
};

// How its wave differs from its row.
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
    int HitBuildingId = -1;  // Its tile id.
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
    Fix Weight;        // Its share in giving way.
    Fix MaxSpeed;      // Before its wave's rate.
    int MapIndex = 0;  // The flow field that it follows.
    RECORD(Agent, Position, PrefVelocity, Velocity, Radius, Weight, MaxSpeed, MapIndex)
};

struct EnemyHitFlyComponent {
    bool IsFlying = false;
    bool Ignore = false;  // No hit throws it.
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
    bool Hidden = false;  // It has not yet come out of the fog, and is not drawn.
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
    bool Idle = false;  // It stands until it is woken.
    RECORD(EnemyIdleComponent, Idle)
};

struct EnemyWaveComponent {
    int WaveId = 0;  // -1: found by explorers. May also be the number of waves.
    RECORD(EnemyWaveComponent, WaveId)
};

struct MonoEnemyComponent {
    bool IsBoss = false;
    RECORD(MonoEnemyComponent, IsBoss)
};
