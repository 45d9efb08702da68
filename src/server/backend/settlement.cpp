#include "server/backend/settlement.h"

#include <algorithm>
#include <utility>

#include "sim/data/lookups/score_lookups.h"

namespace {

// The reward of the first row that fits the place or division.
std::optional<GeneralReward> FindReward(const Configurator& tables, RankRewardType type, int place) {
    for (const RankRewardConfig& row : tables.Get<RankRewardConfig>()) {
        const bool fits = type == RankRewardType::Division ? row.place == place : row.place >= place;
        if (row.type == type && fits) return GeneralReward{row.item_list, row.count_list};
    }
    return std::nullopt;
}

void MoveBetweenDivisions(Player& player, const RankPlaces& places, CheckDivisionRewardResponse& news) {
    if (places.inGroup < 0) return;
    PlayerState& state = player.state;
    const int division = GetDivisionByScore(player.tables, state.divisionScore).division;
    const int gained = GetSettlementScore(player.tables, places.groupSize - places.inGroup - 1, division);
    state.divisionScore = std::max(0, state.divisionScore + gained);

    const int reached = GetDivisionByScore(player.tables, state.divisionScore).division;
    while (state.bestDivision < reached) {
        news.DivisionReward = FindReward(player.tables, RankRewardType::Division, ++state.bestDivision);
        if (news.DivisionReward) player.assets.Grant(*news.DivisionReward);
    }
}

void SettlePeriod(Player& player, int64_t period) {
    const RankPlaces places = FindPlaces(player.call.db, period, player.call.player);
    CheckDivisionRewardResponse news{
        .NotifyDivisionChange = true, .LastDivisionRank = places.inGroup, .LastEndlessRank = places.endless};
    MoveBetweenDivisions(player, places, news);
    if (places.inGroup >= 0) news.RankReward = FindReward(player.tables, RankRewardType::Rank, places.inGroup);
    if (places.endless >= 0)
        news.EndlessReward = FindReward(player.tables, RankRewardType::EndlessRank, places.endless);
    if (news.RankReward) player.assets.Grant(*news.RankReward);
    if (news.EndlessReward) player.assets.Grant(*news.EndlessReward);
    news.HaveReward = news.DivisionReward || news.RankReward || news.EndlessReward;
    player.state.settled = std::move(news);
    player.state.settledToldIn = -1;
}

}  // namespace

void Settle(Player& player) {
    Transaction& db = player.call.db;
    const int64_t current = CurrentRankPeriod(player.now);
    if (std::exchange(player.state.settledUntil, current) == current) return;
    const std::vector<int64_t> periods = db.All<int64_t>(
        "SELECT period FROM ranks WHERE player = ?1 AND period < ?2 AND NOT settled "
        "UNION SELECT period FROM endless_ranks WHERE player = ?1 AND period < ?2 AND NOT settled ORDER BY period",
        player.call.player, current);
    for (const int64_t period : periods) SettlePeriod(player, period);
    if (periods.empty()) return;
    db.Run("UPDATE ranks SET settled = 1 WHERE player = ? AND period < ?", player.call.player, current);
    db.Run("UPDATE endless_ranks SET settled = 1 WHERE player = ? AND period < ?", player.call.player, current);
}
