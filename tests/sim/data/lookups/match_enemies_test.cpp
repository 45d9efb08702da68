/*
 * Checks how WithEnemiesOfMatch turns the general tables into those of one match, keeping only its
 * waves and scaling its enemies. TablesFor fills a small set of tables and returns the result for
 * a MatchSetup, so each case starts afresh. Waves come out with ids that equal their places,
 * whatever ids they had before.
 */
#include "sim/data/lookups/match_enemies.h"

#include <gmock/gmock.h>

#include "sim/data/rows/enemy_rows.h"
#include "sim/data/rows/map_rows.h"
#include "sim/data/rows/progress_rows.h"

namespace match_enemies_test {

using testing::ElementsAre;

Configurator TablesFor(const MatchSetup& setup) {
    Configurator tables;
    tables.Set<EnemyConfig>({{.key = "walker", .atk = 4, .health = 100, .moving_speed = 1}});
    // These ids do not match the places, so a wave that kept its old id would be noticed by the
    // test.
    tables.Set<EnemyGenerateConfig>({{.id = 7, .mode = "very_short", .time = 10},
                                     {.id = 8, .mode = "long", .generator = 1, .time = 20},
                                     {.id = 9, .mode = "long", .time = 30},
                                     {.mode = "endless", .time = 40},
                                     {.mode = "endless", .time = 50},
                                     {.mode = "endless", .time = 60},
                                     {.mode = "battle", .enemy_count_list = {3, 4}, .time = 600}});
    tables.Set<DifficultyConfig>({{.endless = true,
                                   .enemy_hp = {1, Fix(1.25)},
                                   .enemy_attack = {1, Fix(1.5)},
                                   .enemy_moving = {1, 2},
                                   .enemy_mode = "long"}});
    tables.Set<EndlessConfig>({{.level = 0, .wave_count = 1}, {.level = 1, .wave_count = 2}});
    tables.Set<Parameters>({{.GAME_ENEMY_ATK_MULT_PARAM = 1,
                             .GAME_ENEMY_HP_MULT_PARAM = 0.5,
                             .ENDLESS_ENEMY_HEALTH_MUL = {2, 3},
                             .BATTLE_FINAL_ENEMY_ID = 0,
                             .BATTLE_FINAL_ENEMY_WAVE_COUNT = 2}});
    return WithEnemiesOfMatch(tables, setup);
}

TEST(MatchEnemies, FollowTheKindOfMatch) {
    // At level 3 the difficulty runs past its lists: health is 100 * (1.25 + 2 * 0.5) = 225 and
    // attack 4 * (1.5 + 2 * 1) = 14, while speed stays at the last entry, 2. An endless map takes
    // its wave count and health factor from the endless level instead, and level 9 falls back to
    // the last one: two waves and 100 * 3. A battle adds two final waves after the one at 600,
    // each 240 later.
    const struct {
        MatchSetup setup;
        std::vector<int> times;
        int health, attack, speed;  // The values of the last enemy.
    } cases[] = {
        {{}, {10}, 100, 4, 1},
        {{.difficultyLevel = 1}, {30}, 125, 6, 2},
        {{.generatorIndex = 1, .difficultyLevel = 3}, {20}, 225, 14, 2},
        {{.mapType = GameMapType::EndlessMap}, {40}, 200, 4, 1},
        {{.mapType = GameMapType::EndlessMap, .difficultyLevel = 9}, {40, 50}, 300, 4, 1},
        {{.mode = GameMode::Battle, .difficultyLevel = 1}, {600, 840, 1080}, 225, 8, 1},
    };
    for (const auto& expected : cases) {
        const Configurator tables = TablesFor(expected.setup);
        std::vector<int> times;
        for (const EnemyGenerateConfig& wave : tables.Get<EnemyGenerateConfig>()) {
            EXPECT_EQ(wave.id, int(times.size()));
            times.push_back(wave.time);
        }
        EXPECT_EQ(times, expected.times);
        // In a battle the last row is an enemy added for a final wave, not the walker of the
        // table.
        const EnemyConfig& enemy = tables.Get<EnemyConfig>().Rows().back();
        EXPECT_EQ(std::tuple(enemy.health, enemy.atk, enemy.moving_speed),
                  std::tuple(expected.health, expected.attack, Fix(expected.speed)));
    }
}

TEST(MatchEnemies, AFinalWaveBringsItsOwnEnemyAndElites) {
    const Configurator tables = TablesFor({.mode = GameMode::Battle});
    // Wave 0 is the battle's own, so the first final wave stands at 1.
    const EnemyGenerateConfig& wave = *tables.Get<EnemyGenerateConfig>().At(1);
    // Ids and counts run in parallel: 7 of the new enemy 1 and 30 under the Elite marker, which
    // stands in the list like an id.
    EXPECT_THAT(wave.enemy_id_list, ElementsAre(1, EnemyGenerateConfig::Elite));
    EXPECT_THAT(wave.enemy_count_list, ElementsAre(7, 30));
    // The added enemy has its own health, 150 against the walker's 100.
    EXPECT_EQ(tables.Get<EnemyConfig>().At(1)->health, 150);
}

}  // namespace match_enemies_test
