/*
 * Lets a script build, change and count a town's buildings and read its resources. Readers check
 * keys and numbers while the line is read, and the actions keep copies of them. Buildings and
 * places are looked up when an action runs, so a repeated line can pick another one each time.
 * Most changes go through BuildingRequests, and Expect turns a false answer into Refused. Hit
 * sends a command instead, which is carried out by the handler that HandleHits registers.
 */
#include "sim/script/town_words.h"

#include <fmt/format.h>

#include "sim/building/building_controller.h"
#include "sim/ecs/enemies/enemy_attack_system.h"
#include "sim/match/building_requests.h"
#include "sim/match/exploration.h"
#include "sim/match/match.h"
#include "sim/math/collision_detect_helper.h"
#include "sim/script/script_places.h"

namespace {

// How far to search for a place. If there is none, a second search uses AnyReach.
constexpr int TownReach = 15, PlaceReach = 5, AnyReach = 40;

constexpr int FarthestPlace = 1000, HardestHit = 1'000'000;

// The two variables are initialised in the order written, so x is taken from the line before y.
// Wall relies on the same rule for its two places.
TileIndex ReadPlace(ScriptLine& line) {
    const int x = line.WholeNumber(-FarthestPlace, FarthestPlace), y = line.WholeNumber(-FarthestPlace, FarthestPlace);
    return {x, y};
}

// Returns the key so that the check fits into an initialiser. Throwing here lets Script::Check
// find a misspelt key.
std::string KnownBuilding(std::string key, const Configurator& tables) {
    if (!tables.Get<BuildingConfig>().Find(key)) throw std::runtime_error(fmt::format("\"{}\" is no building", key));
    return key;
}

std::string KnownResource(std::string key, const Configurator& tables) {
    if (!tables.Get<ResourceConfig>().Find(key)) throw std::runtime_error(fmt::format("\"{}\" is no resource", key));
    return key;
}

// Returns the building's row. Throws if the player may not build one more, or cannot pay for it.
const BuildingConfig& AvailableRowOf(const Match& match, const std::string& key) {
    // The row comes from the local player's own tables in the match, not from those the line was
    // read with. The key must exist there, since the result of Find is used at once. KnownBuilding
    // has checked it against the reader's tables.
    const BuildingConfig& config = *match.Need<MatchTables>().Of(LocalPlayer).Get<BuildingConfig>().Find(key);
    if (!match.Need<BuildingRequests>().IsBuildingCanBuildDetailed(config))
        throw Refused("it is too dear, or not discovered or granted yet");
    return config;
}

// Returns the oldest building of this kind that fits, or else the oldest one. Throws if there is none of this kind.
TileIndex FindBuilding(const Match& match, const std::string& key, bool (*fits)(const BuildingDao&)) {
    // Age is judged by the order of GetBuildingList alone. The first building of the kind is
    // remembered in case none fits.
    std::optional<TileIndex> eldest;
    for (const auto& building : match.Need<BuildingModel>().GetBuildingList()) {
        if (building->config->key != key) continue;
        if (fits(*building)) return building->index;
        if (!eldest) eldest = building->index;
    }
    // The caller may get a building that does not fit. Upgrade and Repair send it anyway and let
    // the request's answer decide, while Hit tests it again.
    if (!eldest) throw std::runtime_error("the town has no such building");
    return *eldest;
}

bool IsIdle(const BuildingDao& building) {
    return building.working && building.building_state == BuildingStateType::BUILD_FINISHED;
}

// Used for requests that report failure only as false, so that repeated lines try again and
// `expect refused` can catch it.
void Expect(bool isSent) {
    if (!isSent) throw Refused("it is refused");
}

}  // namespace

