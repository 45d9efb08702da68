#include "sim/building/placement_rules.h"

#include <cstdlib>
#include <deque>
#include <limits>

#include "sim/data/localization.h"

using MapAlgorithms::IsTileInArea;
using MapAlgorithms::NeighborOffsetList4;

namespace {

template <typename Test>
bool ForAllTiles(TileIndex index, int width, Test&& test) {
    const int back = (width - 1) / 2;
    for (int y = -back; y < width - back; ++y) {
        for (int x = -back; x < width - back; ++x) {
            if (!test(index + TileIndex{x, y})) return false;
        }
    }
    return true;
}

constexpr int AllSides = 0b1111;

// The side of `building` that the other building touches, as a bit. 0 if they don't touch.
int TouchedSide(const BuildingDao& building, TileIndex other, int otherWidth) {
    const int width = building.config->width;
    if (!MapAlgorithms::IsTwoBuildingNeighbor(building.index, other, width, otherWidth, true)) return 0;
    return 1 << MapAlgorithms::GetNeighborBuildingDirIndex(building.index, other, width, otherWidth);
}

// Whether a new building would close the last free side of a neighbour of the same type.
bool ClosesEntrance(const BuildingDao& neighbour, TileIndex index, const BuildingConfig& config,
                    const std::vector<const BuildingDao*>& sameType) {
    int sides = TouchedSide(neighbour, index, config.width);
    if (sides == 0) return false;
    for (const BuildingDao* other : sameType) sides |= TouchedSide(neighbour, other->index, other->config->width);
    return sides == AllSides;
}

// Buildings of the same type that may already use land in the new building's production area.
std::vector<const BuildingDao*> RivalsOf(TileIndex index, const BuildingConfig& config, int64_t playerId,
                                         const std::vector<const BuildingDao*>& sameType) {
    std::vector<const BuildingDao*> rivals;
    for (const BuildingDao* other : sameType) {
        const BuildingProductionConfig& caught = other->config->production_config;
        const int reach = (config.production_config.cover_width + caught.cover_width) / 2 + 1;
        if (!MapAlgorithms::IsTwoBuildingInRange(index, other->index, reach)) continue;
        if (other->BelongToSamePlayer(playerId) || !caught.cover_can_build) rivals.push_back(other);
    }
    return rivals;
}

}  // namespace

std::string PlacementConflicts::Headline(const Localization& texts) const {
    return reasons.Empty() ? "" : texts.GetBuildingFailedError(*reasons.begin());
}

PlacementRules::PlacementRules(Scope& match)
    : _setup(match.Need<MatchSetup>()),
      _policies(match.Need<Configurator>().Get<BuildingPosRecommendConfig>()),
      _grid(match.Need<MapGrid>()),
      _land(match.Need<MapModel>()),
      _buildings(match.Need<BuildingModel>()) {}

bool PlacementRules::IsTileCanBuild(TileIndex tile, BuildingTypeType type, PlacementConflicts* conflicts) const {
    if (IsFree(tile)) return !IsTooClose(tile, 1, type, conflicts);
    if (conflicts) conflicts->reasons.Add(BuildingFailedError::TILE_CONFLICT);
    return false;
}

bool PlacementRules::CanBuildingBuildAt(TileIndex index, const BuildingConfig& config, int64_t playerId) const {
    return CanBuildAt(index, config, playerId, BuildingsOfType(config.building_type));
}

bool PlacementRules::CanBuildAt(TileIndex index, const BuildingConfig& config, int64_t playerId,
                                const Buildings& sameType) const {
    return ForAllTiles(index, config.width, [this](TileIndex tile) { return IsFree(tile); }) &&
           !IsTooClose(index, config.width, config.building_type, nullptr) &&
           !(config.need_entrance && std::ranges::any_of(sameType,
                                                         [&](const BuildingDao* neighbour) {
                                                             return ClosesEntrance(*neighbour, index, config, sameType);
                                                         })) &&
           Catches(index, config, playerId, sameType);
}

bool PlacementRules::IsFree(TileIndex tile) const {
    return _grid.IsTileCanBuild(tile) && _grid.coverCount[tile] == 0 &&
           !(_ordered && IsTileInArea(tile, _ordered->index, _ordered->config->RealWidth()));
}

