#pragma once

#include "engine/ecs/query.h"
#include "sim/ecs/base/fixed_update_system_base.h"
#include "sim/ecs/soldiers/soldier_shots.h"

class BuffSets;
class GameTimer;
struct SoldierConfig;

// A circle in which soldiers are in crazy mode, until the next AfterAllUpdate. No rule uses it.
struct SoldierCrazyModeType {
    Vector2d pos;
    Fix radius, startTime;
    bool active = false;
};

// Makes soldiers shoot or strike at enemies in their attack range.
class SoldierAttackSystem : public FixedUpdateSystemBase {
public:
    explicit SoldierAttackSystem(Scope& match);

    // The start of a shot. The z axis of `offset` points where the unit faces.
    static Vector3d CalculateAtkStartPosByAtkOffset(Vector3d offset, Vector3d faceDir, Vector3d currentPos);

    // The time from one attack to the next, if the enemy stays `distance` tiles away. A soldier with a close weapon has
    // to come back from each leap.
    static Fix TimeBetweenAttacks(const SoldierConfig& soldier, Fix speedRate, Fix distance);

    const SoldierShots& Shots() const { return _shots; }

    void SetSoldierCrazyModeAt(Vector3d pos, Fix radius);
    const SoldierCrazyModeType& CrazyMode() const { return _crazyMode; }

    void OnFixedUpdate(Fix now, Fix deltaTime) override;
    void AfterAllUpdate() override;
    void AddToHash(StateHash& hash) const override { _shots.AddToHash(hash); }

private:
    const GameTimer& _timer;
    BuffSets& _buffSets;
    SoldierShots _shots;
    Query<const Entity, const SoldierBehaviourComponentData, const GameBuffComponent, const SoldierCardComponentData,
          SoldierComponentData, SoldierAttackComponentData, FixedPosition, RushComponentData, UnitAnimation>
        _soldiers;
    SoldierCrazyModeType _crazyMode;
};
