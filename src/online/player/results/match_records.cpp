#include "online/player/results/match_records.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "online/player/story/endless_data_manager.h"
#include "sim/building/resource_model.h"
#include "sim/core/data_util.h"
#include "sim/data/history_records.h"
#include "sim/data/rows/map_rows.h"
#include "sim/map/map_grid.h"
#include "sim/match/achievement_controller.h"
#include "sim/match/match_end.h"
#include "sim/match/match_view.h"
#include "sim/units/enemies/enemy_model.h"
#include "sim/units/progress/level_up_model.h"
#include "sim/units/soldiers/soldier_model.h"

namespace {

std::string DescribeUnits(const MatchView& match) {
    HistoryDynamicInfo info;
    for (const ResourcePair& gained : match.Read<ResourceModel>().Data().resource_accu_count_list) {
        const ResourceConfig* resource = match.Read<Configurator>().Get<ResourceConfig>().At(gained.resource_id);
        if (resource) info.resourceAccuList.push_back({resource->key, gained.count});
    }
    const auto& army = match.Read<SoldierModel>();
    for (const SoldierGroupDao* group : army.GetPlayerSoldierGroupList())
        info.soldiers.push_back({group->Key(), group->level});
    for (const DefenceTowerDao* tower : army.GetPlayerDefenceTowerDaoList())
        info.towers.push_back({tower->key, tower->level});
    return WriteJson(info, PlainJson);
}

void AddWin(const MatchView& match, GameEndMessage& message) {
    const auto& setup = match.Read<MatchSetup>();
    const auto& tables = match.Read<Configurator>();
    const MapConfig* map = tables.Get<MapConfig>().At(setup.mapId);
    const EnvironmentConfig* environment = map ? tables.Get<EnvironmentConfig>().At(map->environment) : nullptr;
    const LocalPlayerInfo* player = setup.FindPlayer(setup.localPlayerId);
    MergeAchievementRecord(
        message.AchievementRecords,
        {{"hero_win_game", fmt::format("{}", player ? player->heroId : 0), 1},
         {"map_clear", environment ? environment->key : "", 1},
         {"map_clear", std::string(tables.GetParameters().GetMapGeneratorKey(setup.generatorIndex)), 1}});
    MergeTaskRecord(message.TaskRecords, {{"map_clear", 1}});
}

std::vector<AchievementRecord> ReportedAchievements(std::vector<AchievementRecord> counted, bool win, int winCount) {
    if (win && winCount == 1) return {{"map_clear", "forest", 1}, {"map_clear", "rain", 1}};
    if (win && winCount == 2) return {{"enemy_kill", "enemy_0", 1650}, {"enemy_kill", "enemy_1", 50}};
    return win || winCount > 2 ? std::move(counted) : std::vector<AchievementRecord>();
}

}  // namespace

GameEndMessage CollectGameEndMessage(const MatchView& match, int winCount) {
    const auto& setup = match.Read<MatchSetup>();
    MatchScores scores = match.Read<MatchEnd>().Scores();
    const auto& grid = match.Read<MapGrid>();
    const AchievementModelDao& counted = match.Read<AchievementModel>().Data();
    GameEndMessage message = {
        .BuildingList = std::move(scores.buildings),
        .ResourceScoreList = std::move(scores.goods),
        .ExpScoreList = std::move(scores.experience),
        .AchievementRecords = counted.achievement_records,
        .TaskRecords = counted.task_records,
        .KillCount = scores.killCount,
        .GameTime = float(scores.time),
        .GameRealTime = match.Read<GameTimer>().GetCurrentRealTime(),
        .GameStartTime = setup.startTime,
        .Win = match.Read<MatchEnd>().IsGameWin(),
        .MapUnlockRatio = float(scores.unlockedTiles) / float(std::max<size_t>(grid.terrain.Values().size(), 1)),
        .Reborn = match.Read<DataUtil>().GetIntegerByKey(Consts::FileBackKey, 0) > 0,
        .MapType = setup.mapType,
        .TypedMapId = setup.typedMapId,
        .Difficulty = setup.difficulty,
        .DifficultyLevel = setup.difficultyLevel,
        .MapId = setup.mapId,
        .ExplorePoint = match.Read<ResourceModel>().GetExplorePointCount(),
        .DynamicInfo = DescribeUnits(match),
    };
    if (message.Win) AddWin(match, message);
    message.AchievementRecords = ReportedAchievements(std::move(message.AchievementRecords), message.Win, winCount);
    return message;
}

FinishedEndlessLevel CollectEndlessLevel(const MatchView& match) {
    const auto& timer = match.Read<GameTimer>();
    const AchievementModelDao& counted = match.Read<AchievementModel>().Data();
    return {
        .startTime = match.Read<MatchSetup>().startTime,
        .killCount = match.Read<LevelUpModel>().GetKillCount(),
        .gameTime = float(timer.CurrentTime()),
        .realTime = timer.GetCurrentRealTime(),
        .achievementRecords = counted.achievement_records,
        .taskRecords = counted.task_records,
    };
}

EndlessGameEndMessage ToGameEndMessage(const EndlessSavingDao& run) {
    return {
        .AchievementRecords = run.AchievementRecords,
        .TaskRecords = run.TaskRecords,
        .KillCount = run.KillCount,
        .GameTime = run.GameTime,
        .GameRealTime = run.GameRealTime,
        .GameStartTime = run.GameStartTime,
        .DynamicInfo = WriteJson(EndlessHistoryDynamicInfo{BoughtBuffs(run)}, PlainJson),
    };
}

EndlessLevelCoins CountEndlessCoins(const MatchView& match) {
    const Parameters& parameters = match.Read<Configurator>().GetParameters();
    const std::vector<EnemyGenerateConfig>& waves = match.Read<EnemyModel>().GetEnemyGenerateConfigList();
    const int realTime = int(match.Read<GameTimer>().GetCurrentRealTime());
    const int secondsLeft = waves.empty() ? 0 : std::max(0, waves.back().time - realTime);
    constexpr int Minute = 60;
    return {
        .waveCount = int(waves.size()),
        .realTime = realTime,
        .forLevel = parameters.ENDLESS_BASE_COIN,
        .forWaves = parameters.ENDLESS_COIN_EVERY_WAVE * int(waves.size()),
        .forTime = parameters.ENDLESS_COIN_EVERY_MIN * ((secondsLeft + Minute - 1) / Minute),
    };
}
