/*
 * Finds the players who have newly lost, removes their towns and announces each loss. It ends the
 * match on this device when the local player's town is gone or is the last one. A loss stays in
 * _lost and is never taken back.
 */
#include "sim/match/room/battle_losses.h"

#include "sim/building/building_events.h"
#include "sim/core/cues.h"
#include "sim/match/room/chat_messages.h"
#include "sim/match/room/online_player_info_manager.h"

BattleLosses::BattleLosses(Scope& match, BattleTowns& towns)
    : _setup(match.Need<MatchSetup>()),
      _players(match.Need<OnlinePlayerInfoManager>()),
      _events(match.Need<EventBus>()),
      _cues(match.Need<Cues>()),
      _chat(match.Need<ChatMessages>()),
      _towns(towns) {}

void BattleLosses::CheckReportPlayerLost() {
    const size_t lostBefore = _lost.size();
    for (const LocalPlayerInfo& player : _setup.players) {
        if (IsPlayerLost(player.PlayerId) || !IsLostNow(player.PlayerId)) continue;
        _lost.insert(player.PlayerId);
        _towns.Remove(player.PlayerId);
        _cues.Show<ON_PLAYER_LOST>({player.PlayerId});
        _chat.AddTextToQueue(player.PlayerId, "battle_player_lost");
    }
    // Read after the loop, so that all losses of this check are included. If the last two players
    // lose together, neither of them wins.
    const bool isIn = _towns.All().ContainsKey(_setup.localPlayerId);
    if (_lost.size() == lostBefore || (isIn && _towns.All().Count() > 1)) return;
    GameOverArg end = {.win = isIn};
    _events.Dispatch<SET_GAME_OVER>(end);
}

bool BattleLosses::IsLostNow(int64_t playerId) const {
    return _players.HasPlayerLeft(playerId) ||
           (_players.GetPlayerLostFrames(playerId) >= BattleRecord::SilenceOfTheFallen &&
            _towns.RecordOf(playerId).FellAt());
}

void BattleLosses::AddToHash(StateHash& hash) const { hash.Shared("lostPlayers", _lost); }
