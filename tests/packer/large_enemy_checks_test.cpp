#include "packer/large_enemy_checks.h"

#include <gtest/gtest.h>

#include "sim/data/rows/enemy_rows.h"
#include "sim/data/rows/unit_rows.h"

namespace large_enemy_checks_test {

TEST(CheckLargeEnemies, WantsTheArgumentsOfEachVariant) {
    using enum MonoEnemyVariant;
    const struct {
        MonoEnemyVariant variant;
        const char* arguments;
        bool fit;
    } cases[] = {
        {BossHorse, "5|1-0|500|1.5", true},     {BossHorse, "5|1-2|500|1.5", false},
        {BossHorse, "5|1|500", false},          {BossHorse, "2.5|1|500|1", false},
        {BossSnowMaiden, "sought|frost", true}, {BossSnowMaiden, "unsought|frost", false},
        {BossSnowMaiden, "gone|frost", false},  {GenerateWeapon, "0", true},
        {GenerateWeapon, "1", false},           {WithRepeatingWeapon, "arrow", false},
        {WithAttackEndVfx, "", false},          {Plain, "", true},
    };
    Configurator tables;
    tables.Set<EnemyConfig>({{.id = 0, .key = "crab"}, {.id = 1, .key = "moth"}});
    tables.Set<WeaponConfig>({{.key = "arrow"}});
    for (const auto& [variant, arguments, fit] : cases) {
        tables.Set<MonoEnemyConfig>({{.id = 0, .key = "giant", .custom_args = arguments, .variant = variant},
                                     {.id = 1, .key = "sought", .need_search = true},
                                     {.id = 2, .key = "unsought"}});
        Problems problems;
        CheckLargeEnemies(tables, problems);
        EXPECT_EQ(problems.Lines().size(), fit ? 0u : 1u) << arguments;
    }
}

}  // namespace large_enemy_checks_test
