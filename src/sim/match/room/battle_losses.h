#pragma once

#include <set>

#include "engine/base/scope.h"
#include "engine/event/event_bus.h"
#include "sim/core/match_setup.h"
#include "sim/match/room/battle_towns.h"

class ChatMessages;
class Cues;
class OnlinePlayerInfoManager;

// A cue: the player has lost the battle.
struct LostPlayerArg {
    int64_t playerId = 0;
};
struct ON_PLAYER_LOST : EventWith<LostPlayerArg> {};

// Decides who has lost a battle. Players lose if they leave or are silent for too long. After the fall of a player's
// headquarters, a short silence is enough.
class BattleLosses {
public:
    BattleLosses(Scope& match, BattleTowns& towns);

    bool IsPlayerLost(int64_t playerId) const { return _lost.contains(playerId); }

    // Every device must call this in the same frames, even while it catches up with the match.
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
