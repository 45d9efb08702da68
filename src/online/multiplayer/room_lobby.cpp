#include "online/multiplayer/room_lobby.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/files/preferences.h"
#include "engine/task/main_thread.h"
#include "engine/text/numbers.h"
#include "engine/time/frame_clock.h"
#include "online/accounts/session/account_state_manager.h"
#include "online/accounts/session/player_key.h"
#include "online/backend/game_client.h"
#include "online/backend/game_match_client.h"
#include "online/backend/match_rules.h"
#include "online/loading/loading_manager.h"
#include "online/loading/match_transit.h"
#include "online/multiplayer/last_match.h"
#include "online/multiplayer/room_setup.h"
#include "sim/data/tables/configurator.h"

namespace {

constexpr std::string_view EnteredRoomKey = "ENTERED_ROOM_ID";  // The room in which the player waits for a match.
constexpr int64_t WaitForBattle = 0;                            // Stored while the player is in the queue.

}  // namespace

RoomLobby::RoomLobby(Scope& account)
    : _account(account),
      _mainThread(account.Need<MainThread>()),
      _server(account.Need<ServerUtils>()),
      _client(account.Need<GameMatchClient>()),
      _lastMatch(account.Get<LastMatch>()) {
    account.Need<EventBus>().Listen<REQUEST_LOADING_SCENE>(*this, [this](const LoadingSceneRequest& request) {
        if (!request.isOnline) Leave();
    });
}

// Leaves the room, but not a match that has begun. The player may come back to it.
RoomLobby::~RoomLobby() {
    if (_room && !_room->Gaming) _client.ExitRoomByIdAsync(_room->RoomId);
    if (_isMatching) _client.CancelMatchAsync();
}

// Entering and leaving rooms and the queue

Task<ErrorKind> RoomLobby::CreateRoom(bool findable) {
    const ErrorKind obstacle = co_await _lastMatch.MayLeave();
    if (obstacle != ErrorKind::SUCCESS) co_return obstacle;
    const auto created = co_await _server.ToCommonObservable(_client.CreateRoomAsync(findable), Hints::Shown);
    if (created.Succeeded()) Enter(RoomInfo{.PlayerList = {{.PlayerId = OwnId()}}, .RoomId = created.reply});
    co_return created.error;
}

Task<ErrorKind> RoomLobby::JoinRoomById(int64_t roomId) {
    const ErrorKind obstacle = co_await _lastMatch.MayLeave();
    if (obstacle != ErrorKind::SUCCESS) co_return obstacle;
    const auto joined = co_await _server.ToCommonObservable(_client.JoinRoomByIdAsync(roomId), Hints::Shown);
    if (joined.Succeeded()) Enter(joined.reply);
    if (joined.error == ErrorKind::NO_ROOM) _server.Tell("未找到房间！");
    if (joined.error == ErrorKind::ROOM_FULL) _server.Tell("房间已满");
    if (joined.error == OtherMatchRules) _server.Tell("rooms_other_version");
    if (joined.error == ErrorKind::ROOM_IN_GAMING) co_return co_await RejoinRoom(roomId);
    if (joined.error == ErrorKind::TEMPORARY_UNAVAILABLE) co_return co_await LookWhetherInRoom(roomId);
    co_return joined.error;
}

// Called when the answer to joining was lost. The player may be in the room all the same.
Task<ErrorKind> RoomLobby::LookWhetherInRoom(int64_t roomId) {
    const auto room = co_await _server.ToCommonObservable(_client.CheckRoomInfoAsync(roomId), Hints::Hidden);
    if (!room.Succeeded()) co_return ErrorKind::TEMPORARY_UNAVAILABLE;
    if (room.reply.Gaming) co_return co_await RejoinRoom(roomId);
    Enter(room.reply);
    co_return ErrorKind::SUCCESS;
}

// Takes the player back into the room's match. Fails if he is not one of its players.
Task<ErrorKind> RoomLobby::RejoinRoom(int64_t roomId) {
    const MatchState state = co_await _lastMatch.Find(Hints::Hidden);
    const std::optional<RoomInfo>& match = _lastMatch.Running();
    auto outcome = ErrorKind::ROOM_IN_GAMING;
    if (state == MatchState::Runs && match->RoomId == roomId) outcome = co_await LoadConnectionGameScene(*match, false);
    if (outcome == ErrorKind::SUCCESS) co_return outcome;
    _server.Tell(outcome == OtherMatchRules ? "rooms_match_other_version" : "该房间的战斗已经开始");
    co_return ErrorKind::ROOM_IN_GAMING;
}

