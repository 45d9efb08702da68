#pragma once

#include <string>
#include <vector>

#include "sim/core/soldier_cell.h"
#include "sim/ecs/base/unit_components.h"

class BuffSet;
struct SoldierConfig;
struct SoldierGroupConfig;

struct SoldierComponentData {
    int Health = 0;
    int LastHealth = 0;  // The health that was last reported.
    int64_t PlayerId = 0;
    int SoldierId = 0;
    Vector2d ClosestPoint = NoPoint;  // The position of an enemy in sight.
    int ConfigId = 0;
    const SoldierConfig* Config = nullptr;  // From the tables of the soldier's player.
    const SoldierGroupConfig* Group = nullptr;
    Fix DeadTime;
    bool Dismissed = false;  // The soldier dies in the next damage pass, even if he is healed before.
    std::string ExtraTag;

    bool IsDead() const { return DeadTime > 0; }
    RECORD(SoldierComponentData, Health, LastHealth, PlayerId, SoldierId, ClosestPoint, ConfigId, DeadTime, Dismissed,
           ExtraTag)
};

enum class SoldierState : int { IDLE, ATTACKING, CHASING };

struct SoldierBehaviourComponentData {
    SoldierState State = SoldierState::IDLE;
    SoldierCell AttackingIndex = SoldierCell::None();  // Unused.
    SoldierCell TargetIndex = SoldierCell::None();     // The cell that the soldier was ordered to.
    bool ForceMove = false;                            // True while the soldier follows an order. No rule uses this.
    RECORD(SoldierBehaviourComponentData, State, TargetIndex, ForceMove)
};

struct SoldierAttackComponentData {
    Fix LastAttackTime = -100;                 // The start of the current attack cycle.
    Fix SoldierCrazyModeStartGameTime = -999;  // Unused.
    bool CurrentAtkDone = false;               // The first shot of the cycle was fired.
    Vector2d TargetPos = NoPoint;
    Fix LastShootTime;
    int ShootCount = 0;  // The shots left in this cycle.
    uint32_t TotalAttackCount = 0;
    RECORD(SoldierAttackComponentData, LastAttackTime, CurrentAtkDone, TargetPos, LastShootTime, ShootCount,
           TotalAttackCount)
};

// The counts that some buffs depend on.
struct SoldierCardComponentData {
    int CurrentGroupUnitCount = 0, AllUnitCount = 0, SameTagCount = 0, NearbyEnemyCount = 0;
    RECORD(SoldierCardComponentData, CurrentGroupUnitCount, AllUnitCount, SameTagCount, NearbyEnemyCount)
};

struct SoldierHurtComponentData {
    bool Hurt = false;  // A small enemy has hurt the soldier since the last GameBuffSyncSystem pass.
    RECORD(SoldierHurtComponentData, Hurt)
};

struct WalkComponentData {
    int WalkerId = -1;
    int CurrentPathIndex = -1;
    bool StopWalking = false;
    Vector2d Target, LastTarget;
    Fix Speed = 1, MovingSpeedRate = 1;
    bool Dirty = false;  // No path to the new target has been requested yet.
    bool LastWalking = false, Walking = false;
    bool CheckedPath = false;  // FollowPath has decided whether to skip the first point.
    bool Stranded = false;     // The last search found no path.
    int Width = 1;
    bool Dead = false;  // Set a moment after death. The next pass removes the corpse.

    Fix RealMovingSpeed() const { return Speed * MovingSpeedRate; }
    RECORD(WalkComponentData, WalkerId, CurrentPathIndex, StopWalking, Target, LastTarget, Speed, MovingSpeedRate,
           Dirty, LastWalking, Walking, CheckedPath, Stranded, Width, Dead)
};

// A rush to a point and back, to strike an enemy.
struct RushComponentData {
    static constexpr Vector3d Nowhere = {-1, -1, -1};

    bool StartRush = false, Rushing = false;
    Vector3d RushingTarget = Nowhere;
    Fix RushingStartTime, RushingForwardTime, StayingTime, RushingBackwardSpeed;
    Vector3d ControlPos, BackPos;
    bool RushingForwardEndTag = false;  // The soldier has just reached RushingTarget. SoldierAttackSystem clears this.
    bool RushingForwardTagged = false;
    RECORD(RushComponentData, StartRush, Rushing, RushingTarget, RushingStartTime, RushingForwardTime, StayingTime,
           RushingBackwardSpeed, ControlPos, BackPos, RushingForwardEndTag, RushingForwardTagged)
};

struct SoldierBuffElement {
    int UniqueId = -1;
    int Value = 0;  // The id of the buff's row.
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
    const BuffSet* Buffs = nullptr;  // The combined effects of Elements. To be set again when Elements changes.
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