bool PlacementRules::IsTooClose(TileIndex index, int width, BuildingTypeType type,
                                PlacementConflicts* conflicts) const {
    using enum BuildingTypeType;
    return !ForAllTiles(index, width + 2, [&](TileIndex tile) {
        const BuildingDao* building = BuildingAt(tile);
        if (!building || building->config->building_type == type) return true;
        if (building->config->building_type == WALL || type == WALL) return true;
        if (!conflicts) return false;
        conflicts->reasons.Add(BuildingFailedError::TOO_CLOSE);
        conflicts->closeBuildings.Add(building->index);
        return false;
    });
}

bool PlacementRules::Catches(TileIndex index, const BuildingConfig& config, int64_t playerId,
                             const Buildings& sameType) const {
    const BuildingProductionConfig& production = config.production_config;
    if (production.nr_catch == "none") return true;
    const Buildings rivals = RivalsOf(index, config, playerId, sameType);
    bool catchesSome = false;
    return ForAllTiles(index, production.cover_width,
                       [&](TileIndex tile) {
                           const PlacementReport::CoveredTile covered = Cover(tile, production.nr_catch, rivals);
                           catchesSome |= covered.caught > 0;
                           return !covered.taken;
                       }) &&
           catchesSome;
}

// Tells what the building would gain from the tile.
PlacementReport::CoveredTile PlacementRules::Cover(TileIndex tile, const std::string& wanted,
                                                   const Buildings& rivals) const {
    const bool isProductivity = wanted == "productivity";
    const NrResourceConfig* resource = isProductivity ? nullptr : _land.GetNrConfigByIndex(tile);
    const int caught = isProductivity ? _grid.GetTileProductivityLevel(tile) : resource && resource->key == wanted;
    if (!isProductivity && caught == 0) return {tile};
    const bool taken = std::ranges::any_of(rivals, [&](const BuildingDao* rival) {
        return IsTileInArea(tile, rival->index, rival->config->production_config.cover_width);
    });
    return {tile, caught, taken};
}

const BuildingDao* PlacementRules::BuildingAt(TileIndex tile) const {
    if (_ordered && IsTileInArea(tile, _ordered->index, _ordered->config->width)) return &*_ordered;
    const int32_t id = _grid.building.Get(tile, -1);
    return id == -1 ? nullptr : _buildings.GetBuildingDaoByIndex(MapAlgorithms::GetTileIndexById(id));
}

PlacementRules::Buildings PlacementRules::BuildingsOfType(BuildingTypeType type) const {
    Buildings buildings;
    for (const BuildingDao* building : _buildings.GetBuildingList()) {
        if (building->config->building_type == type) buildings.push_back(building);
    }
    if (_ordered && _ordered->config->building_type == type) buildings.push_back(&*_ordered);
    return buildings;
}

PlacementReport PlacementRules::Examine(TileIndex index, const BuildingConfig& config) const {
    PlacementReport report;
    for (const TileIndex tile : MapAlgorithms::GetItemCoveredIndexByIndex(index, config.width)) {
        if (!IsTileCanBuild(tile, config.building_type, &report.conflicts)) report.blockedTiles.push_back(tile);
    }
    if (config.need_entrance) ExamineEntrances(index, config, report);
    if (config.production_config.nr_catch != "none") ExamineCover(index, config, report);
    return report;
}

void PlacementRules::ExamineEntrances(TileIndex index, const BuildingConfig& config, PlacementReport& report) const {
    const Buildings sameType = BuildingsOfType(config.building_type);
    const BuildingDao planned = {.index = index, .config = &config};
    int ownSides = 0;
    for (const BuildingDao* other : sameType) ownSides |= TouchedSide(planned, other->index, other->config->width);
    int blockedSides = 0;
    for (const BuildingDao* other : sameType) {
        const int side = TouchedSide(planned, other->index, other->config->width);
        if (side == 0 || (ownSides != AllSides && !ClosesEntrance(*other, index, config, sameType))) continue;
        blockedSides |= side;
        report.conflicts.closeBuildings.Add(other->index);
    }
    if (blockedSides == 0) return;
    report.conflicts.reasons.Add(BuildingFailedError::BLOCK_OTHER_BUILDING);
    ForAllTiles(index, config.width, [&](TileIndex tile) {
        for (size_t side = 0; side < NeighborOffsetList4.size(); ++side) {
            const bool liesThere = !IsTileInArea(tile + NeighborOffsetList4[side], index, config.width);
            if (liesThere && (blockedSides & 1 << side)) report.blockedTiles.push_back(tile);
        }
        return true;
    });
}

