#pragma once

#include <string>
#include <vector>

#include "sim/core/soldier_cell.h"
#include "sim/ecs/base/unit_components.h"

class BuffSet;
struct SoldierConfig;
struct SoldierGroupConfig;

// What a soldier carries.

struct SoldierComponentData {
    int Health = 0;
    int LastHealth = 0;  // As last reported.
    int64_t PlayerId = 0;
    int SoldierId = 0;
    Vector2d ClosestPoint = NoPoint;  // Of the enemy that it aims at.
    int ConfigId = 0;
    const SoldierConfig* Config = nullptr;  // Rows of its player's tables.
    const SoldierGroupConfig* Group = nullptr;
    Fix DeadTime;
    bool Dismissed = false;  // It dies in the next damage step, whatever heals it until then.
    std::string ExtraTag;

    bool IsDead() const { return DeadTime > 0; }
    RECORD(SoldierComponentData, Health, LastHealth, PlayerId, SoldierId, ClosestPoint, ConfigId, DeadTime, Dismissed,
           ExtraTag)
};

enum class SoldierState : int { IDLE, ATTACKING, CHASING };

struct SoldierBehaviourComponentData {
    SoldierState State = SoldierState::IDLE;
    SoldierCell AttackingIndex = SoldierCell::None();  // No rule reads it.
    SoldierCell TargetIndex = SoldierCell::None();     // Where it was ordered to stand.
    bool ForceMove = false;                            // It has not arrived there yet.
    RECORD(SoldierBehaviourComponentData, State, TargetIndex, ForceMove)
};

struct SoldierAttackComponentData {
    Fix LastAttackTime = -100;                 // When the current cycle began.
    Fix SoldierCrazyModeStartGameTime = -999;  // No rule reads it.
    bool CurrentAtkDone = false;               // Its first shot has left.
    Vector2d TargetPos = NoPoint;
    Fix LastShootTime;
    int ShootCount = 0;  // Still owed in this cycle.
    uint32_t TotalAttackCount = 0;
    RECORD(SoldierAttackComponentData, LastAttackTime, CurrentAtkDone, TargetPos, LastShootTime, ShootCount,
           TotalAttackCount)
};

// The counts that buffs grow with.
struct SoldierCardComponentData {
    int CurrentGroupUnitCount = 0, AllUnitCount = 0, SameTagCount = 0, NearbyEnemyCount = 0;
    RECORD(SoldierCardComponentData, CurrentGroupUnitCount, AllUnitCount, SameTagCount, NearbyEnemyCount)
};

struct SoldierHurtComponentData {
    bool Hurt = false;  // By an enemy's own attack, since its buffs last looked.
    RECORD(SoldierHurtComponentData, Hurt)
};

struct WalkComponentData {
    int WalkerId = -1;
    int CurrentPathIndex = -1;
    bool StopWalking = false;
    Vector2d Target, LastTarget;
    Fix Speed = 1, MovingSpeedRate = 1;
    bool Dirty = false;  // A new target waits for its path.
    bool LastWalking = false, Walking = false;
    bool CheckedPath = false;  // The first point of the path has been looked at.
    bool Stranded = false;     // No way led to its target.
    int Width = 1;
    bool Dead = false;  // The corpse is to be removed.

    Fix RealMovingSpeed() const { return Speed * MovingSpeedRate; }
    RECORD(WalkComponentData, WalkerId, CurrentPathIndex, StopWalking, Target, LastTarget, Speed, MovingSpeedRate,
           Dirty, LastWalking, Walking, CheckedPath, Stranded, Width, Dead)
};

// Out to a point and back.
struct RushComponentData {
    static constexpr Vector3d Nowhere = {-1, -1, -1};

    bool StartRush = false, Rushing = false;
    Vector3d RushingTarget = Nowhere;
    Fix RushingStartTime, RushingForwardTime, StayingTime, RushingBackwardSpeed;
    Vector3d ControlPos, BackPos;
    bool RushingForwardEndTag = false;  // It has just arrived; the attack takes the tag.
    bool RushingForwardTagged = false;
    RECORD(RushComponentData, StartRush, Rushing, RushingTarget, RushingStartTime, RushingForwardTime, StayingTime,
           RushingBackwardSpeed, ControlPos, BackPos, RushingForwardEndTag, RushingForwardTagged)
};

struct SoldierBuffElement {
    int UniqueId = -1;
    int Value = 0;  // The row.
    Fix UpdateTime;
    RECORD(SoldierBuffElement, UniqueId, Value, UpdateTime)
};

struct HoldStillBuffElement {
    int UniqueId = 0;
    int BuffId = 0;
    Fix LastHoldStillTime;
    int CurrentBuffCount = 0;
    RECORD(HoldStillBuffElement, UniqueId, BuffId, LastHoldStillTime, CurrentBuffCount)
};

struct GameBuffComponent {
    std::vector<SoldierBuffElement> Elements;
    std::vector<HoldStillBuffElement> HoldStill;
    const BuffSet* Buffs = nullptr;  // The rows of the elements: set it anew when these change.
    Fix LastRecoverTime;
    RECORD(GameBuffComponent, Elements, HoldStill, LastRecoverTime)
};

struct LastPositionComponent {
    Vector3d Value;
    RECORD(LastPositionComponent, Value)
};

struct LastTramplePositionComponent {
    Vector3d Value;
    RECORD(LastTramplePositionComponent, Value)
};
