#include "sim/units/soldiers/soldier_placement.h"

#include <algorithm>
#include <unordered_map>

#include "sim/building/building_model.h"
#include "sim/ecs/soldiers/soldier_behaviour_system.h"
#include "sim/math/collision_detect_helper.h"
#include "sim/units/soldiers/soldier_model.h"

namespace {

constexpr size_t MostStartTiles = 500;
constexpr int HeaviestBesideWideSoldier = 9;
constexpr TileIndex CornersOfTile[] = {{0, 0}, {1, 0}, {0, 1}, {1, 1}};

bool IsAmongTiles(TileIndex tile, std::span<const TileIndex> tiles) {
    return std::ranges::find(tiles, tile) != tiles.end();
}

}  // namespace

SoldierPlacement::SoldierPlacement(Scope& match)
    : _grid(match.Need<MapGrid>()),
      _map(match.Need<MapController>()),
      _navigation(match.Need<Navigation>()),
      _buildings(match.Need<BuildingModel>()),
      _model(match.Need<SoldierModel>()),
      _entities(match.Need<SoldierBehaviourSystem>()) {}

int SoldierPlacement::Weight(TileIndex tile) const { return _grid.GetTileWeight(tile, NavMap::Soldier, true); }

void SoldierPlacement::InitSetPositionsForSoldierGroup(const SoldierGroupDao& group) {
    std::vector<const SoldierDao*> waiting = _model.GetSoldierListByGroupId(group.groupId);
    const auto isWaiting = [&](const SoldierDao& soldier) { return std::ranges::count(waiting, &soldier) > 0; };
    Tiles tried;  // If others enclose a free tile, only a few soldiers find room there. The rest needs another one.
    while (!waiting.empty()) {
        Tiles obstacles = FindObstacles(_model, _buildings, group.playerId, isWaiting);
        obstacles.insert(obstacles.end(), tried.begin(), tried.end());
        const std::optional<TileIndex> start = FindStartTile(_map.GetMapCenter(group.playerId), obstacles);
        if (!start) return;
        tried.push_back(*start);
        std::vector<int> widths;
        for (const SoldierDao* soldier : waiting) widths.push_back(soldier->config->width);
        const Tiles cells = _navigation.FindSoldierPositionsInMapWithSortedWidthList(widths, *start, obstacles);
        for (size_t place = 0; place < cells.size(); ++place)
            _entities.SetSoldierTargetById({cells[place].x, cells[place].y}, waiting[place]->soldier_id);
        waiting.erase(waiting.begin(), waiting.begin() + std::ssize(cells));
    }
}

SoldierPlacement::Tiles SoldierPlacement::FindObstacles(const SoldierModel& army, const BuildingModel& town,
                                                        int64_t playerId, const IsSettingOut& isSettingOut) {
    Tiles obstacles;
    for (const SoldierDao* other : army.GetPlayerSoldierList(playerId)) {
        if (isSettingOut(*other)) continue;
        const TileIndex tile = other->target.WeighedTile();
        obstacles.push_back(tile);
        if (other->config->width <= 1) continue;
        for (const TileIndex step : CollisionDetectHelper::EightDirections) obstacles.push_back(tile + step);
    }
    std::unordered_map<TileIndex, int> wallsAtCorner;
    for (const BuildingDao* building : town.GetBuildingList()) {
        if (building->config->building_type != BuildingTypeType::WALL) continue;
        for (const TileIndex corner : CornersOfTile) {
            if (++wallsAtCorner[building->index + corner] == 4) obstacles.push_back(building->index + corner);
        }
    }
    return obstacles;
}

std::optional<TileIndex> SoldierPlacement::FindStartTile(TileIndex center, const Tiles& obstacles) const {
    Tiles found = {center};
    for (size_t next = 0; next < std::min(found.size(), MostStartTiles); ++next) {
        const TileIndex tile = found[next];
        if (Weight(tile) == DefaultWeight && !IsAmongTiles(tile, obstacles)) return tile;
        for (const TileIndex step : MapAlgorithms::NeighborOffsetList4) {
            if (_grid.terrain.Contains(tile + step) && !IsAmongTiles(tile + step, found)) found.push_back(tile + step);
        }
    }
    return std::nullopt;
}

bool SoldierPlacement::IsSoldierGroupHasPatrolTarget(const SoldierGroupDao& group) const {
    const auto first = std::ranges::find_if_not(group.soldiers, &SoldierDao::IsDead);
    return first != group.soldiers.end() &&
           _entities.GetSoldierTargetById((*first)->soldier_id) != SoldierBehaviourSystem::NoTarget;
}

void SoldierPlacement::CheckIfShouldSetSoldierTarget(const SoldierGroupDao& group,
                                                     std::span<SoldierDao* const> newcomers) {
    if (!IsSoldierGroupHasPatrolTarget(group)) return;
    Tiles taken;
    for (const SoldierDao* mate : group.soldiers) {
        const SoldierCell cell = _entities.GetSoldierTargetById(mate->soldier_id);
        if (cell != SoldierBehaviourSystem::NoTarget && std::ranges::count(newcomers, mate) == 0)
            taken.push_back(cell.WeighedTile());
    }
    for (const SoldierDao* soldier : newcomers) {
        const std::optional<TileIndex> tile = Choose(FindCandidates(taken), taken, soldier->config->width);
        if (!tile) continue;
        taken.push_back(*tile);
        _entities.SetSoldierTargetById({tile->x - 1, tile->y - 1}, soldier->soldier_id);
    }
}

// Returns free tiles next to the group. If there are none, returns another free tile nearby.
SoldierPlacement::Tiles SoldierPlacement::FindCandidates(const Tiles& taken) const {
    Tiles around, candidates;
    for (const TileIndex tile : taken) {
        for (const TileIndex step : MapAlgorithms::NeighborOffsetList4) {
            around.push_back(tile + step);
            if (Weight(tile + step) == DefaultWeight && !IsAmongTiles(tile + step, taken))
                candidates.push_back(tile + step);
        }
    }
    if (!candidates.empty()) return candidates;
    for (size_t next = 0; next < around.size(); ++next) {
        const TileIndex tile = around[next];
        if (Weight(tile) == DefaultWeight && !IsAmongTiles(tile, taken)) return {tile};
        for (const TileIndex step : MapAlgorithms::NeighborOffsetList4) {
            if (Weight(tile + step) == DefaultWeight && !IsAmongTiles(tile + step, around))
                around.push_back(tile + step);
        }
    }
    return {};
}

// Returns the first candidate. For a wide soldier, searches outwards from the candidates for a tile whose neighbours
// weigh at most HeaviestBesideWideSoldier.
std::optional<TileIndex> SoldierPlacement::Choose(Tiles candidates, const Tiles& taken, int width) const {
    const size_t given = candidates.size();
    for (size_t next = 0; next < candidates.size(); ++next) {
        const TileIndex tile = candidates[next];
        const auto isHeavy = [&](TileIndex step) { return Weight(tile + step) > HeaviestBesideWideSoldier; };
        if (width <= 1 || std::ranges::none_of(CollisionDetectHelper::EightDirections, isHeavy)) return tile;
        for (const TileIndex step : MapAlgorithms::NeighborOffsetList4) {
            const TileIndex beside = tile + step;
            if (Weight(beside) == DefaultWeight && !IsAmongTiles(beside, taken) &&
                !IsAmongTiles(beside, std::span(candidates).subspan(given)))
                candidates.push_back(beside);
        }
    }
    return std::nullopt;
}