void PlacementRules::ExamineCover(TileIndex index, const BuildingConfig& config, PlacementReport& report) const {
    using enum BuildingFailedError::ReasonType;
    const BuildingProductionConfig& production = config.production_config;
    const Buildings rivals = RivalsOf(index, config, _setup.localPlayerId, BuildingsOfType(config.building_type));
    for (const TileIndex tile : MapAlgorithms::GetItemCoveredIndexByIndex(index, production.cover_width))
        report.covered.push_back(Cover(tile, production.nr_catch, rivals));
    const auto isCaught = [](const PlacementReport::CoveredTile& tile) { return tile.caught > 0 && !tile.taken; };
    if (std::ranges::none_of(report.covered, isCaught))
        report.conflicts.reasons.Add(production.nr_catch == "productivity" ? NO_PRODUCTIVITY : NO_NR);
    if (std::ranges::any_of(report.covered, &PlacementReport::CoveredTile::taken))
        report.conflicts.reasons.Add(COVERED_CONFLICT);
}

TileIndex PlacementRules::RecommendBuildingIndex(const BuildingConfig& config, TileIndex last,
                                                 std::optional<TileIndex> direction) const {
    constexpr int MostTilesSearched = 300;
    const BuildingPosRecommendConfig* row = _policies.At(config.id);
    const RecommendPolicyType policy = row ? row->recommend_policy : RecommendPolicyType::OFFSET;
    const auto beside = [&](TileIndex way) {
        return last + TileIndex{way.x * config.RealWidth(), way.y * config.RealWidth()};
    };
    const TileIndex next = beside(direction.value_or(TileIndex{1, 0}));
    if (policy == RecommendPolicyType::OFFSET) return next;

    const PlacementRules afterOrder = AfterOrder(config, last);
    const Buildings sameType = afterOrder.BuildingsOfType(config.building_type);
    const auto canBuild = [&](TileIndex tile) {
        return afterOrder.CanBuildAt(tile, config, _setup.localPlayerId, sameType);
    };
    if (policy == RecommendPolicyType::COMBINE && direction && canBuild(next)) return next;
    return afterOrder.FindNearest(last, MostTilesSearched, canBuild).value_or(beside({1, 0}));
}

std::optional<TileIndex> PlacementRules::FindNextPlace(const BuildingConfig& config, TileIndex last,
                                                       std::optional<TileIndex> direction) const {
    constexpr int MostTilesBetween = 4;
    const PlacementRules afterOrder = AfterOrder(config, last);
    std::optional<TileIndex> next = RecommendBuildingIndex(config, last, direction);
    if (!afterOrder.Examine(*next, config).CanBuild()) next = afterOrder.FindNearestPlace(config, last);
    if (!next) return next;
    const TileIndex way = *next - last;
    const bool isNear = std::abs(way.x) + std::abs(way.y) <= config.RealWidth() + MostTilesBetween;
    return isNear ? next : std::nullopt;
}

PlacementRules PlacementRules::AfterOrder(const BuildingConfig& config, TileIndex index) const {
    PlacementRules rules = *this;
    rules._ordered = BuildingDao{.player_id = _setup.localPlayerId, .index = index, .config = &config};
    return rules;
}

std::optional<TileIndex> PlacementRules::FindNearestPlace(const BuildingConfig& config, TileIndex start) const {
    const Buildings sameType = BuildingsOfType(config.building_type);
    return FindNearest(start, std::numeric_limits<int>::max(), [&](TileIndex tile) {
        // CanBuildAt comes first because it is quicker.
        return CanBuildAt(tile, config, _setup.localPlayerId, sameType) && Examine(tile, config).CanBuild();
    });
}

template <typename Test>
std::optional<TileIndex> PlacementRules::FindNearest(TileIndex start, int mostTiles, Test&& canBuild) const {
    TileMap<uint8_t> seen(_grid.Width());
    if (!seen.Contains(start)) return std::nullopt;
    seen[start] = true;
    std::deque<TileIndex> queue = {start};
    for (int examined = 0; examined < mostTiles && !queue.empty(); ++examined) {
        const TileIndex tile = queue.front();
        queue.pop_front();
        if (canBuild(tile)) return tile;
        if (!_grid.IsTileUnlocked(tile)) continue;
        for (const TileIndex offset : NeighborOffsetList4) {
            const TileIndex next = tile + offset;
            if (!seen.Contains(next) || std::exchange(seen[next], true)) continue;
            queue.push_back(next);
        }
    }
    return std::nullopt;
}
