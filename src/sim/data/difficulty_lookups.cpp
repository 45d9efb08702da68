/*
 * Answers what a difficulty's row says about the enemies at a level, counted from 0. The three
 * multipliers share MultOfDifficulty and differ in the list and the growth that they pass to it.
 * An unknown difficulty gives the factor 1 or an empty mode.
 */
#include "sim/data/difficulty_lookups.h"

#include <algorithm>

namespace {

Fix MultOfDifficulty(const Configurator& tables, int difficulty, int level, std::vector<Fix> DifficultyConfig::*list,
                     float growth) {
    const DifficultyConfig* row = tables.Get<DifficultyConfig>().At(difficulty);
    if (!row) return Fix::One;
    // RatioAtLevel stays at the last entry past the end of the list, so endless difficulties add
    // the growth for each level beyond it. With three entries, level 2 adds nothing and level 4
    // adds the growth twice.
    const int levelsBeyond = row->endless ? std::max(0, level + 1 - int((row->*list).size())) : 0;
    return RatioAtLevel(row->*list, level) + Fix(double(growth)) * levelsBeyond;
}

}  // namespace

std::string_view GetDifficultyMode(const Configurator& tables, int difficulty) {
    const DifficultyConfig* row = tables.Get<DifficultyConfig>().At(difficulty);
    return row ? std::string_view(row->enemy_mode) : "";
}

Fix GetEnemyHpMult(const Configurator& tables, int difficulty, int level) {
    return MultOfDifficulty(tables, difficulty, level, &DifficultyConfig::enemy_hp,
                            tables.GetParameters().GAME_ENEMY_HP_MULT_PARAM);
}

Fix GetEnemyAttackMult(const Configurator& tables, int difficulty, int level) {
    return MultOfDifficulty(tables, difficulty, level, &DifficultyConfig::enemy_attack,
                            tables.GetParameters().GAME_ENEMY_ATK_MULT_PARAM);
}

Fix GetEnemyMovingMult(const Configurator& tables, int difficulty, int level) {
    // With a growth of 0, the factor stays at its last entry even in an endless run.
    return MultOfDifficulty(tables, difficulty, level, &DifficultyConfig::enemy_moving, 0);
}

// Includes the selections of all lower difficulties. The pointers lead into the table's rows, so
// they must not outlive it.
std::vector<const DifficultySelectionConfig*> GetDifficultySelectionsByDifficulty(const Configurator& tables,
                                                                                  int difficulty) {
    std::vector<const DifficultySelectionConfig*> selections;
    for (const DifficultySelectionConfig& selection : tables.Get<DifficultySelectionConfig>()) {
        if (selection.lock_difficulty <= difficulty) selections.push_back(&selection);
    }
    return selections;
}

Fix RatioAtLevel(const std::vector<Fix>& ratios, int level) {
    // A negative level is raised to 0 before the cast, which would otherwise make it huge and pick
    // the last entry.
    return ratios.empty() ? Fix::One : ratios[std::min(size_t(std::max(level, 0)), ratios.size() - 1)];
}
