/*
 * Builds the enemies and waves of one match from the general tables. WithEnemiesOfMatch chooses
 * one of three preparations by the map type and mode. Each of them changes the enemies in the
 * tables directly but returns the waves, which then replace the wave table. Endless runs and
 * difficulties scale the existing enemies, while a versus match leaves these alone and appends new
 * ones.
 */
#include "sim/data/lookups/match_enemies.h"

#include <fmt/format.h>

#include <algorithm>

#include "sim/data/lookups/difficulty_lookups.h"
#include "sim/data/rows/enemy_rows.h"
#include "sim/data/rows/map_rows.h"

namespace {

using WaveList = std::vector<EnemyGenerateConfig>;

constexpr int SecondsBetweenFinalWaves = 240;
constexpr int ElitesOfAFinalWave = 30;
constexpr int MostFinalHealth = 1'000'000'000;

WaveList WavesOfMode(const Configurator& tables, std::string_view mode, int generator) {
    WaveList waves;
    for (const EnemyGenerateConfig& wave : tables.Get<EnemyGenerateConfig>()) {
        if (wave.mode == mode && wave.generator == generator) waves.push_back(wave);
    }
    return waves;
}

// The three factors have the same type, so callers must keep to the order health, speed, attack.
void ScaleEnemies(Configurator& tables, Fix health, Fix speed, Fix attack) {
    tables.Change<EnemyConfig>([&](EnemyConfig& enemy) {
        // A small factor must not leave an enemy without health: 3 * 0.1 rounds to 0 and is raised
        // to 1.
        enemy.health = std::max(1, Mathd::RoundToInt(health * enemy.health));
        enemy.moving_speed *= speed;
        enemy.atk = Mathd::RoundToInt(attack * enemy.atk);
    });
}

WaveList PrepareEndlessRun(Configurator& tables, const MatchSetup& setup) {
    const int level = setup.difficultyLevel;
    const Parameters& parameters = tables.GetParameters();
    ScaleEnemies(tables, RatioAtLevel(parameters.ENDLESS_ENEMY_HEALTH_MUL, level),
                 RatioAtLevel(parameters.ENDLESS_ENEMY_MOVING_MUL, level),
                 RatioAtLevel(parameters.ENDLESS_ENEMY_ATTACK_MUL, level));

    const std::vector<EndlessConfig>& levels = tables.Get<EndlessConfig>().Rows();
    if (levels.empty()) return {};
    WaveList waves = WavesOfMode(tables, "endless", setup.generatorIndex);
    // `wave_count` can only shorten the list, as the smaller number counts. Runs beyond the last
    // row use that row.
    waves.resize(std::min(waves.size(), size_t(levels[std::min(size_t(level), levels.size() - 1)].wave_count)));
    return waves;
}

// Adds stronger and stronger waves after the usual ones, so that one of the towns falls.
WaveList PrepareVersusMatch(Configurator& tables, const MatchSetup& setup) {
    WaveList waves = WavesOfMode(tables, "battle", setup.generatorIndex);
    const Parameters& parameters = tables.GetParameters();
    const EnemyConfig* model = tables.Get<EnemyConfig>().At(parameters.BATTLE_FINAL_ENEMY_ID);
    if (waves.empty() || !model) return waves;

    // `model` points into the enemy table, so the new rows go into a copy, which replaces the
    // table only after the loop.
    std::vector<EnemyConfig> enemies = tables.Get<EnemyConfig>().Rows();
    EnemyGenerateConfig wave = waves.back();
    wave.enemy_count_list = {wave.EnemyCount(), ElitesOfAFinalWave};
    // These values come from the last usual wave and must not carry over to the final ones.
    wave.force_finish_time = wave.end_enemy_time = 0;
    Fix health = model->health;
    for (int number = 1; number <= parameters.BATTLE_FINAL_ENEMY_WAVE_COUNT; ++number) {
        // Health compounds from wave to wave, while attack is a multiple of the model's. A model
        // with health 1000 and attack 10 gives 1500 and 10, then 2250 and 20, then 3375 and 30.
        health = Mathd::Min(health * Fix(1.5), MostFinalHealth);
        EnemyConfig& enemy = enemies.emplace_back(*model);
        // An enemy's id is its place in the table, so the first new one gets the old number of
        // rows.
        enemy.id = int(enemies.size()) - 1;
        enemy.key = fmt::format("{}_final_{}", model->key, number);
        enemy.atk *= number;
        enemy.health = Mathd::CeilToInt(health);

        wave.enemy_id_list = {enemy.id, EnemyGenerateConfig::Elite};
        // `wave` is reused, so the times add up: after a usual wave at 600, the final ones come at
        // 840, 1080 and so on.
        wave.time += SecondsBetweenFinalWaves;
        waves.push_back(wave);
    }
    waves.back().end_enemy_time = 1;  // Invincible enemies come with the last wave, so that every match ends.
    tables.Set(std::move(enemies));
    return waves;
}

WaveList PrepareDifficulty(Configurator& tables, const MatchSetup& setup) {
    const int difficulty = setup.difficulty, level = setup.difficultyLevel;
    ScaleEnemies(tables, GetEnemyHpMult(tables, difficulty, level), GetEnemyMovingMult(tables, difficulty, level),
                 GetEnemyAttackMult(tables, difficulty, level));
    const bool isFirst = difficulty < 1 && level < 1;
    return WavesOfMode(tables, isFirst ? "very_short" : GetDifficultyMode(tables, difficulty), setup.generatorIndex);
}

}  // namespace

Configurator WithEnemiesOfMatch(Configurator tables, const MatchSetup& setup) {
    WaveList waves = setup.mapType == GameMapType::EndlessMap ? PrepareEndlessRun(tables, setup)
                     : setup.IsBattleMode()                   ? PrepareVersusMatch(tables, setup)
                                                              : PrepareDifficulty(tables, setup);
    // The chosen waves still have their ids from the full table and need new ones that match their
    // places.
    for (size_t place = 0; place < waves.size(); ++place) waves[place].id = int(place);
    tables.Set(std::move(waves));
    return tables;
}