Task<ErrorKind> RoomLobby::JoinAnyRoom() {
    const auto found = co_await _server.ToCommonObservable(_client.MatchOpeningRoomAsync(), Hints::Shown);
    if (found.Succeeded()) co_return co_await JoinRoomById(found.reply.RoomId);
    if (found.error != ErrorKind::TEMPORARY_UNAVAILABLE) _server.Tell("rooms_none_open");
    co_return found.error;
}

Task<CallOutcome<int>> RoomLobby::CountOpenRooms() const {
    return _server.ToCommonObservable(_client.FetchOpeningRoomCountAsync(), Hints::Hidden);
}

Task<CallOutcome<UserBattleInfo>> RoomLobby::FetchBattleInfo(Hints hints) const {
    return _server.ToCommonObservable(_client.GetUserBattleInfoAsync(), hints);
}

Task<> RoomLobby::ChangeHero(int heroId) {
    if (!_room) co_return;
    const auto own = std::ranges::find(_room->PlayerList, OwnId(), &PlayerInfo::PlayerId);
    if (own == _room->PlayerList.end() || own->HeroId == heroId) co_return;
    co_await _server.ToCommonObservable(_client.ChangePlayerHeroAsync(_room->RoomId, heroId), Hints::Hidden);
}

Task<ErrorKind> RoomLobby::Match() {
    const ErrorKind obstacle = co_await _lastMatch.MayLeave();
    if (obstacle != ErrorKind::SUCCESS) co_return obstacle;
    const auto matching = co_await _server.ToCommonObservable(_client.MatchAsync(), Hints::Shown);
    bool isWaiting = matching.Succeeded();
    if (matching.error == ErrorKind::TEMPORARY_UNAVAILABLE) {  // The player may be in the queue all the same.
        const auto look = co_await _server.ToCommonObservable(_client.CheckMatchedAsync(), Hints::Hidden);
        const auto& battle = look.reply.RoomInfo;
        // If the backend only finds the player's last battle, he is not in the queue.
        isWaiting = look.Succeeded() && !(battle && battle->RoomId == _lastMatch.RoomId());
    }
    if (isWaiting) Enter(std::nullopt, true);
    co_return isWaiting ? ErrorKind::SUCCESS : matching.error;
}

// Leaves the room or the queue. The player may still get into a battle that has just begun.
Task<> RoomLobby::Leave() {
    const int visit = ++_visit;
    if (!_room && !_isMatching) co_return;
    _isCancelling = true;
    _account.Need<Preferences>().Erase(PlayerKey(_account, EnteredRoomKey));
    OnChanged.Raise();
    for (Hints hints = Hints::Shown; visit == _visit; hints = Hints::Hidden) {
        const auto isOut = co_await AskToLeave(hints);
        if (visit != _visit) co_return;
        if (isOut.Succeeded() && _room && !isOut.reply) co_return co_await StayOutOfMatch(_room->RoomId);
        if (isOut.Succeeded() && isOut.reply) co_return Enter(std::nullopt);
        if (_isMatching) LookForMatch(visit, ++_looks);
        co_await _mainThread.Delay(1);
    }
}

// False if the match has already begun with the player.
Task<CallOutcome<bool>> RoomLobby::AskToLeave(Hints hints) {
    if (!_room) co_return co_await _server.ToCommonObservable(_client.CancelMatchAsync(), hints);
    const int visit = _visit;
    const int64_t roomId = _room->RoomId;
    // NO_ROOM also means that the player has entered the match on another device. Leaving would take him out of it.
    const auto room = co_await _server.ToCommonObservable(_client.CheckRoomInfoAsync(roomId), hints);
    if (room.error == ErrorKind::NO_ROOM) co_return CallOutcome<bool>{true};
    if (visit != _visit || !room.Succeeded()) co_return CallOutcome<bool>{false, room.error};
    const auto left = co_await _server.ToCommonObservable(_client.ExitRoomByIdAsync(roomId), hints);
    co_return left.error == ErrorKind::NO_ROOM ? CallOutcome<bool>{true} : left;
}

// Called if the server does not let the player out of his room.
Task<> RoomLobby::StayOutOfMatch(int64_t roomId) {
    Enter(std::nullopt);
    _account.Need<Preferences>().SetString(PlayerKey(_account, EnteredRoomKey), std::to_string(roomId));
    // Finds out whether the server kept the player in his room because a match has begun.
    const std::optional<RoomInfo> match = co_await CheckMatchingGaming();
    if (match) _server.Tell("该房间的战斗已经开始");
}

