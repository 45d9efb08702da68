#include "sim/units/enemies/enemy_trials.h"

#include <array>

#include "sim/core/game_timer.h"
#include "sim/map/map_grid.h"
#include "sim/map/map_model.h"
#include "sim/math/random_helper.h"
#include "sim/units/enemies/enemy_controller.h"
#include "sim/units/enemies/enemy_model.h"
#include "sim/units/enemies/mono_enemies.h"
#include "sim/units/enemies/wave_alerts.h"

namespace EnemyTrials {
namespace {

constexpr std::array<TileIndex, 4> TestStartIndexList = {{{10, 28}, {220, 28}, {10, 220}, {220, 220}}};
constexpr int EnemiesInARow = 181;  // A tenth of a tile apart.

bool IsAlone(const Scope& match) { return !match.Need<MatchSetup>().IsRemoteServer(); }
int Hundredths(const Scope& match) { return Mathd::FloorToInt(match.Need<GameTimer>().CurrentTime() * 100); }

}  // namespace

void TestGenerateEnemy(Scope& match) {
    const auto& map = match.Need<MapModel>();
    const int dayCount = Hundredths(match);
    const std::vector<TileIndex>& cells = map.GetEnemyBornIndicesListByDayCount(dayCount);
    if (!IsAlone(match) || cells.empty()) return;
    match.Need<EnemyController>().AddGenerator(
        {.generateConfig = {.enemy_id_list = {0},
                            .enemy_count_list = {500},
                            .generate_interval = Fix::Half,
                            .generate_count = 50,
                            .day_list = {dayCount}},
         .indexGenerator = std::make_unique<GameEnemyIndexGeneratorFromMap>(match.Need<MapGrid>(), cells, dayCount),
         .bossId = -1,
         .bornIndex = map.GetEnemyBornIndexByDayCount(dayCount)});
}

void TestGenerateEnemyAt(Scope& match, TileIndex start, int count, int enemyId) {
    if (!IsAlone(match)) return;
    for (int number = 0; number < count; ++number) {
        const Vector2d offset = Vector2d(number % EnemiesInARow, number / EnemiesInARow) * Fix::PointOne;
        match.Need<EnemySpawnerSystem>().SpawnEnemyById(
            {.EnemyId = enemyId, .WaveId = 0, .Position = Standing(offset + start)});
    }
}

void TestGenerateMonoEnemyAt(Scope& match, TileIndex cell, std::string_view key, int bossId) {
    const auto& model = match.Need<EnemyModel>();
    const MonoEnemyConfig* config = model.GetMonoEnemyConfigByKey(key);
    if (!config) config = model.GetEnemyBossConfigByKey(key);
    if (IsAlone(match) && config)
        match.Need<MonoEnemies>().Spawn(*config, {.Position = Standing(cell), .BossId = bossId});
}

void TestSpawnRinger(Scope& match) {
    const size_t draw = size_t(RandomHelper::Next(Hundredths(match)) >> 8);
    match.Need<WaveAlerts>().SpawnRinger(TestStartIndexList[draw % TestStartIndexList.size()]);
}

}  // namespace EnemyTrials
