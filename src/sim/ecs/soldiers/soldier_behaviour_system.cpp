#include "sim/ecs/soldiers/soldier_behaviour_system.h"

#include <algorithm>
#include <optional>
#include <utility>

#include "engine/base/log.h"
#include "sim/buffs/game_buff_controller.h"
#include "sim/commands/commands.h"
#include "sim/core/cues.h"
#include "sim/data/rows/unit_rows.h"
#include "sim/ecs/base/battle_cues.h"
#include "sim/ecs/buffs/soldier_buff_helper.h"
#include "sim/ecs/movement/people_walk_system.h"
#include "sim/map/map_controller.h"

namespace {

// Values for a new soldier entity. Its other components get default values.
struct LastingSoldierComponents {
    SoldierComponentData soldier;
    SoldierBehaviourComponentData behaviour;
    WalkComponentData walk;
    FixedPosition place;
    GameBuffComponent buffs;
    LastPositionComponent lastPosition;
    LastTramplePositionComponent lastTrample;
    UnitAnimation animation;
};

Entity CreateSoldierEntity(World& world, LastingSoldierComponents lasting) {
    return world.Create(std::move(lasting.soldier), lasting.behaviour, lasting.walk, lasting.place,
                        std::move(lasting.buffs), lasting.lastPosition, lasting.lastTrample, lasting.animation,
                        SoldierAttackComponentData(), RushComponentData(), SoldierHurtComponentData(),
                        SoldierCardComponentData());
}

bool IsSameSpot(Vector2d a, Vector2d b) { return Vector2d::DistanceSqr(a, b) < Fix::PointOne * Fix::PointOne; }

void HeadForOrderedCell(SoldierCell target, Vector2d position, WalkComponentData& walk) {
    const Vector2d corner = target.Corner();
    if (target == SoldierCell::None() || IsSameSpot(corner, walk.Target) || IsSameSpot(corner, position)) return;
    PeopleWalkSystem::SetTargetHelper(walk, corner);
}

bool HasEnemyInRange(const SoldierComponentData& soldier, const BuffSet& buffs, Vector2d position) {
    const Fix range = soldier.Config->atk_distance * buffs.AttackDistanceRate();
    return soldier.ClosestPoint != NoPoint && Vector2d::DistanceSqr(soldier.ClosestPoint, position) < range * range;
}

// The free cell with the fewest steps from `start`. Steps are not diagonal, and may cross obstacles.
std::optional<SoldierCell> FindFreeSoldierCell(const MapGrid& grid, SoldierCell start,
                                               std::span<const SoldierCell> taken) {
    TileMap<uint8_t> seen(grid.Width());
    std::vector<SoldierCell> found;
    const auto reach = [&](SoldierCell cell) {
        if (seen.Contains(cell.WeighedTile()) && !std::exchange(seen[cell.WeighedTile()], true)) found.push_back(cell);
    };
    reach(start);
    for (size_t next = 0; next < found.size(); ++next) {
        const SoldierCell cell = found[next];
        if (grid.IsWalkable(cell.WeighedTile(), NavMap::Soldier) && std::ranges::count(taken, cell) == 0) return cell;
        for (const TileIndex step : MapAlgorithms::NeighborOffsetList4) reach({cell.x + step.x, cell.y + step.y});
    }
    return std::nullopt;
}

}  // namespace

SoldierBehaviourSystem::SoldierBehaviourSystem(Scope& match)
    : _setup(match.Need<MatchSetup>()),
      _tables(match.Need<MatchTables>()),
      _timer(match.Need<GameTimer>()),
      _grid(match.Need<MapGrid>()),
      _map(match.Need<MapController>()),
      _gameBuffs(match.Need<GameBuffController>()),
      _buffHelper(match.Need<SoldierBuffHelper>()),
      _world(match.Need<World>()),
      _events(match.Need<EventBus>()),
      _cues(match.Need<Cues>()),
      _soldiers(_world) {
    match.Need<Commands>().Handle<SetSoldierTarget>([this](const SetSoldierTarget& command) {
        const auto* soldier = Find<SoldierComponentData>(command.soldierId);
        const bool isNameless = command.playerId == 0;  // Sent by another client.
        if (soldier && (isNameless || command.playerId == soldier->PlayerId))
            SetSoldierTargetById({command.targetIndex.x, command.targetIndex.y}, command.soldierId);
    });
}