void RoomLobby::Enter(std::optional<RoomInfo> room, bool isMatching) {
    ++_visit;
    _room = std::move(room);
    _isMatching = isMatching;
    _isCancelling = _isCutOff = _doOtherVersionsWait = false;
    _waitingCount = isMatching ? 1 : 0;
    _waitingSince = _lastArrival = _account.Need<FrameClock>().RealTime();
    const std::string key = PlayerKey(_account, EnteredRoomKey);
    auto& preferences = _account.Need<Preferences>();
    preferences.Erase(key);
    if (_room || _isMatching) {
        preferences.SetString(key, std::to_string(_room ? _room->RoomId : WaitForBattle));
        _lastMatch.GiveUp();  // By entering a room or queue, the player has left his last match.
        Watch(_visit);
    }
    OnChanged.Raise();
}

// For the owner of a room

Task<ErrorKind> RoomLobby::StartRoomGame() {
    const auto started = co_await _server.ToCommonObservable(_client.StartRoomGameAsync(), Hints::Shown);
    if (started.error == ErrorKind::PLAYER_MATCHED_INFO_NOT_FOUND) _server.Tell("rooms_others_left");
    co_return started.error;
}

// Sends one change at a time, so that the server gets them in order.
Task<> RoomLobby::ChangeGameDifficulty(int difficulty, int difficultyLevel) {
    const auto chosen = [this] { return std::pair(_room->Difficulty, _room->DifficultyLevel); };
    if (!IsOwner() || chosen() == std::pair(difficulty, difficultyLevel)) co_return;
    _room->Difficulty = difficulty;
    _room->DifficultyLevel = difficultyLevel;
    const int visit = _visit;
    if (std::exchange(_changingIn, visit) == visit) co_return;
    std::pair<int, int> sent = {-1, -1};
    bool isTaken = true;
    while (isTaken && sent != chosen()) {
        sent = chosen();
        const auto changed = co_await _server.ToCommonObservable(
            _client.ChangeGameDifficultyAsync(sent.first, sent.second), Hints::Shown);
        if (visit != _visit) co_return;
        isTaken = changed.Succeeded();
    }
    _changingIn = 0;
    _lastAnswered = ++_looks;  // Ignores the answers to earlier polls, which may contain the old difficulty.
}

// Watching the room or the queue

// Polls without waiting for answers, because the server removes players who stop polling.
Task<> RoomLobby::Watch(int visit) {
    while (visit == _visit) {
        _room ? LookAtRoom(visit, ++_looks) : LookForMatch(visit, ++_looks);
        co_await _mainThread.Delay(1);
    }
}

// Whether the answer to a poll can be used. Answers that arrive out of order are ignored.
bool RoomLobby::Counts(int visit, int look, ErrorKind error) {
    if (visit != _visit || look < _lastAnswered) return false;
    _lastAnswered = look;
    const bool isCutOff = error == ErrorKind::TEMPORARY_UNAVAILABLE;
    if (isCutOff && !_isCutOff) _server.Tell("服务器连接超时");
    if (std::exchange(_isCutOff, isCutOff) != isCutOff) OnChanged.Raise();
    return !isCutOff;
}

Task<> RoomLobby::LookAtRoom(int visit, int look) {
    const auto room = co_await _server.ToCommonObservable(_client.CheckRoomInfoAsync(_room->RoomId), Hints::Hidden);
    if (!Counts(visit, look, room.error)) co_return;
    if (room.error == ErrorKind::NO_ROOM) {
        if (!_isCancelling) _server.Tell("房间已解散");
        Enter(std::nullopt);
    } else if (room.Succeeded() && room.reply.Gaming) {
        BeginMatch(room.reply);
    } else if (room.Succeeded()) {
        const RoomInfo before = *std::exchange(_room, room.reply);
        if (_changingIn == visit) {
            _room->Difficulty = before.Difficulty;
            _room->DifficultyLevel = before.DifficultyLevel;
        }
        OnChanged.Raise();
    }
}

Task<> RoomLobby::LookForMatch(int visit, int look) {
    const auto match = co_await _server.ToCommonObservable(_client.CheckMatchedAsync(), Hints::Hidden);
    if (!Counts(visit, look, match.error)) co_return;
    if (match.error == ErrorKind::NO_ROOM) {
        if (!_isCancelling) _server.Tell("匹配已中断，请重新匹配");
        Enter(std::nullopt);
    } else if (match.Succeeded() && match.reply.RoomInfo) {
        BeginMatch(*match.reply.RoomInfo);
    } else if (match.Succeeded()) {
        if (match.reply.WaitingCount > _waitingCount) _lastArrival = _account.Need<FrameClock>().RealTime();
        _waitingCount = match.reply.WaitingCount;
        _doOtherVersionsWait |= match.reply.OtherVersionsWaiting > 0;
        OnChanged.Raise();
    }
}

// Entering the match

