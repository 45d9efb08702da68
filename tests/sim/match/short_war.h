#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/files/folders.h"
#include "sim/data/rows/account_rows.h"
#include "sim/data/rows/progress_rows.h"
#include "sim/ecs/test_battle.h"
#include "sim/units/progress/level_up_requests.h"
#include "sim/units/soldiers/soldier_model.h"

// A short match with the game's own units, cards and enemies, from the first level-up to the end.
namespace ShortWar {

inline constexpr TileIndex Middle = {30, 30};

// Buffs to add to the game's own table. Loading a save must not grant them a second time.
inline const std::vector<std::pair<std::string, std::string>> Gifts = {
    {"add_free_building", "wall,2"}, {"production_value", "food,3"}, {"production_rate", "food,0.2"},
    {"add_soldier_count", "all,1"},  {"add_soldier_count", "all,2"}, {"enemy_atk", "0.1"}};

// Two waves with every kind of enemy, each with a boss. Training is free and the town cannot fall.
inline Configurator Tables(int firstWaveTime = 10) {
    Configurator tables;
    tables.Load(PackedDataFolder() / "Common.json");
    EnemyGenerateConfig wave = {
        .mode = "very_short", .time = firstWaveTime, .generate_count = 2, .day_list = {0, 1, 2}, .boss_count = 1};
    for (const EnemyConfig& enemy : tables.Get<EnemyConfig>()) wave.enemy_id_list.push_back(enemy.id);
    wave.enemy_count_list.assign(wave.enemy_id_list.size(), 2);
    EnemyGenerateConfig last = wave;
    last.id = 1, last.time += 25, last.force_finish_time = 40;
    tables.Set<EnemyGenerateConfig>({wave, last});
    tables.Change<DifficultySelectionConfig>([](DifficultySelectionConfig& extra) { extra.lock_difficulty = 0; });
    tables.Change<EnemyConfig>([](EnemyConfig& enemy) { enemy.health *= 10; });  // They must survive buffed soldiers.
    tables.Set<SoldierUpgradeLevelConfig>({{.exp = 20}});
    tables.Change<BuildingConfig>([](BuildingConfig& building) {
        building.build_duration = 1;
        if (building.building_type == BuildingTypeType::HEADQUARTER) building.health_max = 10'000'000;
    });
    std::vector<GameBuffConfig> buffs = tables.Get<GameBuffConfig>().Rows();
    for (const auto& [key, param] : Gifts) {
        buffs.push_back({.id = int(buffs.size()), .buff_key = key, .param = param});
        buffs.back().OnAfterDeserialize();
    }
    tables.Set(std::move(buffs));
    return tables;
}

// Each player has all cards. Their level is 0 for the first player, 2 for the second, and so on.
inline MatchSetup SetupFor(const Configurator& tables, int playerCount) {
    MatchSetup setup = BattleField();
    setup.predefinedSave->MapPredefineData->EnemyBornPosList = {{15, 30}, {30, 45}, {45, 30}, {30, 15}};
    setup.players.clear();
    for (int id = 1; id <= playerCount; ++id) {
        LocalPlayerInfo& player = setup.players.emplace_back(LocalPlayerInfo{.PlayerId = id});
        for (const ItemConfig& item : tables.Get<ItemConfig>()) {
            player.CardList.push_back({.ItemId = item.id, .Level = 2 * (id - 1)});
            player.dailyCardPool.push_back(item.id);
        }
    }
    setup.localPlayerId = 1;
    if (playerCount > 1) setup.mode = GameMode::Cooperation, setup.mapType = GameMapType::OnlineMap;
    return setup;
}

// Starts the match with unlocked land around the town. The enemies come out of the fog.
inline void Begin(Match& match) {
    ForEachTile(BattleField::Width, [&](TileIndex tile) {
        if (MapAlgorithms::IsTwoBuildingInRange(tile, Middle, 12))
            match.Need<MapGrid>().state[tile] = TileState::Unlocked;
    });
    match.Start();
    match.Need<EventBus>().Dispatch<INIT_START_GAME>();
}

inline void Train(Match& match, size_t preference) {
    auto& requests = match.Need<LevelUpRequests>();
    if (requests.PayForTrainSoldier()) return;
    for (size_t place = 0; place < 6; ++place) {
        if (requests.ChooseSoldierSelection((preference + place) % 6)) return;
    }
    requests.OpenSoldierLevelUpPanel();
}

inline void PlaceTowers(Match& match, int turn) {
    for (const DefenceTowerDao* tower : match.Need<SoldierModel>().GetPlayerDefenceTowerDaoList()) {
        const int lot = (turn + tower->id * 7) * 11 % 49;
        const TileIndex tile = Middle + TileIndex{lot % 7 * 3 - 9, lot / 7 * 3 - 9};
        match.Need<Commands>().Send(AddBuilding{.configId = tower->building->id, .index = tile});
    }
}

// Gives the player another buff in each tick, until he has them all. In a room, call it for every player's match.
inline void GiveBuff(Match& match, int64_t playerId, int tick) {
    const int buffRows = int(match.Need<Configurator>().Get<GameBuffConfig>().Rows().size());
    if (tick < buffRows) match.Need<GameBuffController>().AddBuff(buffRows - 1 - tick, playerId);
}

// Trains units, takes cards in the lab, and places towers.
inline void Play(Match& match, int tick) {
    const size_t preference = size_t(tick + match.Need<MatchSetup>().localPlayerId);
    if (tick % 5 == 0) Train(match, preference);
    if (tick % 10 != 0) return;
    match.Need<ResourceModel>().DebugAddResources(10);
    auto& requests = match.Need<LevelUpRequests>();
    if (!requests.ChooseLabSelection(preference % 3)) requests.OpenLabLevelUpPanel();
    PlaceTowers(match, tick / 10);
}

}  // namespace ShortWar
