#include "sim/data/lookups/difficulty_lookups.h"

#include <algorithm>

namespace {

// Levels beyond the list get its last entry. `none` if the list is empty.
template <typename Number>
Number AtLevel(const std::vector<Number>& list, int level, Number none) {
    return list.empty() ? none : list[std::min(size_t(std::max(level, 0)), list.size() - 1)];
}

// The factor from `list` for a level. In an endless difficulty, it grows by `growth` with each level beyond the list.
template <typename Number>
Number MultOfDifficulty(const Configurator& tables, int difficulty, int level,
                        std::vector<Number> DifficultyConfig::*list, float growth) {
    const DifficultyConfig* row = tables.Get<DifficultyConfig>().At(difficulty);
    if (!row) return 1;
    const int levelsBeyond = row->endless ? std::max(0, level + 1 - int((row->*list).size())) : 0;
    const Number listed = AtLevel(row->*list, level, Number(1));
    // Rounds only once: two rounding errors could cost an enemy a point of attack.
    return Number(double(listed) + double(growth * float(levelsBeyond)));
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
    return MultOfDifficulty(tables, difficulty, level, &DifficultyConfig::enemy_moving, 0);
}

float GetScoreMult(const Configurator& tables, int difficulty, int level) {
    return MultOfDifficulty(tables, difficulty, level, &DifficultyConfig::score_mult,
                            tables.GetParameters().GAME_SCORE_MULT_PARAM);
}

float GetRecommondCardLevel(const Configurator& tables, int difficulty, int level) {
    const DifficultyConfig* row = tables.Get<DifficultyConfig>().At(difficulty);
    return row ? AtLevel(row->card_level, level, 0.0F) : 0;
}

Fix GetBuildingHealthMult(const Configurator& tables, int highestDifficulty) {
    const DifficultyConfig* row = tables.Get<DifficultyConfig>().At(highestDifficulty);
    return row ? row->building_hp_mult : Fix::One;
}

int GetNeedStars(const Configurator& tables, int difficulty, int level) {
    const DifficultyConfig* row = tables.Get<DifficultyConfig>().At(difficulty);
    return row ? AtLevel(row->need_stars, level, 0) : 0;
}

bool HasDifficultyLevel(const Configurator& tables, int difficulty, int level) {
    const DifficultyConfig* row = tables.Get<DifficultyConfig>().At(difficulty);
    return row && level >= 0 && (row->endless || size_t(level) < row->enemy_hp.size());
}

std::vector<const DifficultySelectionConfig*> GetDifficultySelectionsByDifficulty(const Configurator& tables,
                                                                                  int difficulty, GameMode mode) {
    std::vector<const DifficultySelectionConfig*> selections;
    if (mode == GameMode::Battle) return selections;  // A battle has the same enemies at every difficulty.
    for (const DifficultySelectionConfig& selection : tables.Get<DifficultySelectionConfig>()) {
        // The economy rule depends on the deficits of a single player, so it only exists when he plays alone.
        const bool holds = mode == GameMode::Alone || selection.key != "economy_sys";
        if (holds && selection.lock_difficulty <= difficulty) selections.push_back(&selection);
    }
    return selections;
}

Fix RatioAtLevel(const std::vector<Fix>& ratios, int level) { return AtLevel(ratios, level, Fix::One); }