// Loads the match that has begun. If the player is still in another match, the menu later offers him this one.
Task<> RoomLobby::BeginMatch(RoomInfo room) {
    if (_account.Need<LoadingManager>().IsInGameScene()) {
        _lastMatch.Begin(room.RoomId);
        co_return Enter(std::nullopt);
    }
    if (_beginning && !_beginning->Done()) co_return;
    if (_room) _room->Gaming = true;
    _beginning = LoadConnectionGameScene(std::move(room), true);
    const ErrorKind outcome = co_await *_beginning;
    if (outcome == ErrorKind::SUCCESS) Enter(std::nullopt);
}

// Sets up the room's match and starts to load it.
Task<ErrorKind> RoomLobby::LoadConnectionGameScene(RoomInfo room, bool isNew) {
    const int visit = _visit;
    std::vector<int64_t> ids;
    for (const PlayerInfo& member : room.PlayerList) ids.push_back(member.PlayerId);
    const auto players =
        co_await _server.ToCommonObservable(_account.Need<GameClient>().MatchUserAsync(ids), Hints::Shown);
    if (!players.Succeeded()) co_return players.error;
    if (visit != _visit || _account.Need<MatchTransit>().isUnderWay) co_return ErrorKind::TEMPORARY_UNAVAILABLE;
    std::optional<MatchSetup> setup = SetLoadScene(_account.Need<Configurator>(), room, players.reply, OwnId());
    if (!setup) co_return ErrorKind::SUCCESS;  // SUCCESS prevents a retry, which would fail, too.
    _lastMatch.Enter(room, isNew);
    if (isNew) OnNewGame.Raise();
    _account.Need<LoadingManager>().LoadRoomGame(room, players.reply, std::move(*setup));
    co_return ErrorKind::SUCCESS;
}

// Fails if the player has meanwhile begun another match on another device. The menu then asks about that one.
Task<ErrorKind> RoomLobby::Rejoin(RoomInfo match) {
    const MatchState state = co_await _lastMatch.Ask(match.RoomId, match.RandomSeed, Hints::Shown);
    if (state != MatchState::Runs) co_return ErrorKind::ROOM_IN_GAMING;
    co_return co_await LoadConnectionGameScene(std::move(match), false);
}

// After a crash, puts the player back into the room in which he was.
Task<> RoomLobby::ReturnToRoom() {
    const std::string entered = _account.Need<Preferences>().GetString(PlayerKey(_account, EnteredRoomKey));
    int64_t roomId = -1;
    if (!TypeParse::TryParse(entered, roomId) || _room || _isMatching) co_return;
    const int visit = _visit;
    if (roomId == WaitForBattle) {  // Leaves the queue, so that no battle begins after the question below.
        co_await _server.ToCommonObservable(_client.CancelMatchAsync(), Hints::Hidden);
    } else {
        const auto room = co_await _server.ToCommonObservable(_client.CheckRoomInfoAsync(roomId), Hints::Hidden);
        if (visit != _visit || room.error == ErrorKind::TEMPORARY_UNAVAILABLE) co_return;
        if (room.Succeeded() && !room.reply.Gaming) co_return Enter(room.reply);
    }
    const MatchState match = co_await _lastMatch.Find(Hints::Hidden);  // It may have begun without the player's game.
    if (visit != _visit || match == MatchState::NoAnswer) co_return;
    _account.Need<Preferences>().Erase(PlayerKey(_account, EnteredRoomKey));
    const std::optional<RoomInfo>& running = _lastMatch.Running();
    const bool isFromHere = roomId == WaitForBattle ? match != MatchState::Over : running && running->RoomId == roomId;
    if (isFromHere) _lastMatch.Begin(running ? running->RoomId : LastMatch::UnseenBattle);
}

Task<std::optional<RoomInfo>> RoomLobby::CheckMatchingGaming(Hints hints) {
    co_await ReturnToRoom();
    co_return co_await _lastMatch.Look(hints);
}

// ReturnToRoom and LastMatch erase the stored RoomIds once they have an answer.
bool RoomLobby::AwaitsAnswer() const {
    const bool isStored = _account.Need<Preferences>().HasKey(PlayerKey(_account, EnteredRoomKey));
    return (isStored && !_room && !_isMatching) || (_lastMatch.RoomId() >= 0 && !_lastMatch.Running());
}

int RoomLobby::SecondsWaited() const { return int(std::ceil(_account.Need<FrameClock>().RealTime() - _waitingSince)); }

int RoomLobby::SecondsToBattle() const {
    return std::max(1, int(std::ceil(SecondsForFriends + _lastArrival - _account.Need<FrameClock>().RealTime())));
}

int64_t RoomLobby::OwnId() const { return _account.Need<AccountStateManager>().State.User.PlayerId; }
