#include "packer/checks.h"

#include <map>
#include <regex>
#include <set>

#include "packer/account_checks.h"
#include "packer/buff_checks.h"
#include "packer/large_enemy_checks.h"
#include "sim/data/lookups/map_custom_args.h"
#include "sim/data/tables/all_rows.h"
#include "sim/data/tables/all_tables.h"
#include "sim/map/map_grid.h"
#include "sim/units/progress/prerequisites.h"

namespace {

template <typename Row>
std::string FileOf() {
    return std::string(Row::Table) + ".json";
}

template <typename Row>
std::string NameOf(const Row& row) {
    if constexpr (requires { row.Key(); }) {
        return std::string(row.Key());
    } else if constexpr (requires { row.id; }) {
        return fmt::format("row {}", row.id);
    } else {
        return fmt::format("level {}", row.level);
    }
}

void CheckRepeatedKeys(const Configurator& tables, Problems& problems) {
    AllRows::ForEach([&]<typename Row>() {
        if constexpr (requires(const Row& row) { row.Key(); }) {
            for (const Row& row : tables.Get<Row>()) {
                if (tables.Get<Row>().Find(row.Key()) != &row)
                    problems.Add(FileOf<Row>(), row.Key(), "", "the key stands twice");
            }
        }
    });
}

void CheckResources(const Configurator& tables, Problems& problems) {
    for (const char* key : {"population", "ink"}) {
        if (!tables.Get<ResourceConfig>().Find(key)) problems.Add(FileOf<ResourceConfig>(), key, "", "is missing");
    }
    for (const ExploreEventConfig& event : tables.Get<ExploreEventConfig>()) {
        if (event.type == ExploreEventType::ResReward && !tables.Get<ResourceConfig>().Find(event.param1))
            problems.Add(FileOf<ExploreEventConfig>(), NameOf(event), "param1", "{} is no resource", event.param1);
    }
}

void CheckBuildings(const Configurator& tables, Problems& problems) {
    const std::string file = FileOf<BuildingConfig>();
    for (const BuildingConfig& building : tables.Get<BuildingConfig>()) {
        const auto problem = [&](const char* column, const char* text) {
            problems.Add(file, building.key, column, "{}", text);
        };
        const bool headquarters = building.building_type == BuildingTypeType::HEADQUARTER;
        if (building.id == 0 && building.key != "headquarter_0") problem("id", "id 0 belongs to headquarter_0");
        if (headquarters != building.key.starts_with("headquarter"))
            problem("building_type", "the headquarters, and nothing else, has a key that begins with headquarter");

        const bool tower = tables.Get<DefenceTowerConfig>().Find(building.key);
        if (tower != (building.building_type == BuildingTypeType::ATTACK))
            problem("building_type", "a tower is of type ATTACK and has a row in defence_tower_config.json");
        if (tower && !building.res_config.resource_minus_list.empty())
            problem("resource_modification_list", "towers come from their stock and cost nothing");
        if (!tower && (building.key.size() < 2 || building.key[building.key.size() - 2] != '_' ||
                       building.key.back() < '0' || building.key.back() > '2'))
            problem("key", "the key ends in the level: _0, _1 or _2");

        const BuildingProductionConfig& production = building.production_config;
        if ((production.nr_catch != "none" || !production.cover_can_build) && production.cover_width < building.width)
            problem("cover_width", "the building covers less than it stands on");
        if (building.property_config.buff_width > Fix::Zero && building.property_config.building_buffs.empty())
            problem("buff_width", "there are no building_buffs to spread");
        if (building.building_type == BuildingTypeType::LIVING &&
            std::ranges::none_of(building.res_config.resource_add_list,
                                 [](const ResourceKeyPair& gain) { return gain.key == "population"; }))
            problem("resource_modification_list", "people who live here are missing: population");
    }
}

// The next level of a building must take the same tiles, because the game does not check whether it fits.
void CheckBuildingLevels(const Configurator& tables, Problems& problems) {
    const std::string file = FileOf<BuildingConfig>();
    for (const BuildingConfig& building : tables.Get<BuildingConfig>()) {
        const BuildingConfig* next = tables.Get<BuildingConfig>().At(building.next);
        if (!next || building.key.empty() || next->key.empty()) continue;
        if (next->key.back() <= building.key.back())
            problems.Add(file, building.key, "next", "{} is no higher level", next->key);
        if (next->RealWidth() != building.RealWidth() || next->width != building.width)
            problems.Add(file, next->key, "width", "takes other tiles than {}", building.key);
        if (next->building_type != building.building_type)
            problems.Add(file, next->key, "building_type", "differs from that of {}", building.key);
    }
}

void CheckFightUnits(const Configurator& tables, Problems& problems) {
    std::set<std::string, std::less<>> levels;
    const auto checkLevels = [&]<typename Unit>(const Unit& unit, size_t count) {
        if (count == 0 || count > 9) problems.Add(FileOf<Unit>(), unit.Key(), "", "a unit has 1 to 9 levels");
        for (size_t level = 1; level <= count; ++level) levels.insert(fmt::format("{}_lv{}", unit.Key(), level));
    };
    for (const DefenceTowerConfig& tower : tables.Get<DefenceTowerConfig>())
        checkLevels(tower, tower.count_list.size());
    for (const SoldierGroupConfig& group : tables.Get<SoldierGroupConfig>())
        checkLevels(group, group.soldier_count_list.size());

    // A player's card scales the weapons of all levels of its unit. A weapon that two levels share would be scaled
    // twice.
    std::map<int, std::string> owners;
    const auto own = [&]<typename Row>(const Row& row, int weapon, const char* column) {
        if (!levels.contains(row.Key())) problems.Add(FileOf<Row>(), row.Key(), "key", "no unit has this level");
        const auto [owner, first] = owners.emplace(weapon, row.Key());
        if (!first)
            problems.Add(FileOf<Row>(), row.Key(), column, "{} has the same weapon; give each its own", owner->second);
    };
    for (const BuildingWeaponConfig& level : tables.Get<BuildingWeaponConfig>()) {
        if (const WeaponConfig* weapon = tables.Get<WeaponConfig>().Find(level.weapon_key))
            own(level, weapon->id, "weapon_key");
        if (level.destroy_self_when_attack && level.launch_weapon_type != BuildingLaunchWeaponType::Repeat)
            problems.Add(FileOf<BuildingWeaponConfig>(), level.key, "launch_weapon_type", "a trap needs Repeat");
    }
    for (const SoldierConfig& level : tables.Get<SoldierConfig>()) own(level, level.weapon_id, "weapon_id");
}

bool IsMapOfRooms(const MapConfig& map, GameMode mode, const Configurator& tables) {
    return std::ranges::any_of(tables.Get<MultiPlayerMapConfig>(), [&](const MultiPlayerMapConfig& choice) {
        return choice.game_mode == mode && std::ranges::count(choice.map_list, map.id) > 0;
    });
}

std::set<std::string> ModesPlayedOn(const MapConfig& map, const Configurator& tables) {
    if (map.endless) return {"endless"};
    std::set<std::string> modes;
    if (IsMapOfRooms(map, GameMode::Battle, tables)) modes.insert("battle");
    if (!map.free_map && !IsMapOfRooms(map, GameMode::Cooperation, tables)) return modes;
    for (const DifficultyConfig& difficulty : tables.Get<DifficultyConfig>()) {
        modes.insert(difficulty.enemy_mode);
        if (difficulty.level == 0) modes.insert("very_short");  // The easiest level has waves of its own.
    }
    return modes;
}

void CheckWaves(const Configurator& tables, Problems& problems) {
    std::map<std::pair<std::string, int>, int> lastTime;
    for (const EnemyGenerateConfig& wave : tables.Get<EnemyGenerateConfig>()) {
        const auto problem = [&](const char* column, const char* text) {
            problems.Add(FileOf<EnemyGenerateConfig>(), NameOf(wave), column, "{}", text);
        };
        if (wave.day_list.empty()) problem("day_list", "the wave comes from nowhere");
        if (std::set(wave.day_list.begin(), wave.day_list.end()).size() < wave.day_list.size())
            problem("day_list", "a direction repeats");  // A save with such a wave would count as damaged.
        int& last = lastTime[{wave.mode, wave.generator}];
        if (wave.time < last) problem("time", "the wave before it sets out later");
        last = wave.time;
    }
    for (const MapConfig& map : tables.Get<MapConfig>()) {
        for (const std::string& mode : ModesPlayedOn(map, tables)) {
            for (int generator : map.generators) {
                if (!lastTime.contains({mode, generator}))
                    problems.Add(FileOf<MapConfig>(), NameOf(map), "generators",
                                 "no waves of mode {} for map generator {}", mode, generator);
            }
        }
    }
}

// Checks that every room finds a map, whatever its number of players and its level.
void CheckMapsOfRooms(const Configurator& tables, Problems& problems) {
    constexpr int MostPlayers = 4;
    if (tables.Get<MultiPlayerMapConfig>().Rows().empty()) return;  // Tests use small sets of tables.
    size_t levels = 0;
    for (const DifficultyConfig& difficulty : tables.Get<DifficultyConfig>())
        levels = std::max(levels, difficulty.enemy_hp.size());
    const auto hasLevel = [&](int mapId, int level) {
        const MapConfig* map = tables.Get<MapConfig>().At(mapId);
        return map && std::ranges::count(map->levels, level) > 0;
    };
    std::map<GameMode, int> mostPlayers;
    for (const MultiPlayerMapConfig& choice : tables.Get<MultiPlayerMapConfig>()) {
        int& most = mostPlayers[choice.game_mode];
        most = std::max(most, choice.max_player_count);
        for (int level = 0; level < int(levels); ++level) {
            if (std::ranges::none_of(choice.map_list, [&](int mapId) { return hasLevel(mapId, level); }))
                problems.Add(FileOf<MultiPlayerMapConfig>(), NameOf(choice), "map_list", "no map has level {}", level);
        }
    }
    for (const GameMode mode : {GameMode::Cooperation, GameMode::Battle}) {
        if (mostPlayers[mode] < MostPlayers)
            problems.Add(FileOf<MultiPlayerMapConfig>(), "", "max_player_count", "no map of mode {} has room for {}",
                         int(mode), MostPlayers);
    }
}

// Checks that there are enough cards for a match, and that no card takes a static resource, such as population.
void CheckBattleCards(const Configurator& tables, Problems& problems) {
    const Table<BattleCardConfig>& cards = tables.Get<BattleCardConfig>();
    if (cards.Rows().empty()) return;
    for (const BattleCardConfig& card : cards) {
        if (card.res_key_list.size() != card.res_count_list.size())
            problems.Add(FileOf<BattleCardConfig>(), NameOf(card), "res_count_list", "a count for each resource");
        for (const std::string& key : card.res_key_list) {
            const ResourceConfig* resource = tables.Get<ResourceConfig>().Find(key);
            if (!resource || resource->is_static)
                problems.Add(FileOf<BattleCardConfig>(), NameOf(card), "res_key_list", "{} cannot be taken", key);
        }
    }
    const Parameters& parameters = tables.GetParameters();
    const auto& waves = tables.Get<EnemyGenerateConfig>();
    const auto isOfBattle = [](const EnemyGenerateConfig& wave) {
        return wave.mode == "battle" && wave.generator == 0;
    };
    const int needed = parameters.MATCH_ROOM_INIT_CARD_COUNT + int(std::ranges::count_if(waves, isOfBattle)) +
                       parameters.BATTLE_FINAL_ENEMY_WAVE_COUNT;
    if (parameters.MATCh_ROOM_CARD_EACH < needed)
        problems.Add(FileOf<Parameters>(), "", "MATCh_ROOM_CARD_EACH", "the first hand and one a wave take {}", needed);
    if (parameters.MATCh_ROOM_CARD_RATIO.size() != 2)
        problems.Add(FileOf<Parameters>(), "", "MATCh_ROOM_CARD_RATIO", "required cards, and the others");
}

void CheckLand(const Configurator& tables, Problems& problems) {
    std::set<TileType> terrains;
    for (const NrResourceConfig& resource : tables.Get<NrResourceConfig>()) {
        if (!terrains.insert(resource.terrain).second)
            problems.Add(FileOf<NrResourceConfig>(), resource.key, "terrain", "another resource lies there already");
    }
    for (const MapConfig& map : tables.Get<MapConfig>()) {
        const auto known = [&](int generator) {
            return size_t(generator) < tables.GetParameters().MAP_GENERATOR_KEYS.size();
        };
        if (map.generators.empty() || !std::ranges::all_of(map.generators, known))
            problems.Add(FileOf<MapConfig>(), NameOf(map), "generators", "name places of MAP_GENERATOR_KEYS");
        const MonoEnemyConfig* boss = tables.Get<MonoEnemyConfig>().Find(map.boss);
        if (map.boss != "empty" && !(boss && boss->IsBoss()))
            problems.Add(FileOf<MapConfig>(), NameOf(map), "boss", "{} brings no carrying_enemies", map.boss);
        const std::string refund = GetMapCustomArgByKey(map, "rm_bd_res");
        const Fix rate = Fix::Parse(refund).value_or(-1);
        if (!refund.empty() && (rate < Fix::Zero || rate > Fix::One))
            problems.Add(FileOf<MapConfig>(), NameOf(map), "custom_args", "rm_bd_res should be from 0 to 1, not {}",
                         refund);
    }
}

// Finds rows whose prerequisites can never be met, for example because they require themselves.
template <typename Row>
void CheckPrerequisites(const Table<Row>& rows, std::string Row::*prerequisites, const char* column,
                        Problems& problems) {
    std::set<int> reached;
    const auto isReached = [&](int id) { return reached.contains(id); };
    for (size_t before = rows.Rows().size(); before != reached.size();) {
        before = reached.size();
        for (const Row& row : rows) {
            if (MeetsPrerequisites(row.*prerequisites, isReached)) reached.insert(row.id);
        }
    }
    for (const Row& row : rows) {
        if (!isReached(row.id))
            problems.Add(FileOf<Row>(), NameOf(row), column, "{} can never be met", row.*prerequisites);
    }
}

std::string_view NameOfTerrain(TileType terrain) {
    const CellType& row = *std::ranges::find(AllTables(), TerrainConfig::Table, &TableType::name)->list->element;
    return std::ranges::find(row.columns, "terrain", &TableColumn::name)->type->enumerators[size_t(terrain) + 1];
}

// Checks that terrain_config has a row for each terrain of the maps.
void CheckTerrains(const Configurator& tables, Problems& problems) {
    for (const MapGeneratorConfig& land : tables.Get<MapGeneratorConfig>()) {
        std::set<TileType> used = {land.base_terrain, land.outside_obstacle};
        for (const LandLayer& layer : land.layers) {
            for (const TerrainRequirements& region : layer.regions) used.insert(region.terrain);
        }
        for (const TerrainRequirements& scattered : land.NonNoiseLayers) used.insert(scattered.terrain);
        for (TileType terrain : used) {
            if (std::ranges::count(tables.Get<TerrainConfig>(), terrain, &TerrainConfig::terrain) == 0)
                problems.Add(FileOf<MapGeneratorConfig>(), land.key, "terrain", "{} has no row for {}",
                             FileOf<TerrainConfig>(), NameOfTerrain(terrain));
        }
    }
}

void CheckParameters(const Parameters& parameters, Problems& problems) {
    const std::string file = FileOf<Parameters>();
    if (!std::regex_match(parameters.TREE_REPLACEMENT_CONFIG, std::regex("([1-3]x[1-3]x[1-9](\\||$))+")))
        problems.Add(file, "", "TREE_REPLACEMENT_CONFIG", "trees of up to 3 by 3 tiles, like 2x2x3|3x2x1");
    if (parameters.ECONOMY_SYS_LEVELS.size() != parameters.ECONOMY_SYS_BUFF.size())
        problems.Add(file, "", "ECONOMY_SYS_LEVELS", "as many levels as ECONOMY_SYS_BUFF has buffs");
    if (!std::ranges::is_sorted(parameters.ECONOMY_SYS_LEVELS))
        problems.Add(file, "", "ECONOMY_SYS_LEVELS", "should rise");
}

}  // namespace

