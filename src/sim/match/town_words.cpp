/*
 * Carries out the words of a script that order, damage and measure a town. The ordering words read
 * their arguments from the line in order, turn them into a row, a tile or an existing building,
 * and pass these to the match's request objects. ReadConfig throws std::runtime_error for an
 * unknown key, while an order that cannot be carried out throws Refused. Hit only sends a command,
 * which needs the handler that HandleHits registers.
 */
#include "sim/match/town_words.h"

#include <fmt/format.h>

#include "sim/ecs/enemy_attack_system.h"
#include "sim/match/building_requests.h"
#include "sim/match/exploration.h"

namespace {

constexpr int PlaceReach = 10;  // So far from where a building is wanted a player looks for a better place.

TileIndex ReadPlace(ScriptLine& line) {
    // The numbers are offsets from the map's centre. Separate declarators fix the reading order, x
    // before y; function arguments would not.
    const int x = line.WholeNumber(), y = line.WholeNumber();
    return line.match.Need<MapController>().GetMapCenter() + TileIndex{x, y};
}

const BuildingConfig& ReadConfig(ScriptLine& line) {
    const std::string key = line.Text();
    const BuildingConfig* config = line.match.Need<MatchTables>().Of(0).Get<BuildingConfig>().Find(key);
    if (!config) throw std::runtime_error("no such building: " + key);
    return *config;
}

// The place at which the building brings most; of equal ones the nearest.
std::optional<TileIndex> FindPlace(Match& match, const BuildingConfig& config, TileIndex wanted) {
    const auto& rules = match.Get<PlacementRules>();
    const auto& worth = match.Need<BuildingWorth>();
    std::optional<TileIndex> best;
    std::pair<Fix, Fix> bestValue;
    ForEachTile(2 * PlaceReach + 1, [&](TileIndex offset) {
        // The square has 21 tiles a side; subtracting 10 puts `wanted` at offset (10, 10), its
        // middle.
        const TileIndex tile = wanted + offset - TileIndex{PlaceReach, PlaceReach};
        if (!rules.CanBuildingBuildAt(tile, config, match.Need<MatchSetup>().localPlayerId)) return;
        // Pairs compare by their first part, then by the second. The distance is negated so that
        // nearer counts as more: (1, -4) beats (1, -9) but loses to (2, -50).
        const std::pair value = {worth.CalculateProductivityFactorByIndex(config, tile),
                                 -Vector2d::DistanceSqr(tile, wanted)};
        // Without the check of `best`, a first tile worth (0, -9) would lose to the default (0,
        // 0). Equal values keep the tile found earlier.
        if (best && value <= bestValue) return;
        best = tile;
        bestValue = value;
    });
    return best;
}

// Takes the first match in list order and returns its tile. A key that no row has ends in the same
// refusal as a key without a fitting building.
template <typename Fits>
TileIndex FindBuilding(ScriptLine& line, Fits&& fits) {
    const std::string key = line.Text();
    for (const auto& building : line.match.Need<BuildingModel>().GetBuildingList()) {
        if (building->config->key == key && fits(*building)) return building->index;
    }
    throw Refused("there is no such building");
}

void Expect(bool isSent) {
    if (!isSent) throw Refused("it is refused");
}

}  // namespace

namespace TownWords {

void Build(ScriptLine& line) {
    const BuildingConfig& config = ReadConfig(line);
    const TileIndex wanted = line.AtEnd() ? line.match.Need<MapController>().GetMapCenter() : ReadPlace(line);
    const std::optional<TileIndex> place = FindPlace(line.match, config, wanted);
    if (!place) throw Refused("there is no room");
    Expect(line.match.Get<BuildingRequests>().AddBuilding(config, *place));
}

void Wall(ScriptLine& line) {
    const BuildingConfig& config = ReadConfig(line);
    const TileIndex from = ReadPlace(line), to = ReadPlace(line);
    // The sign of each difference gives a step of -1, 0 or 1 per axis: from (0, 0) to (3, -3) it
    // is (1, -1), which visits four tiles.
    const TileIndex step = {(to.x > from.x) - (to.x < from.x), (to.y > from.y) - (to.y < from.y)};
    const auto& rules = line.match.Get<PlacementRules>();
    std::vector<TileIndex> tiles;
    for (TileIndex tile = from;; tile = tile + step) {
        // Blocked tiles are left out and the rest is still ordered. A line without one usable tile
        // is refused before any request.
        if (rules.IsTileCanBuild(tile, config.building_type)) tiles.push_back(tile);
        if (tile == to || step == TileIndex()) break;
    }
    Expect(!tiles.empty() && line.match.Get<BuildingRequests>().AddWalls(config, tiles));
}

void Upgrade(ScriptLine& line) {
    const TileIndex building = FindBuilding(line, [](const BuildingDao& b) { return b.working && !b.HasWorker(); });
    Expect(line.match.Get<BuildingRequests>().UpgradeBuildings({building}));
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
    const auto offer = exploration.GetOffer(ReadPlace(line));
    if (!offer) throw Refused("no way leads into the fog there");
    Expect(exploration.Explore(*offer));
}

void Hit(ScriptLine& line) {
    const TileIndex building = FindBuilding(line, [](const BuildingDao& b) { return !b.damaged; });
    line.match.Need<Commands>().Send(HitBuilding{.index = building, .damage = line.WholeNumber()});
}

void HandleHits(Match& match) {
    match.Need<Commands>().Handle<HitBuilding>([&match](const HitBuilding& hit) {
        const int building = MapAlgorithms::GetTileIdByIndex(hit.index);
        // Only enters the damage in the attack map under the tile's id; the building's health is
        // not touched here.
        match.Get<EnemyAttackSystem>().EnemyBuildingAttackMap.Add(building, {.Damage = hit.damage});
    });
}

Fix CountBuildings(ScriptLine& line) {
    const std::string key = line.Text();
    return int(std::ranges::count_if(line.match.Need<BuildingModel>().GetBuildingList(), [&](const auto& building) {
        // The two special words are tested before keys: "ruined" counts damaged buildings of every
        // kind, "all" counts the whole list, and a key counts only working buildings.
        if (key == "ruined") return building->damaged;
        return key == "all" || (building->working && building->config->key == key);
    }));
}

Fix Stock(ScriptLine& line) { return line.match.Need<ResourceModel>().GetResourceLeftByKey(line.Text()); }
Fix Production(ScriptLine& line) { return line.match.Need<ResourceController>().GetResProductionSpeed(line.Text()); }
Fix CountUnlockedTiles(ScriptLine& line) { return line.match.Need<MapController>().GetCurrentUnlockTileCount(); }

std::string Ledger(const Match& match) {
    const auto& stock = match.Need<ResourceModel>();
    // Integer division: a time of 59 gives day 2, and the first day is 0.
    std::string ledger = fmt::format("day {}", int(match.Need<GameTimer>().CurrentTime()) / 20);
    for (const ResourceConfig& resource : match.Need<MatchTables>().Of(0).Get<ResourceConfig>()) {
        ledger += fmt::format("  {} {}", resource.key, stock.GetResourceLeftByKey(resource.key));
        if (!resource.is_static) {
            ledger += fmt::format("/{} {:+}", stock.GetResourceCapacity(resource.key),
                                  match.Need<ResourceController>().GetResProductionSpeed(resource.key));
        }
    }
    return ledger;
}

}  // namespace TownWords
