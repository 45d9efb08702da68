#include "server/backend/ranks.h"

#include "sim/data/lookups/account_rules.h"

namespace {

struct RankRow {
    int64_t player = 0;
    std::string name;
    std::optional<std::string> signature;
    int icon = 0;
    int64_t score = 0, at = 0;
    bool win = false;
    RECORD(RankRow, player, name, signature, icon, score, at, win)
};

std::vector<UserRankResponseUnit> Describe(const std::vector<RankRow>& rows) {
    std::vector<UserRankResponseUnit> list;
    for (const RankRow& row : rows)
        list.push_back({UserInfo{row.player, row.name, row.signature, row.icon}, row.score, row.at, row.win});
    return list;
}

}  // namespace

int64_t CurrentRankPeriod(int64_t now) { return GetNextDivisionSettlement(now); }

void EnterScore(Transaction& db, int64_t period, const MatchScore& match, size_t groupSize) {
    const auto newest =
        db.One<int64_t>("SELECT group_id FROM ranks WHERE period = ? AND division = ? ORDER BY group_id DESC LIMIT 1",
                        period, match.division);
    const int64_t group = newest.value_or(0);
    const auto members = db.One<int64_t>(
        "SELECT COUNT(*) FROM ranks WHERE period = ? AND division = ? AND group_id = ?", period, match.division, group);
    db.Run(
        "INSERT INTO ranks (player, period, division, group_id, score, win, at) VALUES (?1, ?2, ?3, ?4, ?5, ?6, ?7) "
        "ON CONFLICT DO UPDATE SET score = ?5, win = ?6, at = ?7 WHERE score < ?5",
        match.player, period, match.division, group + (size_t(members.value()) >= groupSize), match.score, match.win,
        match.at);
}

void EnterEndlessScore(Transaction& db, int64_t period, const MatchScore& run) {
    db.Run(
        "INSERT INTO endless_ranks (player, period, score, at) VALUES (?1, ?2, ?3, ?4) "
        "ON CONFLICT DO UPDATE SET score = ?3, at = ?4 WHERE score < ?3",
        run.player, period, run.score, run.at);
}

RankPlaces FindPlaces(Transaction& db, int64_t period, int64_t player) {
    RankPlaces places;
    if (const std::optional<UserRank> rank = FindRank(db, period, player)) {
        places.inGroup =
            db.One<int>("SELECT COUNT(*) FROM ranks WHERE period = ? AND division = ? AND group_id = ? AND score > ?",
                        period, rank->Division, rank->GroupId, rank->HighestScore)
                .value();
        places.groupSize = db.One<int>("SELECT COUNT(*) FROM ranks WHERE period = ? AND division = ? AND group_id = ?",
                                       period, rank->Division, rank->GroupId)
                               .value();
        places.inWorld =
            db.One<int>("SELECT COUNT(*) FROM ranks WHERE period = ? AND score > ?", period, rank->HighestScore)
                .value();
    }
    const auto endless =
        db.One<int64_t>("SELECT score FROM endless_ranks WHERE period = ? AND player = ?", period, player);
    if (endless) {
        places.endless =
            db.One<int>("SELECT COUNT(*) FROM endless_ranks WHERE period = ? AND score > ?", period, *endless).value();
    }
    return places;
}

std::optional<UserRank> FindRank(Transaction& db, int64_t period, int64_t player) {
    return db.One<UserRank>(
        "SELECT player, division, group_id, score, win, at FROM ranks WHERE period = ? AND player = ?", period, player);
}

std::vector<UserRankResponseUnit> ListGroup(Transaction& db, int64_t period, int64_t player) {
    return Describe(
        db.All<RankRow>("SELECT player, name, signature, icon, score, at, win FROM ranks JOIN players USING (player) "
                        "WHERE period = ?1 AND (division, group_id) = "
                        "(SELECT division, group_id FROM ranks WHERE period = ?1 AND player = ?2) ORDER BY score DESC",
                        period, player));
}

std::vector<UserRankResponseUnit> ListWorldTop50(Transaction& db, int64_t period) {
    return Describe(
        db.All<RankRow>("SELECT player, name, signature, icon, score, at, win FROM ranks JOIN players USING (player) "
                        "WHERE period = ? ORDER BY score DESC LIMIT 50",
                        period));
}

std::vector<UserRankResponseUnit> ListEndlessTop50(Transaction& db, int64_t period) {
    return Describe(db.All<RankRow>(
        "SELECT player, name, signature, icon, score, at, 0 FROM endless_ranks JOIN players USING (player) "
        "WHERE period = ? ORDER BY score DESC LIMIT 50",
        period));
}
