#include "sim/script/town_words.h"

#include <fmt/format.h>

#include "sim/ecs/enemy_attack_system.h"
#include "sim/match/building_requests.h"
#include "sim/match/exploration.h"
#include "sim/math/collision_detect_helper.h"

namespace {

// How far a player looks for the best place: around his headquarters, around one that he names, and for any at all.
constexpr int TownReach = 15, PlaceReach = 5, AnyReach = 40;

TileIndex ReadPlace(ScriptLine& line) {
    const int x = line.WholeNumber(), y = line.WholeNumber();
    return line.match.Need<MapController>().GetMapCenter() + TileIndex{x, y};
}

const BuildingConfig& ReadConfig(ScriptLine& line) {
    const std::string key = line.Text();
    const BuildingConfig* config = line.match.Need<MatchTables>().Of(LocalPlayer).Get<BuildingConfig>().Find(key);
    if (!config) throw std::runtime_error("no such building: " + key);
    return *config;
}

// The place at which the building brings most; of equal ones the nearest.
std::optional<TileIndex> FindPlace(Match& match, const BuildingConfig& config, TileIndex wanted, int reach) {
    const auto& rules = match.Get<PlacementRules>();
    const auto& worth = match.Need<BuildingWorth>();
    std::optional<TileIndex> best;
    std::pair<Fix, Fix> bestValue;
    ForEachTile(2 * reach + 1, [&](TileIndex offset) {
        const TileIndex tile = wanted + offset - TileIndex{reach, reach};
        if (!rules.CanBuildingBuildAt(tile, config, match.Need<MatchSetup>().localPlayerId)) return;
        const std::pair value = {worth.CalculateProductivityFactorByIndex(config, tile),
                                 -Vector2d::DistanceSqr(tile, wanted)};
        if (best && value <= bestValue) return;
        best = tile;
        bestValue = value;
    });
    return best;
}

template <typename Fits>
TileIndex FindBuilding(ScriptLine& line, Fits&& fits) {
    const std::string key = line.Text();
    for (const auto& building : line.match.Need<BuildingModel>().GetBuildingList()) {
        if (building->config->key == key && fits(*building)) return building->index;
    }
    throw Refused("there is no such building");
}

bool IsIdle(const BuildingDao& building) {
    return building.working && building.building_state == BuildingStateType::BUILD_FINISHED;
}

void Expect(bool isSent) {
    if (!isSent) throw Refused("it is refused");
}

}  // namespace

namespace TownWords {

void Build(ScriptLine& line) {
    const BuildingConfig& config = ReadConfig(line);
    const int reach = line.AtEnd() ? TownReach : PlaceReach;
    const TileIndex wanted = line.AtEnd() ? line.match.Need<MapController>().GetMapCenter() : ReadPlace(line);
    std::optional<TileIndex> place = FindPlace(line.match, config, wanted, reach);
    if (!place) place = FindPlace(line.match, config, wanted, AnyReach);
    if (!place) throw Refused("there is no room");
    Expect(line.match.Get<BuildingRequests>().AddBuilding(config, *place));
}

void Wall(ScriptLine& line) {
    const BuildingConfig& config = ReadConfig(line);
    const TileIndex from = ReadPlace(line), to = ReadPlace(line);
    const auto& rules = line.match.Get<PlacementRules>();
    std::vector<TileIndex> tiles;
    for (TileIndex tile = from;;) {
        if (rules.IsTileCanBuild(tile, config.building_type)) tiles.push_back(tile);
        if (tile == to) break;
        tile = tile + TileIndex{(to.x > tile.x) - (to.x < tile.x), (to.y > tile.y) - (to.y < tile.y)};
    }
    if (!tiles.empty()) Expect(line.match.Get<BuildingRequests>().AddWalls(config, tiles));
}

void Upgrade(ScriptLine& line) {
    Expect(line.match.Get<BuildingRequests>().UpgradeBuildings({FindBuilding(line, IsIdle)}));
}

void UpgradeAll(ScriptLine& line) {
    auto& requests = line.match.Get<BuildingRequests>();
    Expect(requests.UpgradeBuildings(requests.GetUpgradeAllBuildingList(FindBuilding(line, IsIdle))));
}

void Repair(ScriptLine& line) {
    const TileIndex building = FindBuilding(line, [](const BuildingDao& b) { return b.health < b.MaxHealth(); });
    Expect(line.match.Get<BuildingRequests>().RepairBuildings({building}));
}

void Remove(ScriptLine& line) {
    const TileIndex building = FindBuilding(line, [](const BuildingDao&) { return true; });
    Expect(line.match.Get<BuildingRequests>().RemoveBuildings({building}));
}

void Explore(ScriptLine& line) {
    auto& exploration = line.match.Need<Exploration>();
    const auto& grid = line.match.Need<MapGrid>();
    const TileIndex headquarter = line.match.Need<MapController>().GetMapCenter();
    for (int distance = 1; distance < grid.Width() / 2; ++distance) {
        for (const TileIndex way : CollisionDetectHelper::EightDirections) {
            const TileIndex tile = headquarter + TileIndex{way.x * distance, way.y * distance};
            if (grid.IsTileUnlocked(tile)) continue;
            if (const auto offer = exploration.GetOffer(tile)) return Expect(exploration.Explore(*offer));
        }
    }
    throw Refused("no way leads into the fog");
}

void Hit(ScriptLine& line) {
    const TileIndex building = FindBuilding(line, [](const BuildingDao& b) { return !b.damaged; });
    line.match.Need<Commands>().Send(HitBuilding{.index = building, .damage = line.WholeNumber()});
}

void HandleHits(Match& match) {
    match.Need<Commands>().Handle<HitBuilding>([&match](const HitBuilding& hit) {
        const int building = MapAlgorithms::GetTileIdByIndex(hit.index);
        match.Get<EnemyAttackSystem>().EnemyBuildingAttackMap.Add(building, {.Damage = hit.damage});
    });
}

Fix CountBuildings(ScriptLine& line) {
    const std::string key = line.Text();
    return int(std::ranges::count_if(line.match.Need<BuildingModel>().GetBuildingList(), [&](const auto& building) {
        if (key == "ruined") return building->damaged;
        return key == "all" || (building->working && building->config->key == key);
    }));
}

Fix Stock(ScriptLine& line) { return line.match.Need<ResourceModel>().GetResourceLeftByKey(line.Text()); }
Fix Production(ScriptLine& line) { return line.match.Need<ResourceController>().GetResProductionSpeed(line.Text()); }
Fix CountUnlockedTiles(ScriptLine& line) { return line.match.Need<MapController>().GetCurrentUnlockTileCount(); }

std::string Ledger(const Match& match) {
    const auto& stock = match.Need<ResourceModel>();
    std::string ledger = fmt::format("day {}", int(match.Need<GameTimer>().CurrentTime()) / 20);
    for (const ResourceConfig& resource : match.Need<MatchTables>().Of(LocalPlayer).Get<ResourceConfig>()) {
        ledger += fmt::format("  {} {}", resource.key, stock.GetResourceLeftByKey(resource.key));
        if (!resource.is_static) {
            ledger += fmt::format("/{} {:+}", stock.GetResourceCapacity(resource.key),
                                  match.Need<ResourceController>().GetResProductionSpeed(resource.key));
        }
    }
    return ledger;
}

}  // namespace TownWords