void CheckTables(const Configurator& tables, Problems& problems) {
    CheckRepeatedKeys(tables, problems);
    CheckResources(tables, problems);
    CheckBuildings(tables, problems);
    CheckBuildingLevels(tables, problems);
    CheckFightUnits(tables, problems);
    CheckBuffs(tables, problems);
    CheckWaves(tables, problems);
    CheckLargeEnemies(tables, problems);
    CheckLand(tables, problems);
    CheckPrerequisites(tables.Get<LabItemConfig>(), &LabItemConfig::prerequisites, "prerequisites", problems);
    CheckPrerequisites(tables.Get<TaskConfig>(), &TaskConfig::prerequisite, "prerequisite", problems);
    CheckMapsOfRooms(tables, problems);
    CheckBattleCards(tables, problems);
    CheckTerrains(tables, problems);
    for (const Parameters& parameters : tables.Get<Parameters>()) CheckParameters(parameters, problems);
    CheckAccount(tables, problems);
}

void CheckTexts(const Configurator& tables, const Localization& texts, Problems& problems) {
    const auto need = [&](const std::string& text) {
        if (!texts.Find(text)) problems.Add("texts", text, "", "is missing");
    };
    const auto needForEach = [&]<typename Row>(const Table<Row>& rows, std::initializer_list<const char*> prefixes) {
        for (const Row& row : rows) {
            for (const char* prefix : prefixes) need(prefix + std::string(row.Key()));
        }
    };
    needForEach(tables.Get<BuildingConfig>(), {"building_name_", "building_intro_", "building_roast_"});
    needForEach(tables.Get<ResourceConfig>(), {"resource_name_", "resource_intro_"});
    needForEach(tables.Get<SoldierGroupConfig>(), {"soldier_name_", "soldier_description_"});
    needForEach(tables.Get<EnemyConfig>(), {"enemy_name_"});
    std::set<std::string> once;
    for (const BuildingConfig& building : tables.Get<BuildingConfig>()) {
        if (building.category_key != "no_build") once.insert("building_cata_" + building.category_key);
    }
    for (const NrResourceConfig& resource : tables.Get<NrResourceConfig>()) {
        if (IsTerrainRemovableNaturalResource(resource.terrain)) continue;  // The game does not describe these.
        for (const char* text : {"map_resource_name_", "map_resource_desc_", "map_resource_roast_"})
            once.insert(text + resource.key);
    }
    for (const BondTagBuffConfig& bond : tables.Get<BondTagBuffConfig>()) once.insert("bond_tag_" + bond.tag);
    for (const TaskConfig& task : tables.Get<TaskConfig>()) {
        if (!task.key.starts_with("building_")) once.insert("task_desc_" + task.key);
    }
    for (const DifficultyConfig& difficulty : tables.Get<DifficultyConfig>()) {
        for (const char* text : {"game_difficulty_title_", "game_difficulty_description_"})
            once.insert(text + std::to_string(difficulty.level));
    }
    for (const InGameBuffConfig& buff : tables.Get<InGameBuffConfig>()) once.insert(buff.name_key);
    for (const LeaderBuffConfig& buff : tables.Get<LeaderBuffConfig>()) {
        once.insert(buff.name_key);
        if (buff.special_desc != "empty") once.insert("leader_buff_desc_" + std::to_string(buff.id));
    }
    for (const std::string& text : once) need(text);
    CheckBuffTexts(tables, texts, problems);
    CheckAccountTexts(tables, texts, problems);
}
