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

// The RoomId that is stored if a battle began and was lost while the player was away.
constexpr int64_t UnseenBattle = 0;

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

Task<std::optional<RoomInfo>> LastMatch::Look() {
    const int64_t roomId = RoomId();
    if (roomId < 0 && !_running) co_return std::nullopt;
    const auto room = co_await _server.ToCommonObservable(_client.CheckGamingRoomExistAsync(roomId), Hints::Shown);
    const bool hasLost = room.error == ErrorKind::NEED_REPORT_BATTLE_RESULT;
    const bool isKnown = room.Succeeded() || hasLost || room.error == ErrorKind::NO_ROOM;
    if (!isKnown || RoomId() != roomId) co_return std::nullopt;  // The player may be in another room by now.
    _running = room.Succeeded() ? std::optional(room.reply) : std::nullopt;
    OnChanged.Raise();
    // Without a stored RoomId, another device or a waiting result reports the match.
    if (room.Succeeded() || roomId < 0) co_return _running;
    if (hasLost) {
        const int64_t ownId = _account.Need<AccountStateManager>().State.User.PlayerId;
        const auto reported =
            co_await _server.ToCommonObservable(_client.ReportPlayerLostBattleConnectionAsync(ownId), Hints::Shown);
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

Task<bool> LastMatch::LookElsewhere() {
    if (_running) co_return false;
    const auto found = co_await _server.ToCommonObservable(_client.CheckGamingRoomExistAsync(RoomId()), Hints::Hidden);
    // The server may not know yet that the player has finished his match.
    const bool isFinished = RoomId() < 0 && found.reply.RandomSeed == _enteredSeed;
    if (!found.Succeeded() || isFinished) co_return false;
    _running = found.reply;
    OnChanged.Raise();
    co_return true;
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
    if (isNew || room.RoomId != RoomId()) Begin(room.RoomId);
    _running.reset();
}

void LastMatch::GiveUp() {
    if (_running) OnGivenUp.Raise(_running->RandomSeed);
    Forget();
}
