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

class Cues;
class GameBuffController;
class GameTimer;
class MapController;
class MatchTables;
class SoldierBuffHelper;
struct GameBuffBase;
struct MapGrid;
struct MatchSetup;

struct SoldierDescription {
    int soldierId = 0;  // Unique among all players.
    int64_t playerId = 0;
    std::string_view key;
    int health = 0;
    SoldierCell target = SoldierCell::None();
    bool forceMoveToTarget = false;
    std::string_view extraTag;  // A tag that his group gained in this match, or empty.
};

// Owns the soldiers' entities, sends soldiers to their cells and decides who attacks.
class SoldierBehaviourSystem : public FixedUpdateSystemBase {
public:
    // GetSoldierTargetById and GetSoldierPositionById return these for an unknown soldier. A soldier without an order
    // also has NoTarget.
    static constexpr SoldierCell NoTarget = {-1, 0};
    static constexpr Vector3d NoPosition = {-1, 0, 0};

    explicit SoldierBehaviourSystem(Scope& match);

    // Creates the soldier, by default at his player's headquarters. False if the id is in use, or if the player or the
    // soldier's row is unknown.
    bool SpawnSoldier(const SoldierDescription& description, Vector3d bornPosition = {});

    // Replaces the soldier's entity by one of another level, with full health. `config` is from his player's tables.
    void ConvertSoldierToConfig(int soldierId, const SoldierConfig& config, bool upgrade);

    // The soldier dies in the next damage pass.
    void SetSoldierDeadById(int soldierId);

    // For the game's own orders, which all devices give in the same tick. The player's orders are commands.
    void SetSoldierTargetById(SoldierCell target, int soldierId);

    void SetSoldierGroupInfoById(int soldierId, int groupCount, int totalCount, int sameBondCount);

    // When a group gains a tag, call this for each of its soldiers, and then AddSoldierBuffList.
    void SetSoldierExtraTag(int soldierId, std::string_view tag);
    void AddSoldierBuffList(int soldierId, std::span<const GameBuffBase> buffs);

    // Soldiers who stand inside the new building leave it.
    void OnAddBuildingAt(TileIndex index, int width);

    Entity GetSoldierEntityById(int soldierId) const;
    SoldierCell GetSoldierTargetById(int soldierId) const;
    Vector3d GetSoldierPositionById(int soldierId) const;
    int GetSoldierMaxHealthById(int soldierId) const;  // Includes buffs.

    // To be called by other systems in their AfterAllUpdate.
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
    EventBus& _events;
    Cues& _cues;
    Query<const SoldierComponentData, const FixedPosition, const GameBuffComponent, const RushComponentData,
          SoldierBehaviourComponentData, WalkComponentData>
        _soldiers;

    std::unordered_map<int, Entity> _soldierEntityById;  // Soldiers leave it in the tick after their death.
    std::vector<SoldierCell> _builtOverCells;            // The cells of buildings added since the last pass.
    std::vector<ChangeNearbyTargetIndexCommandType> _avoidingCommands;
    std::vector<SoldierPosition> _positions;  // Reused to avoid allocations.
};
