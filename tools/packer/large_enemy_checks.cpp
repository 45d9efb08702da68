/*
 * Checks the `custom_args` text of the rows in the MonoEnemyConfig table, whose form depends on
 * the row's variant. WantedCustomArgs() splits the text and picks the check; its result is null or
 * a description that completes the sentence "should be ...". CheckLargeEnemies() turns each
 * description into a problem.
 */
#include "packer/large_enemy_checks.h"

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

#include "engine/text/strings.h"
#include "sim/data/rows/buff_rows.h"
#include "sim/data/rows/enemy_rows.h"
#include "sim/data/rows/unit_rows.h"

namespace {

using CustomArgs = std::vector<std::string_view>;

// Gives -1 for text that is no whole number, which the range checks below then refuse.
int WholeCustomArg(std::string_view text) { return BuffValue::Parse(text).integer.value_or(-1); }

// Accepts, for example, 5|101-102|300|2 if enemies 101 and 102 exist. The count is tested first,
// because the later conditions read args[0] to args[3].
bool FitHorse(const CustomArgs& args, const Configurator& tables) {
    const auto isEnemy = [&](std::string_view id) { return tables.Get<EnemyConfig>().At(WholeCustomArg(id)); };
    return args.size() == 4 && WholeCustomArg(args[0]) > 0 &&
           std::ranges::all_of(Miscs::Split(args[1], '-'), isEnemy) && WholeCustomArg(args[2]) >= 0 &&
           Fix::Parse(args[3]);
}

// With a wrong number of arguments the partner stays null, so args[0] is never read from an empty
// list. The effect in args[1] is not looked up.
bool FitSnowMaiden(const CustomArgs& args, const Configurator& tables) {
    const MonoEnemyConfig* partner = args.size() == 2 ? tables.Get<MonoEnemyConfig>().Find(args[0]) : nullptr;
    return partner && partner->need_search && !partner->IsBoss() &&
           partner->variant != MonoEnemyVariant::BossSnowMaiden;
}

// Returns null if the row's `custom_args` are valid. Otherwise, describes what they should be.
const char* WantedCustomArgs(const MonoEnemyConfig& enemy, const Configurator& tables) {
    const CustomArgs args = Miscs::Split(enemy.custom_args, '|');
    switch (enemy.variant) {
        case MonoEnemyVariant::BossHorse:
            return FitHorse(args, tables) ? nullptr : "radius|ids of enemies joined by -|chance in 1000|near reach";
        case MonoEnemyVariant::BossSnowMaiden:
            return FitSnowMaiden(args, tables) ? nullptr : "a partner that has need_search and is no boss|an effect";
        case MonoEnemyVariant::GenerateWeapon:
        case MonoEnemyVariant::WithRepeatingWeapon:
            // Here the whole text is a single id, so the split arguments are not used.
            return tables.Get<WeaponConfig>().At(WholeCustomArg(enemy.custom_args)) ? nullptr : "the id of a weapon";
        case MonoEnemyVariant::WithAttackEndVfx:
            return enemy.custom_args.empty() ? "an effect" : nullptr;
        default:
            return nullptr;
    }
}

}  // namespace

void CheckLargeEnemies(const Configurator& tables, Problems& problems) {
    for (const MonoEnemyConfig& enemy : tables.Get<MonoEnemyConfig>()) {
        if (const char* wanted = WantedCustomArgs(enemy, tables))
            problems.Add(std::string(MonoEnemyConfig::Table) + ".json", enemy.key, "custom_args", "should be {}",
                         wanted);
    }
}
