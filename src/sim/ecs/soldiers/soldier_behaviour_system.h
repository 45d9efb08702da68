#pragma once

#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/ecs/query.h"
#include "sim/ecs/base/fixed_update_system_base.h"
#include "sim/ecs/base/soldier_components.h"
#include "sim/ecs/soldiers/soldier_events.h"

class Commands;
class Cues;
class GameBuffController;
class GameTimer;
class MapController;
class MatchTables;
class SoldierBuffHelper;
struct GameBuffBase;
struct MapGrid;
struct MatchSetup;

// What a soldier's entity needs of its record.
struct SoldierDescription {
    int soldierId = 0;  // Unique among all players.
    int64_t playerId = 0;
    std::string_view key;  // Of its row.
    int health = 0;
    SoldierCell target = SoldierCell::None();
    bool forceMoveToTarget = false;
    std::string_view extraTag;  // Of its group's key.
};

// Owns the soldiers' entities: the rest of the game reaches a soldier here, by its id, and hears of it by the events
// of soldier_events.h. An id without a living soldier is ignored. In each tick it sends the soldiers to their cells and
// decides who attacks.
class SoldierBehaviourSystem : public FixedUpdateSystemBase {
public:
    // The answers for a soldier that is not there; the first also for one without an order.
    static constexpr SoldierCell NoTarget = {-1, 0};
    static constexpr Vector3d NoPosition = {-1, 0, 0};

    explicit SoldierBehaviourSystem(Scope& match);

    // At once; born at zero, it stands at its owner's headquarters. False when the id has a soldier already, and, with
    // a line in the log, when the owner does not play or has no such row.
    bool SpawnSoldier(const SoldierDescription& description, Vector3d bornPosition = {});

    // Replaces the entity by one of another level, with that row's full health. The row is one of the owner's table.
    void ConvertSoldierToConfig(int soldierId, const SoldierConfig& config, bool upgrade);

    // It dies in the next damage step, and is reported like any other.
    void SetSoldierDeadById(int soldierId);

    // Orders it there by a command. May be called on every device: only the owner's sends it.
    void SetSoldierTargetById(SoldierCell target, int soldierId);

    void SetSoldierGroupInfoById(int soldierId, int groupCount, int totalCount, int sameBondCount);

    // Buffs that begin or end reach it by themselves. When its group gains a tag, it is told the tag and given the
    // active buffs for it; those of other players and those that it has are passed over.
    void SetSoldierExtraTag(int soldierId, std::string_view tag);
    void AddSoldierBuffList(int soldierId, std::span<const GameBuffBase> buffs);

    // Those who stand inside the new building step out of it.
    void OnAddBuildingAt(TileIndex index, int width);

    Entity GetSoldierEntityById(int soldierId) const;
    SoldierCell GetSoldierTargetById(int soldierId) const;
    Vector3d GetSoldierPositionById(int soldierId) const;
    int GetSoldierMaxHealthById(int soldierId) const;  // With its buffs.

    // For the follow-ups of the other systems.
    void SetSoldierHealthById(int soldierId, int health);
    void OnSoldierDead(int soldierId, Vector3d position);

    void OnFixedUpdate(Fix now, Fix deltaTime) override;
    void AfterAllUpdate() override;
    void AddToHash(StateHash& hash) const override;

private:
    struct ChangeNearbyTargetIndexCommandType {
        SoldierCell currentIndex;
        int soldierId = 0;
        RECORD(ChangeNearbyTargetIndexCommandType, currentIndex, soldierId)
    };

    template <typename Component>
    Component* Find(int soldierId) const {
        return _world.TryGet<Component>(GetSoldierEntityById(soldierId));
    }
    void OnInputSetSoldierTargetById(int64_t senderId, int soldierId, SoldierCell target);
    void LeaveNewBuildings();
    void ReportPositions();

    const MatchSetup& _setup;
    const MatchTables& _tables;
    const GameTimer& _timer;
    const MapGrid& _grid;
    const MapController& _map;
    const GameBuffController& _gameBuffs;
    SoldierBuffHelper& _buffHelper;
    World& _world;
    Commands& _commands;
    EventBus& _events;
    Cues& _cues;
    Query<const SoldierComponentData, const FixedPosition, const GameBuffComponent, SoldierBehaviourComponentData,
          WalkComponentData>
        _soldiers;

    std::unordered_map<int, Entity> _soldierEntityById;  // Corpses have left it.
    std::vector<SoldierCell> _builtOverCells;            // Since the last pass.
    std::vector<ChangeNearbyTargetIndexCommandType> _avoidingCommands;
    std::vector<SoldierPosition> _positions;  // Keeps its room.
};