namespace TownWords {

ScriptAction Build(ScriptLine& line, const Configurator& tables) {
    const std::string key = KnownBuilding(line.Text(), tables);
    // Must come before the place is read, because ReadPlace uses up the coordinates that AtEnd
    // looks for. A named place is searched closely, while without one the wider square around the
    // map's centre is used.
    const int reach = line.AtEnd() ? TownReach : PlaceReach;
    const TileIndex offset = line.AtEnd() ? TileIndex() : ReadPlace(line);
    return [=](Match& match) {
        // Checked before the search, so a building that is not available is refused for that
        // reason and not for lack of room.
        const BuildingConfig& config = AvailableRowOf(match, key);
        const TileIndex wanted = match.Need<MapController>().GetMapCenter() + offset;
        std::optional<TileIndex> place = ScriptPlaces::ForBuilding(match, config, wanted, reach);
        // Runs only if the smaller square has no place at all. This search also ranks by
        // productivity before distance, so the site can be far from the wanted tile.
        if (!place) place = ScriptPlaces::ForBuilding(match, config, wanted, AnyReach);
        if (!place) throw Refused("there is no room");
        Expect(match.Need<BuildingRequests>().AddBuilding(config, *place));
    };
}

std::string ReadWall(ScriptLine& line, const Configurator& tables) {
    std::string key = KnownBuilding(line.Text(), tables);
    // KnownBuilding has just found this key in the same table, so Find gives a row here.
    if (tables.Get<BuildingConfig>().Find(key)->building_type != BuildingTypeType::WALL)
        throw std::runtime_error(fmt::format("\"{}\" is no wall", key));
    return key;
}

// Takes tiles of the map, whereas the script gives offsets from the centre, which Wall adds. Tiles
// that cannot hold the wall are left out, and only a line without a single usable tile is refused.
void BuildWall(Match& match, const std::string& key, TileIndex from, TileIndex to) {
    const BuildingConfig& config = AvailableRowOf(match, key);
    const std::vector<TileIndex> tiles = ScriptPlaces::ForWall(match, config, from, to);
    if (tiles.empty()) throw Refused("there is no room");
    Expect(match.Need<BuildingRequests>().AddWalls(config, tiles));
}

ScriptAction Wall(ScriptLine& line, const Configurator& tables) {
    const std::string key = ReadWall(line, tables);
    const TileIndex from = ReadPlace(line), to = ReadPlace(line);
    return [=](Match& match) {
        // The centre is known only in a match, so the offsets are kept until the action runs.
        const TileIndex center = match.Need<MapController>().GetMapCenter();
        BuildWall(match, key, center + from, center + to);
    };
}

ScriptAction Upgrade(ScriptLine& line, const Configurator& tables) {
    return [key = KnownBuilding(line.Text(), tables)](Match& match) {
        Expect(match.Need<BuildingRequests>().UpgradeBuildings({FindBuilding(match, key, IsIdle)}));
    };
}

ScriptAction Improve(ScriptLine& line, const Configurator& tables) {
    std::vector<std::string> keys;
    // Reads at least one key: with none, Text throws because the line ends too soon.
    do keys.push_back(KnownBuilding(line.Text(), tables));
    while (!line.AtEnd());
    return [keys](Match& match) {
        auto& requests = match.Need<BuildingRequests>();
        // The order of the keys is the order of preference. With `improve a b`, a building of kind
        // b is upgraded only if none of kind a can be. Each run upgrades one building.
        for (const std::string& key : keys) {
            // The return inside ends both loops right after the request, so the walk never goes on
            // over a list that the request may have changed.
            for (const auto& building : match.Need<BuildingModel>().GetBuildingList()) {
                if (building->config->key == key &&
                    requests.CheckCanBuildingUpgradeReason(building->index) == BuildingUpgradeFailedReason::OK)
                    return Expect(requests.UpgradeBuildings({building->index}));
            }
        }
        throw Refused("none of them can be upgraded now");
    };
}

ScriptAction UpgradeAll(ScriptLine& line, const Configurator& tables) {
    return [key = KnownBuilding(line.Text(), tables)](Match& match) {
        auto& requests = match.Need<BuildingRequests>();
        // One building of the kind is enough here: GetUpgradeAllBuildingList works out from its
        // tile which buildings to upgrade.
        Expect(requests.UpgradeBuildings(requests.GetUpgradeAllBuildingList(FindBuilding(match, key, IsIdle))));
    };
}

ScriptAction Repair(ScriptLine& line, const Configurator& tables) {
    return [key = KnownBuilding(line.Text(), tables)](Match& match) {
        // If no building of this kind is hurt, FindBuilding returns the first one, and the request
        // decides about it.
        const auto isHurt = [](const BuildingDao& building) { return building.health < building.MaxHealth(); };
        Expect(match.Need<BuildingRequests>().RepairBuildings({FindBuilding(match, key, isHurt)}));
    };
}

ScriptAction Remove(ScriptLine& line, const Configurator& tables) {
    return [key = KnownBuilding(line.Text(), tables)](Match& match) {
        // Every building fits, so the first of its kind in the list is removed.
        const auto any = [](const BuildingDao&) { return true; };
        Expect(match.Need<BuildingRequests>().RemoveBuildings({FindBuilding(match, key, any)}));
    };
}

ScriptAction Hit(ScriptLine& line, const Configurator& tables) {
    const std::string key = KnownBuilding(line.Text(), tables);
    const int damage = line.WholeNumber(0, HardestHit);
    return [=](Match& match) {
        // Captures nothing, as it must to become the plain function pointer that FindBuilding
        // takes.
        const auto stands = [](const BuildingDao& building) { return !building.damaged; };
        const TileIndex target = FindBuilding(match, key, stands);
        // FindBuilding falls back to a ruin if no building of the kind stands, so the result is
        // tested again. This is not thrown as Refused, so a repeated `hit` ends here.
        if (!stands(*match.Need<BuildingModel>().GetBuildingDaoByIndex(target)))
            throw std::runtime_error("it is a ruin already");
        match.Need<Commands>().Send(HitBuilding{.index = target, .damage = damage});
    };
}

void Explore(Match& match) {
    auto& exploration = match.Need<Exploration>();
    const auto& grid = match.Need<MapGrid>();
    const TileIndex headquarter = match.Need<MapController>().GetMapCenter();
    // Looks outward from the headquarters along eight straight lines, nearest tiles first. At
    // distance 3, the direction (1,-1) gives the offset (3,-3). The first locked tile with an
    // offer is explored, and tiles between the lines are not looked at.
    for (int distance = 1; distance < grid.Width() / 2; ++distance) {
        for (const TileIndex way : CollisionDetectHelper::EightDirections) {
            const TileIndex tile = headquarter + TileIndex{way.x * distance, way.y * distance};
            if (grid.IsTileUnlocked(tile)) continue;
            if (const auto offer = exploration.GetOffer(tile)) return Expect(exploration.Explore(*offer));
        }
    }
    throw Refused("no way leads into the fog");
}

// To be called for a match before its HitBuilding commands are handled. The handler keeps a
// reference to the match, so the match must outlive it.
void HandleHits(Match& match) {
    match.Need<Commands>().Handle<HitBuilding>([&match](const HitBuilding& hit) {
        // The command names a tile, but the attack system's map is keyed by tile id.
        const int building = MapAlgorithms::GetTileIdByIndex(hit.index);
        match.Need<EnemyAttackSystem>().EnemyBuildingAttackMap.Add(building, {.Damage = hit.damage});
    });
}

ScriptValue CountBuildings(ScriptLine& line, const Configurator& tables) {
    const std::string key = line.Text();
    // Called only for its exception. `all` and `ruined` are tested first because they are no keys
    // in the table.
    if (key != "all" && key != "ruined") KnownBuilding(key, tables);
    return [key](const Match& match) -> Fix {
        return int(std::ranges::count_if(match.Need<BuildingModel>().GetBuildingList(), [&](const auto& building) {
            // `ruined` counts damaged buildings of every kind, and `all` counts the whole list,
            // ruins included. A key counts only working buildings with exactly that key.
            if (key == "ruined") return building->damaged;
            return key == "all" || (building->working && building->config->key == key);
        }));
    };
}

ScriptValue CountOwned(ScriptLine& line, const Configurator& tables) {
    const Table<BuildingConfig>& rows = tables.Get<BuildingConfig>();
    std::vector<int> levels;
    // Follows `next` from the named row until there is no further row, so higher levels count too.
    // If the rows 11, 12 and 13 are linked and the key names 12, the list is 12 and 13, and a
    // building with row 11 is not counted. Unlike in CountBuildings, a building need not be
    // working.
    for (const auto* row = rows.Find(KnownBuilding(line.Text(), tables)); row; row = rows.At(row->next))
        levels.push_back(row->id);
    return [levels](const Match& match) -> Fix {
        return int(std::ranges::count_if(match.Need<BuildingModel>().GetBuildingList(), [&](const auto& building) {
            return std::ranges::count(levels, building->config_id) > 0;
        }));
    };
}

// The size is converted to int first, as in the other counts, and Fix is made from that.
Fix CountSites(const Match& match) { return int(match.Need<BuildingModel>().Data().worker_operation_list.size()); }

ScriptValue Stock(ScriptLine& line, const Configurator& tables) {
    return [key = KnownResource(line.Text(), tables)](const Match& match) -> Fix {
        return match.Need<ResourceModel>().GetResourceLeftByKey(key);
    };
}

ScriptValue Production(ScriptLine& line, const Configurator& tables) {
    return [key = KnownResource(line.Text(), tables)](const Match& match) -> Fix {
        return match.Need<ResourceController>().GetResProductionSpeed(key);
    };
}

Fix CountUnlockedTiles(const Match& match) { return match.Need<MapController>().GetCurrentUnlockTileCount(); }

// Puts the stock on one line, with two blanks before each resource. A resource that is not static
// also shows its capacity and its signed production, as in `12/50 +4`.
std::string Ledger(const Match& match) {
    const auto& stock = match.Need<ResourceModel>();
    // The time is cut to a whole number before the division, so days are whole and start at 0: a
    // time of 65.9 gives 65 / 20 = 3.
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
