#pragma once

#include <cstdint>
#include <vector>

#include "online/backend/division_messages.h"
#include "server/store/transaction.h"

// Rankings of each division's groups, of the world and of endless runs.

// A period is identified by its end, in Unix seconds.
int64_t CurrentRankPeriod(int64_t now);

struct MatchScore {
    int64_t player = 0;
    int division = 1;
    int64_t score = 0;
    bool win = false;
    int64_t at = 0;
};

// Only a player's best score counts. A group has at most `groupSize` players.
void EnterScore(Transaction& db, int64_t period, const MatchScore& match, size_t groupSize);
void EnterEndlessScore(Transaction& db, int64_t period, const MatchScore& run);

// A player's places in the rankings. 0 is the first place, and -1 means none.
struct RankPlaces {
    int inGroup = -1, inWorld = -1, endless = -1;
    int groupSize = 0;
};
RankPlaces FindPlaces(Transaction& db, int64_t period, int64_t player);

std::optional<UserRank> FindRank(Transaction& db, int64_t period, int64_t player);

// These list the best players first.
std::vector<UserRankResponseUnit> ListGroup(Transaction& db, int64_t period, int64_t player);
std::vector<UserRankResponseUnit> ListWorldTop50(Transaction& db, int64_t period);
std::vector<UserRankResponseUnit> ListEndlessTop50(Transaction& db, int64_t period);
