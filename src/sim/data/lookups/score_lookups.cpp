/*
 * Turns scores and counts into rewards, divisions and score changes, and draws the leader buffs of
 * a match. The score lookups walk a table from its start and keep the last step reached, so they
 * depend on the order of the rows. Inputs outside a table mostly fall back to its nearest end. The
 * draw of leader buffs filters by difficulty and environment first, then picks by weight.
 */
#include "sim/data/lookups/score_lookups.h"

#include "sim/data/lookups/row_lookups.h"
#include "sim/data/rows/buff_rows.h"
#include "sim/math/math_util.h"

const EndlessRewardConfig* GetEndlessRewardConfigByScore(const Configurator& tables, int score) {
    const EndlessRewardConfig* reached = nullptr;
    for (const EndlessRewardConfig& reward : tables.Get<EndlessRewardConfig>()) {
        // Stopping here needs ascending scores. With steps at 10 and 50, a score of 49 returns the
        // row for 10.
        if (reward.score > score) break;
        reached = &reward;
    }
    return reached;
}

const ExploreBoxConfig* GetExploreBoxConfigByCount(const Configurator& tables, int count) {
    const Table<ExploreBoxConfig>& boxes = tables.Get<ExploreBoxConfig>();
    // The lower limit is applied last, so an empty table, whose upper limit is -1, still gives
    // index 0.
    return boxes.At(std::max(0, std::min(count, int(boxes.Rows().size()) - 1)));
}

BattleDivisionInfo GetBattleDivisionInfoByScore(const Configurator& tables, int score) {
    score = std::max(0, score);
    BattleDivisionInfo info;
    int stars = 0;  // The score at which the next sub-division begins.
    for (const BattleDivisionConfig& division : tables.Get<BattleDivisionConfig>()) {
        // Each pass that begins at or below the score overwrites `info`, so the last one stands.
        // With one division of 3 steps of 3 stars, score 7 passes the starts 0, 3 and 6 and gives
        // step 2 with 1 star. Beyond the last step the stars keep growing: score 20 gives step 2
        // with 14 stars.
        for (int step = 0; step < division.sub_division && stars <= score; ++step) {
            info = {division.division, step, score - stars, division.division_star};
            stars += division.division_star;
        }
    }
    return info;
}

DivisionPlace GetDivisionByScore(const Configurator& tables, int score) {
    DivisionPlace place;
    for (const DivisionConfig& division : tables.Get<DivisionConfig>()) {
        // Level 0 is exempt, so a score below its minimum still lands in the first division.
        if (division.level > 0 && division.count > score) break;
        // With parts from 100, 200 and 300, a score of 250 reaches two, which gives subdivision 1.
        const int64_t parts = std::ranges::count_if(division.sub_divisions, [&](int from) { return from <= score; });
        place = {division.level + 1, std::max(0, int(parts) - 1)};
    }
    return place;
}

int GetAddingScore(const DivisionRankLine& line, int division) {
    const int scores[] = {line.level_0, line.level_1, line.level_2, line.level_3, line.level_4, line.level_5};
    return division >= 1 && division <= int(std::size(scores)) ? scores[division - 1] : 0;
}

int GetSettlementScore(const Configurator& tables, int placeFromBelow, int division) {
    const std::vector<DivisionRankLine>& lines = tables.Get<DivisionRankLine>().Rows();
    if (lines.empty() || placeFromBelow < 0) return 0;
    // Places beyond the table use its last row: with 5 rows, place 7 reads index 4.
    return GetAddingScore(lines[std::min(size_t(placeFromBelow), lines.size() - 1)], division);
}

std::vector<int> RandomLeaderBuffList(const Configurator& tables, int environmentId,
                                      const std::function<int32_t()>& random, int highestDifficulty) {
    const std::string_view environment = GetEnvironmentKeyById(tables, environmentId);
    std::vector<LeaderBuffConfig> candidates;
    for (const LeaderBuffConfig* buff : GetAvailableLeaderBuffList(tables, highestDifficulty)) {
        // An unknown environment id gives an empty key, which leaves only the buffs without a
        // restriction.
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