bool SoldierBehaviourSystem::SpawnSoldier(const SoldierDescription& description, Vector3d bornPosition) {
    const int id = description.soldierId;
    if (_soldierEntityById.contains(id)) return false;
    const auto* tables = _setup.FindPlayer(description.playerId) ? &_tables.Of(description.playerId) : nullptr;
    const auto* config = tables ? tables->Get<SoldierConfig>().Find(description.key) : nullptr;
    const auto* group = config ? tables->Get<SoldierGroupConfig>().Find(config->GroupKey()) : nullptr;
    if (!group) {
        LogWarning("Soldier {} is left out: player {} has no {}", id, description.playerId, description.key);
        return false;
    }
    if (bornPosition == Vector3d::Zero) bornPosition = Standing(_map.GetMapCenter(description.playerId));

    LastingSoldierComponents born = {
        .soldier = {.Health = description.health,
                    .LastHealth = description.health,
                    .PlayerId = description.playerId,
                    .SoldierId = id,
                    .ConfigId = config->id,
                    .Config = config,
                    .Group = group,
                    .ExtraTag = std::string(description.extraTag)},
        .behaviour = {.TargetIndex = description.target,
                      .ForceMove = description.forceMoveToTarget && description.target != SoldierCell::None()},
        .walk = {.WalkerId = id, .Speed = config->moving_speed, .Width = config->width},
        .place = {bornPosition},
        .lastTrample = {bornPosition}};
    born.buffs = _buffHelper.BuffsAtBirth(born.soldier, _gameBuffs.GetBuffList(), _timer.CurrentTime());
    _soldierEntityById[id] = CreateSoldierEntity(_world, std::move(born));
    return true;
}

void SoldierBehaviourSystem::ConvertSoldierToConfig(int soldierId, const SoldierConfig& config, bool upgrade) {
    const Entity old = GetSoldierEntityById(soldierId);
    if (!_world.Exists(old)) return;
    LastingSoldierComponents next = {_world.Get<SoldierComponentData>(old),
                                     _world.Get<SoldierBehaviourComponentData>(old),
                                     _world.Get<WalkComponentData>(old),
                                     _world.Get<FixedPosition>(old),
                                     _world.Get<GameBuffComponent>(old),
                                     _world.Get<LastPositionComponent>(old),
                                     _world.Get<LastTramplePositionComponent>(old),
                                     _world.Get<UnitAnimation>(old)};
    // The new entity does not go on with a rush, so the soldier returns at once.
    if (const auto& rush = _world.Get<RushComponentData>(old); rush.Rushing) next.place.Position = rush.BackPos;
    next.soldier.ConfigId = config.id;
    next.soldier.Config = &config;
    next.soldier.Health = MaxHealthOf(next.soldier, next.buffs);
    if (!next.soldier.IsDead()) next.animation = {};
    _cues.Show<PLAY_EFFECT>({.key = upgrade ? "vfx_soldier_upgrade" : "vfx_soldier_degrade",
                             .position = next.place.Position,
                             .scale = config.width});
    _world.Destroy(old);
    _soldierEntityById[soldierId] = CreateSoldierEntity(_world, std::move(next));
}

void SoldierBehaviourSystem::SetSoldierDeadById(int soldierId) {
    auto* soldier = Find<SoldierComponentData>(soldierId);
    if (!soldier) return;
    soldier->Health = -1;
    soldier->Dismissed = true;
}

void SoldierBehaviourSystem::OnSoldierDead(int soldierId, Vector3d position) {
    if (_soldierEntityById.erase(soldierId) > 0) _events.Ask<ON_SOLDIER_DEAD>({soldierId, position});
}

void SoldierBehaviourSystem::SetSoldierTargetById(SoldierCell target, int soldierId) {
    auto* behaviour = Find<SoldierBehaviourComponentData>(soldierId);
    if (!behaviour || !_grid.terrain.Contains({target.x, target.y})) return;
    behaviour->TargetIndex = target;
    behaviour->ForceMove = true;
    _events.Ask<ON_SOLDIER_TARGET_SET>({soldierId, target});
}

void SoldierBehaviourSystem::SetSoldierGroupInfoById(int soldierId, int groupCount, int totalCount, int sameBondCount) {
    if (auto* card = Find<SoldierCardComponentData>(soldierId))
        *card = {groupCount, totalCount, sameBondCount, card->NearbyEnemyCount};
}

void SoldierBehaviourSystem::SetSoldierExtraTag(int soldierId, std::string_view tag) {
    if (auto* soldier = Find<SoldierComponentData>(soldierId)) soldier->ExtraTag = tag;
}

void SoldierBehaviourSystem::AddSoldierBuffList(int soldierId, std::span<const GameBuffBase> buffs) {
    auto* soldier = Find<SoldierComponentData>(soldierId);
    if (!soldier) return;
    for (const GameBuffBase& buff : buffs) {
        if (buff.PlayerId == soldier->PlayerId && IsForSoldierEntities(buff))
            _buffHelper.SoldierAddGameBuff(*soldier, *Find<GameBuffComponent>(soldierId), buff, _timer.CurrentTime());
    }
}

