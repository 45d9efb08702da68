#pragma once

#include <vector>

#include "engine/event/event_bus.h"
#include "engine/object/component.h"
#include "engine/record/record.h"
#include "sim/math/vectord.h"

// Components that request damage to buildings. Not used by the game yet. Their timing differs between devices, so a
// listener must not change the match.

struct BuffGeneralBuildingArg {
    TileIndex index;
};
struct BUFF_BURN_BUILDING : EventWith<BuffGeneralBuildingArg> {};
struct BUFF_DAMAGE_BUILDING : EventWith<BuffGeneralBuildingArg> {};

struct BuffBuildingMinesHealthArg {
    static constexpr TileIndex EveryBuilding = {-1, -1};

    TileIndex index;
    int amount = 0;
};
struct BUFF_BUILDING_MINES_HEALTH : EventWith<BuffBuildingMinesHealthArg> {};

// Knows which buildings the BoxCollider of its object touches. Ignores the headquarters.
class BuildingTrigger : public Component {
protected:
    void Updated() override;
    const std::vector<TileIndex>& Touched() const { return _touched; }

private:
    virtual void OnEnter(TileIndex /*building*/) {}

    std::vector<TileIndex> _touched, _touchedBefore;
};

class BuffBurnBuildingWhenCollide : public BuildingTrigger {
    void OnEnter(TileIndex building) override;
};

class BuffDamageBuildingWhenCollide : public BuildingTrigger {
    void OnEnter(TileIndex building) override;
};

// Requests damage to one of the buildings that its object touches, every `WorkInterval` seconds.
class BuffMinesBuildingHealthWhenCollide : public BuildingTrigger {
public:
    float WorkInterval = 0.2f;
    int WorkAmount = 2;
    float last_work_time = 0;
    RECORD(BuffMinesBuildingHealthWhenCollide, WorkInterval, WorkAmount, last_work_time)

private:
    void Updated() override;
};

class BuffMinesAllBuildingHealth : public Component {
public:
    float working_interval = 1;
    float last_update = 0;
    RECORD(BuffMinesAllBuildingHealth, working_interval, last_update)

private:
    void Updated() override;
};

class BuffRandomMinesBuildingHealth : public Component {
public:
    float work_interval = 1;
    int mines_amount = 3;
    float last_working_time = 0;
    RECORD(BuffRandomMinesBuildingHealth, work_interval, mines_amount, last_working_time)

private:
    void Updated() override;
};
