/*
 * Turns a match's end message into score lines and reduces those lines to numbers. A points line
 * carries a factor of 1 and a factor line carries 0 points, so TotalScore can sum and multiply
 * over one list without telling the two kinds apart. Points and the win and reborn factors depend
 * on a table rule found by key, and a key without a rule gives no line. PassExperience goes
 * through the same lines by key and leaves the factors out.
 */
#include "server/backend/match_score.h"

#include <algorithm>
#include <climits>
#include <cmath>

#include "sim/data/lookups/account_rules.h"
#include "sim/data/lookups/difficulty_lookups.h"
#include "sim/data/rows/reward_rows.h"

namespace {

void AddPoints(const Configurator& tables, std::vector<ScoreUnit>& lines, const char* key, float counted) {
    const auto* rule = tables.Get<ScoreRuleConfig>().Find(key);
    // The cap comes before the rounding. At 0.5 points per unit and a cap of 100, a count of 7
    // gives 3 points and a count of 300 gives 100.
    if (rule) lines.push_back({key, counted, std::floor(std::min(counted * rule->score, float(rule->most))), 1});
}

void AddFactor(std::vector<ScoreUnit>& lines, std::string key, float factor) {
    // A factor of 1 would not change the total, so it gets no line. The -1 stands where points
    // lines have their count.
    if (factor != 1) lines.push_back({std::move(key), -1, 0, factor});
}

void AddRuleFactor(const Configurator& tables, std::vector<ScoreUnit>& lines, const char* key) {
    if (const auto* rule = tables.Get<ScoreRuleConfig>().Find(key)) AddFactor(lines, key, rule->multiplier);
}

template <typename List, typename Value>
float SumOf(const List& list, int64_t player, Value value) {
    float sum = 0;
    for (const auto& entry : list) {
        // Entries with player 0 count for everyone. With 10 for player 7, 5 for player 0 and 3 for
        // player 8, player 7 gets 15.
        if (entry.PlayerId == player || entry.PlayerId == 0) sum += float(entry.*value);
    }
    return sum;
}

}  // namespace

// Only buildings, resources and experience are counted per player. The other lines are the same
// for everyone in the match.
std::vector<ScoreUnit> ScoreMatch(const Configurator& tables, const GameEndMessage& match, int64_t player) {
    std::vector<ScoreUnit> lines;
    AddPoints(tables, lines, "kill", float(match.KillCount));
    AddPoints(tables, lines, "time", match.GameTime);
    AddPoints(tables, lines, "building", SumOf(match.BuildingList, player, &GameEndBuildingInfo::Count));
    AddPoints(tables, lines, "resource", SumOf(match.ResourceScoreList, player, &GameEndResourceScore::Score));
    AddPoints(tables, lines, "exp", ExperienceIn(match, player));
    AddPoints(tables, lines, "map", match.MapUnlockRatio);
    if (match.Win) AddRuleFactor(tables, lines, "win");
    if (match.Reborn) AddRuleFactor(tables, lines, "reborn");
    AddFactor(lines, "difficulty", GetScoreMult(tables, match.Difficulty, match.DifficultyLevel));
    const GameMode mode = match.MapType == GameMapType::OnlineMap ? GameMode::Cooperation : GameMode::Alone;
    for (const DifficultySelectionConfig* mark : GetDifficultySelectionsByDifficulty(tables, match.Difficulty, mode))
        AddFactor(lines, "selection_" + std::to_string(mark->id), mark->score_mult);
    return lines;
}

float ExperienceIn(const GameEndMessage& match, int64_t player) {
    return std::floor(SumOf(match.ExpScoreList, player, &GameEndExpScore::Exp));
}

std::vector<ScoreUnit> ScoreEndlessRun(const Configurator& tables, const EndlessGameEndMessage& run) {
    std::vector<ScoreUnit> lines;
    AddPoints(tables, lines, "kill", float(run.KillCount));
    AddPoints(tables, lines, "time", run.GameTime);
    return lines;
}

int TotalScore(const std::vector<ScoreUnit>& lines) {
    // An empty list gives 0. Points of 100 and 50 with factors 1.5 and 2 give 150 * 3 = 450, in
    // whatever order the lines stand.
    double sum = 0, factor = 1;
    for (const ScoreUnit& line : lines) {
        sum += line.Score;
        factor *= line.Multipler;
    }
    // Rounds, because a factor such as 2.3 is slightly smaller as a float.
    return int(std::min<double>(std::round(sum * factor), INT_MAX / 2));
}

int PassExperience(const Configurator& tables, const std::vector<ScoreUnit>& lines, bool endless) {
    int gained = 0;
    for (const ScoreUnit& line : lines) {
        // AddPoints has already rounded the score down, so the cast loses no fraction.
        if (const auto* rule = tables.Get<BattleExpRulesConfig>().Find(line.Key))
            gained += GetBattleExp(*rule, int(line.Score), endless).exp;
    }
    return gained;
}

std::vector<PlayerScore> ComparePlayers(const Configurator& tables, const GameEndMessage& match,
                                        const std::vector<int64_t>& players) {
    std::vector<PlayerScore> scores;
    for (const int64_t player : players)
        scores.push_back({player, float(TotalScore(ScoreMatch(tables, match, player)))});
    // The stable sort leaves players with equal scores in the order of `players`.
    std::ranges::stable_sort(scores, std::ranges::greater(), &PlayerScore::Score);
    return scores;
}