void SoldierBehaviourSystem::SetSoldierHealthById(int soldierId, int health) {
    if (_soldierEntityById.contains(soldierId)) _events.Ask<ON_SOLDIER_HEALTH_CHANGED>({soldierId, health});
}

Entity SoldierBehaviourSystem::GetSoldierEntityById(int soldierId) const {
    const auto found = _soldierEntityById.find(soldierId);
    return found == _soldierEntityById.end() ? Entity() : found->second;
}

SoldierCell SoldierBehaviourSystem::GetSoldierTargetById(int soldierId) const {
    const auto* behaviour = Find<const SoldierBehaviourComponentData>(soldierId);
    return behaviour && behaviour->TargetIndex != SoldierCell::None() ? behaviour->TargetIndex : NoTarget;
}

Vector3d SoldierBehaviourSystem::GetSoldierPositionById(int soldierId) const {
    const auto* place = Find<const FixedPosition>(soldierId);
    return place ? place->Position : NoPosition;
}

int SoldierBehaviourSystem::GetSoldierMaxHealthById(int soldierId) const {
    const auto* soldier = Find<const SoldierComponentData>(soldierId);
    return soldier ? MaxHealthOf(*soldier, *Find<const GameBuffComponent>(soldierId)) : 0;
}

// Adds the cells whose centres are inside the building, or one cell for a building of one tile.
void SoldierBehaviourSystem::OnAddBuildingAt(TileIndex index, int width) {
    const TileIndex middle = width % 2 == 0 ? index : index - TileIndex{1, 1};
    for (const TileIndex cell : MapAlgorithms::GetItemCoveredIndexByIndex(middle, width - 1))
        _builtOverCells.push_back({cell.x, cell.y});
}

void SoldierBehaviourSystem::OnFixedUpdate(Fix, Fix) {
    _soldiers.ForEach([this](const SoldierComponentData& soldier, const FixedPosition& place,
                             const GameBuffComponent& buffs, const RushComponentData&,
                             SoldierBehaviourComponentData& behaviour, WalkComponentData& walk) {
        behaviour.State = SoldierState::IDLE;
        if (soldier.IsDead()) return;
        const Vector2d position = OnGround(place.Position);
        HeadForOrderedCell(behaviour.TargetIndex, position, walk);
        if (walk.Walking) return;

        if (IsSameSpot(position, behaviour.TargetIndex.Middle())) behaviour.ForceMove = false;
        if (const SoldierCell cell = SoldierCell::At(position); std::ranges::count(_builtOverCells, cell) > 0) {
            _avoidingCommands.push_back({cell, soldier.SoldierId});
        } else if (HasEnemyInRange(soldier, *buffs.Buffs, position)) {
            behaviour.State = SoldierState::ATTACKING;
        }
    });
    _builtOverCells.clear();
}

void SoldierBehaviourSystem::AfterAllUpdate() {
    LeaveNewBuildings();
    ReportPositions();
}

// Soldiers who leave at the same time go to different cells, even if they belong to different players.
void SoldierBehaviourSystem::LeaveNewBuildings() {
    auto avoiding = std::exchange(_avoidingCommands, {});
    std::ranges::sort(avoiding, {}, &ChangeNearbyTargetIndexCommandType::soldierId);
    std::vector<SoldierCell> givenOut;
    for (const auto& [cell, soldierId] : avoiding) {
        const std::optional<SoldierCell> free = FindFreeSoldierCell(_grid, cell, givenOut);
        if (!free) return;
        givenOut.push_back(*free);
        SetSoldierTargetById(*free, soldierId);
    }
}

// Reports the place to which a rushing soldier returns. A rush can cross ground from which no path leads back, so a
// continued run must not place him there.
void SoldierBehaviourSystem::ReportPositions() {
    _positions.clear();
    _soldiers.ForEach([this](const SoldierComponentData& soldier, const FixedPosition& place, const GameBuffComponent&,
                             const RushComponentData& rush, const SoldierBehaviourComponentData&,
                             const WalkComponentData&) {
        if (soldier.IsDead()) return;
        _positions.push_back({soldier.SoldierId, OnGround(rush.Rushing ? rush.BackPos : place.Position)});
    });
    if (!_positions.empty()) _events.Dispatch<ON_SOLDIER_POSITIONS>(std::as_const(_positions));
}

void SoldierBehaviourSystem::AddToHash(StateHash& hash) const {
    hash.Shared("builtOverCells", _builtOverCells);
    hash.Shared("avoidingCommands", _avoidingCommands);
}
