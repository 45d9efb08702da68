#include <utility>

#include "server/backend/backend_routes.h"
#include "sim/core/consts.h"

namespace {

// Returns the player's last ranking result, or an empty one if the game has noted that he saw it.
CheckDivisionRewardResponse TellOfSettlement(Player& player) {
    PlayerState& state = player.state;
    const int toldIn = std::exchange(state.settledToldIn, int(CurrentRankPeriod(player.now) / Consts::SecondOneDay));
    if (player.RemoteInt(UserRemoteDataUtils::Key::LAST_SEEN_SETTLEMENT) == toldIn) state.settled = {};
    return state.settled;
}

}  // namespace

void AddDivisionRoutes(BackendRoutes& backend) {
    backend.Add(DivisionApi::GetUserDivisionInfo, [](Player& player) {
        const DivisionPlace place = GetDivisionByScore(player.tables, player.state.divisionScore);
        return UserDivisionReply{player.state.divisionScore, place.division, place.subDivision};
    });
    backend.Add(DivisionApi::GetUserRankInfo, [](Player& player) {
        return UserRankReply{FindRank(player.call.db, CurrentRankPeriod(player.now), player.call.player)};
    });
    backend.Add(DivisionApi::GetUserDivisionGroup, [](Player& player) {
        const int64_t period = CurrentRankPeriod(player.now);
        return GetUserDivisionGroupInfoResponse{ListGroup(player.call.db, period, player.call.player)};
    });
    backend.Add(DivisionApi::GetTotalRankTop50, [](Player& player) {
        return GetUserDivisionGroupInfoResponse{ListWorldTop50(player.call.db, CurrentRankPeriod(player.now))};
    });
    backend.Add(DivisionApi::GetEndlessRankTop50, [](Player& player) {
        return GetUserDivisionGroupInfoResponse{ListEndlessTop50(player.call.db, CurrentRankPeriod(player.now))};
    });

    backend.Add(DivisionApi::CheckDivisionReward, TellOfSettlement);
    // Nothing to do: each player's next call settles his periods.
    backend.routes.Open(RefreshDivisionScoreApi::RefreshDivision, [](ServerCall&) {});
}
