#pragma once

#include <set>

#include "engine/base/scope.h"
#include "engine/event/event_bus.h"
#include "sim/core/match_setup.h"
#include "sim/match/room/battle_towns.h"

class ChatMessages;
class Cues;
class OnlinePlayerInfoManager;

// A cue. Whoever is connected to the services reports it.
struct LostPlayerArg {
    int64_t playerId = 0;
};
struct ON_PLAYER_LOST : EventWith<LostPlayerArg> {};

// Who is out of a battle: whoever is silent for too long, or soon after his headquarters has fallen. It ends with the
// local player's own loss, or when he is the last.
class BattleLosses {
public:
    BattleLosses(Scope& match, BattleTowns& towns);

    bool IsPlayerLost(int64_t playerId) const { return _lost.contains(playerId); }

    // At the same frames for every peer, also while it catches up, or a pairing would come between.
    void CheckReportPlayerLost();

    void AddToHash(StateHash& hash) const;

private:
    bool IsLostNow(int64_t playerId) const;

    const MatchSetup& _setup;
    const OnlinePlayerInfoManager& _players;
    EventBus& _events;
    Cues& _cues;
    ChatMessages& _chat;
    BattleTowns& _towns;
    std::set<int64_t> _lost;
};
