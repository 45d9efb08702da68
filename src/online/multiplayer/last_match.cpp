#include "online/multiplayer/last_match.h"

#include "engine/base/log.h"
#include "engine/files/preferences.h"
#include "engine/text/numbers.h"
#include "online/accounts/session/account_state_manager.h"
#include "online/accounts/session/player_key.h"
#include "online/backend/game_match_client.h"
#include "online/loading/loading_manager.h"
#include "online/multiplayer/battle_save.h"

namespace {

MatchState StateFrom(ErrorKind error) {
    if (error == ErrorKind::SUCCESS) return MatchState::Runs;
    if (error == ErrorKind::NEED_REPORT_BATTLE_RESULT) return MatchState::Missed;
    return error == ErrorKind::NO_ROOM ? MatchState::Over : MatchState::NoAnswer;
}

}  // namespace

LastMatch::LastMatch(Scope& account)
    : _account(account), _server(account.Need<ServerUtils>()), _client(account.Need<GameMatchClient>()) {}

// The town of a battle is stored only on the device that played it.
bool LastMatch::KeepsTownOf(const RoomInfo& match) const {
    return match.GamingMode != GameMode::Battle || match.RoomId == RoomId();
}

void LastMatch::Forget() {
    _account.Need<Preferences>().Erase(PlayerKey(_account, LoadingManager::LastConnectedRoomIdKey));
    _running.reset();
}

Task<MatchState> LastMatch::Ask(int64_t roomId, int seed, Hints hints) const {
    const auto found = co_await _server.ToCommonObservable(_client.CheckGamingRoomExistAsync(roomId), hints);
    co_return found.Succeeded() && found.reply.RandomSeed != seed ? MatchState::Over : StateFrom(found.error);
}

Task<MatchState> LastMatch::Find(Hints hints) {
    int64_t roomId = -1;
    CallOutcome<RoomInfo> found;
    do {  // Asks again if the player has entered or left a match meanwhile.
        roomId = RoomId();
        found = co_await _server.ToCommonObservable(_client.CheckGamingRoomExistAsync(roomId), hints);
    } while (RoomId() != roomId);
    MatchState state = StateFrom(found.error);
    if (state == MatchState::NoAnswer) co_return state;
    // The server may not know yet that the player has finished his match.
    if (roomId < 0 && found.Succeeded() && found.reply.RandomSeed == _enteredSeed) state = MatchState::Over;
    _running = state == MatchState::Runs ? std::optional(found.reply) : std::nullopt;
    OnChanged.Raise();
    co_return state;
}

Task<std::optional<RoomInfo>> LastMatch::Look(Hints hints) {
    const int64_t roomId = RoomId();
    if (roomId < 0 && !_running) co_return std::nullopt;
    const MatchState state = co_await Find(hints);
    // Without an answer, a match that was found earlier may still run.
    if (state == MatchState::Runs || state == MatchState::NoAnswer) co_return _running;
    // Without a stored RoomId, another device or a waiting result reports the match.
    if (roomId < 0) co_return std::nullopt;
    if (state == MatchState::Missed) {
        const int64_t ownId = _account.Need<AccountStateManager>().State.User.PlayerId;
        const auto reported =
            co_await _server.ToCommonObservable(_client.ReportPlayerLostBattleConnectionAsync(ownId), hints);
        if (!reported.Succeeded()) {
            LogWarning("上报分数出错！");
            co_return std::nullopt;
        }
    }
    co_await TellThatItIsMissed(roomId);
    co_return std::nullopt;
}

Task<> LastMatch::TellThatItIsMissed(int64_t roomId) {
    const auto battle = co_await _server.ToCommonObservable(_client.GetUserBattleInfoAsync(), Hints::Hidden);
    if (!battle.Succeeded() || RoomId() != roomId) co_return;  // If the call failed, the next look tries again.
    Forget();
    const bool isBattle = roomId == UnseenBattle || battle.reply.LastPlayedRoomId == roomId;
    OnMissed.Raise(isBattle ? std::optional(battle.reply) : std::nullopt);
}

Task<ErrorKind> LastMatch::MayLeave() {
    const MatchState state = co_await Find(Hints::NoAnswer);
    if (state == MatchState::NoAnswer) co_return ErrorKind::TEMPORARY_UNAVAILABLE;
    co_return _running && _running->RandomSeed != _agreedSeed ? ErrorKind::ROOM_IN_GAMING : ErrorKind::SUCCESS;
}

int64_t LastMatch::RoomId() const {
    const std::string key = PlayerKey(_account, LoadingManager::LastConnectedRoomIdKey);
    int64_t roomId = -1;
    return TypeParse::TryParse(_account.Need<Preferences>().GetString(key), roomId) ? roomId : -1;
}

// Deletes the stored town first, because it belongs to an earlier battle.
void LastMatch::Begin(int64_t roomId) {
    DeleteBattleHistory(_account);
    _account.Need<Preferences>().SetString(PlayerKey(_account, LoadingManager::LastConnectedRoomIdKey),
                                           std::to_string(roomId));
}

void LastMatch::Enter(const RoomInfo& room, bool isNew) {
    _hasRejoined = !isNew;
    _enteredSeed = room.RandomSeed;
    _agreedSeed = -1;  // He may have agreed to leave this match, and gone back all the same.
    if (isNew || room.RoomId != RoomId()) Begin(room.RoomId);
    _running.reset();
}

void LastMatch::GiveUp() {
    if (_running) OnGivenUp.Raise(_running->RandomSeed);
    Forget();
}
