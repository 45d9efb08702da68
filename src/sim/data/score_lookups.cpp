/*
 * Finds the rows that belong to a score or a count, and draws random leader buffs. The score
 * look-ups walk through their tables from the first row, so they depend on the order of the rows.
 */
#include "sim/data/score_lookups.h"

#include "sim/data/buff_rows.h"
#include "sim/data/row_lookups.h"
#include "sim/math/math_util.h"

const EndlessRewardConfig* GetEndlessRewardConfigByScore(const Configurator& tables, int score) {
    const EndlessRewardConfig* reached = nullptr;
    for (const EndlessRewardConfig& reward : tables.Get<EndlessRewardConfig>()) {
        // Stops at the first row that is out of reach, so the rows must be in ascending order of
        // score. A score below the first row's gives null.
        if (reward.score > score) break;
        reached = &reward;
    }
    return reached;
}

const ExploreBoxConfig* GetExploreBoxConfigByCount(const Configurator& tables, int count) {
    const Table<ExploreBoxConfig>& boxes = tables.Get<ExploreBoxConfig>();
    // Counts outside the table get the first or the last box. For an empty table the index becomes
    // 0, and At gives null.
    return boxes.At(std::max(0, std::min(count, int(boxes.Rows().size()) - 1)));
}

BattleDivisionInfo GetBattleDivisionInfoByScore(const Configurator& tables, int score) {
    score = std::max(0, score);
    BattleDivisionInfo info;
    int stars = 0;  // Up to the end of the last step that was looked at.
    for (const BattleDivisionConfig& division : tables.Get<BattleDivisionConfig>()) {
        // With 3 steps of 2 stars, a score of 5 passes the starts 0, 2 and 4 and ends in step 2
        // with 5 - 4 = 1 star. A score of exactly 2 is already step 1 with 0 stars. Beyond the
        // last step, that step stays and its stars exceed division_star.
        for (int step = 0; step < division.sub_division && stars <= score; ++step) {
            info = {division.division, step, score - stars, division.division_star};
            stars += division.division_star;
        }
    }
    return info;
}

std::vector<int> RandomLeaderBuffList(const Configurator& tables, int environmentId,
                                      const std::function<int32_t()>& random, int highestDifficulty) {
    const std::string_view environment = GetEnvironmentKeyById(tables, environmentId);
    std::vector<LeaderBuffConfig> candidates;
    for (const LeaderBuffConfig* buff : GetAvailableLeaderBuffList(tables, highestDifficulty)) {
        // An empty environment or the word "empty" means that the buff suits all environments.
        if (buff->environment.empty() || buff->environment == "empty" || buff->environment == environment)
            candidates.push_back(*buff);
    }
    std::vector<int> chosen;
    for (const LeaderBuffConfig& buff : MathUtil::WeightedRandomSelectNoDuplicate(
             candidates, size_t(tables.GetParameters().RANDOM_BUFF_COUNT),
             [](const LeaderBuffConfig& buff) { return buff.weight; }, random)) {
        chosen.push_back(buff.id);
    }
    return chosen;
}
