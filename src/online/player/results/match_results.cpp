#include "online/player/results/match_results.h"

#include <algorithm>
#include <utility>

#include "engine/base/log.h"
#include "online/backend/game_client.h"
#include "online/backend/game_match_client.h"
#include "online/backend/server_time_manager.h"
#include "online/loading/loading_manager.h"
#include "online/multiplayer/last_match.h"
#include "online/player/assets/asset_analytics.h"
#include "online/player/assets/difficulty_manager.h"
#include "online/player/calls/account_calls.h"
#include "online/player/calls/user_remote_data_utils.h"
#include "online/player/mall/store.h"
#include "online/player/progress/achievement_manager.h"
#include "online/player/progress/task_manager.h"
#include "online/player/story/endless_data_manager.h"
#include "sim/commands/frame_sync_service.h"
#include "sim/core/match_setup.h"
#include "sim/match/data_center.h"
#include "sim/match/match_end.h"
#include "sim/match/match_view.h"
#include "sim/match/summary_model.h"

using RemoteKey = UserRemoteDataUtils::Key;

namespace {

template <typename Message>
GameEndQuery SealAt(Message message, int64_t timeStamp, int timeZoneOffset) {
    message.TimeStamp = timeStamp;
    message.TimeZoneOffset = timeZoneOffset;
    return Seal(PackMessage(message));
}

}  // namespace

MatchResults::MatchResults(Scope& account)
    : _account(account),
      _server(account.Need<ServerUtils>()),
      _calls(account.Get<AccountCalls>()),
      _files(account.Get<ResultFiles>()),
      _endless(account.Get<EndlessDataManager>()),
      _loading(account.Need<LoadingManager>()),
      _lastMatch(account.Get<LastMatch>()) {
    _lastMatch.OnGivenUp.Listen(*this, [this](int roomSeed) { _files.DeleteUnfinished(roomSeed); });
}

Task<GameEndResult> MatchResults::FinishMatch(const MatchView& match) {
    GameEndResult result = Describe(match);
    result.isSafe = co_await Keep(result);
    Count(result);
    co_return result;
}

// Keeps nothing while the match catches up, because the file may already have a later state.
Task<> MatchResults::KeepUnfinished(const MatchView& match) {
    const auto& setup = match.Read<MatchSetup>();
    const auto& frames = match.Read<FrameSyncService>();
    if (!setup.IsPlayedInRoom() || setup.IsBattleMode() || match.Read<MatchEnd>().IsGameOver()) co_return;
    if (frames.CurrentFrameIndex() < 0 || frames.IsCatchingFrame()) co_return;
    co_await _files.KeepUnfinished(Describe(match));
}

Task<GameEndResult> MatchResults::FinishEndlessRun(const MatchView* lostLevel) {
    const FinishedEndlessLevel level = lostLevel ? CollectEndlessLevel(*lostLevel) : FinishedEndlessLevel();
    co_await _endless.Init();
    EndlessSavingDao run = _endless.EndlessLevelData().value();
    AddLevel(run, level);
    GameEndResult result;
    result.endlessRun = ToGameEndMessage(run);
    result.isSafe = co_await Keep(result);
    co_return result;
}

// Adds the finished level and its coins to the endless run, then deletes the level's save.
Task<EndlessLevelCoins> MatchResults::FinishEndlessLevel(const MatchView& match) {
    const EndlessLevelCoins coins = CountEndlessCoins(match);
    FinishedEndlessLevel level = CollectEndlessLevel(match);
    level.money = coins.Total();
    const int64_t startTime = level.startTime;
    try {
        co_await _endless.Init();
        co_await _endless.OnFinishLevel(std::move(level));
    } catch (const std::exception& error) {
        LogError("The endless run is not kept, so its level stays: {}", error.what());
        _server.Tell("城镇未能保存，请检查磁盘空间");
        co_return coins;
    }
    co_await DropSave(GameSavePathType::Endless, startTime);
    co_return coins;
}

Task<bool> MatchResults::Keep(GameEndResult result) {
    const bool isKept = co_await _files.Keep(result);
    if (isKept) co_await DropRun(result);
    co_return isKept;
}

GameEndResult MatchResults::Describe(const MatchView& match) const {
    const auto& remote = _account.Need<UserRemoteDataUtils>();
    const auto& setup = match.Read<MatchSetup>();
    const bool win = match.Read<MatchEnd>().IsGameWin();
    const bool hasEnded = match.Read<MatchEnd>().IsGameOver();  // False if the match still runs or has lost its server.
    const int winCount = remote.GetInt(RemoteKey::GAME_WIN_COUNT) + win;

    GameEndResult result;
    result.match = CollectGameEndMessage(match, winCount);
    if (setup.IsPlayedInRoom() && _loading.RoomInfo) {
        result.roomId = _loading.RoomInfo->RoomId;
        result.roomSeed = setup.seed;
    }
    const auto keep = [&](RemoteKey key, int value) { result.remoteValues[int(key)] = value; };
    keep(RemoteKey::GAME_FINISH_COUNT, remote.GetInt(RemoteKey::GAME_FINISH_COUNT) + hasEnded);
    keep(RemoteKey::ACCU_GAME_TIME, remote.GetInt(RemoteKey::ACCU_GAME_TIME) + int(result.match->GameRealTime));
    if (!win) return result;
    keep(RemoteKey::GAME_WIN_COUNT, winCount);
    keep(RemoteKey::HIGHEST_PASS_LEVEL, setup.difficulty * 100 + setup.difficultyLevel);
    return result;
}

// Raises the player's statistics to the values in the result.
void MatchResults::Count(const GameEndResult& result) {
    auto& remote = _account.Need<UserRemoteDataUtils>();
    for (const auto& [key, value] : result.remoteValues)
        remote.SetInt(RemoteKey(key), std::max(remote.GetInt(RemoteKey(key)), value));
}

Task<> MatchResults::DropRun(GameEndResult result) {
    if (result.match) {
        if (result.match->MapType == GameMapType::OnlineMap) co_return;  // Online matches have no saved run.
        co_await DropSave(GameSavePathType::Normal, result.match->GameStartTime);
        co_return;
    }
    try {
        co_await _endless.LoadSaveAsync();
        const auto& run = _endless.EndlessLevelData();
        if (!run || run->GameStartTime != result.endlessRun->GameStartTime) co_return;
        if (auto* runs = _account.Find<DataCenter>()) co_await runs->DeleteGameSaveDocument(GameSavePathType::Endless);
        co_await _endless.DeleteSave();
    } catch (const std::exception& error) {
        LogWarning("A finished endless run stays: {}", error.what());
    }
}

// If the last won level of the endless run has left its town behind, deletes it. Saves the run first, because its last
// save may have failed.
Task<> MatchResults::DropCreditedLevel() {
    try {
        co_await _endless.LoadSaveAsync();
        const auto& run = _endless.EndlessLevelData();
        const int64_t wonLevel = run ? run->CreditedLevelStartTime : 0;
        if (_endless.IsUnsaved()) co_await _endless.AsyncSaveDocument();
        if (wonLevel != 0) co_await DropSave(GameSavePathType::Endless, wonLevel);
    } catch (const std::exception& error) {
        LogWarning("The endless run cannot be read or saved just now: {}", error.what());
    }
}

// Deletes the save only if its match began at `startTime`: a newer match may have replaced it.
Task<> MatchResults::DropSave(GameSavePathType run, int64_t startTime) {
    auto* runs = _account.Find<DataCenter>();
    if (!runs) co_return;
    try {
        const std::optional<RunSave> save = co_await runs->LoadSaveAsync(run);
        const std::optional<SummaryModelDao> summary = save ? ReadSummary(*save) : std::nullopt;
        if (summary && summary->game_start_time_stamp == startTime) co_await runs->DeleteGameSaveDocument(run);
    } catch (const std::exception& error) {
        LogWarning("The run of a finished match stays: {}", error.what());
    }
}

Task<CallOutcome<OnGameEndReply>> MatchResults::Send(GameEndResult result, Hints hints) {
    CallOutcome<OnGameEndReply> answer = co_await Upload(result, hints);
    if (answer.Succeeded()) {
        Take(result, answer.reply);
        OnSent.Raise();
        co_await DropRun(result);
    }
    if (answer.Succeeded() || IsRefused(answer.error))  // The file of KeepUnfinished is no longer needed.
        co_await _files.DeleteUnfinished(result.roomSeed);
    if (answer.Succeeded()) co_await _files.Delete(result);
    if (IsRefused(answer.error)) {
        LogWarning("The backend refuses a match's result: {}", EnumName(answer.error));
        co_await _files.MarkRefused(result);
    }
    co_return answer;
}

// ROOM_IN_GAMING means that the match continued on another device.
bool MatchResults::IsRefused(ErrorKind error) {
    return error == ErrorKind::ROOM_IN_GAMING || error == ErrorKind::HASH_VERIFY_FAILED ||
           error == ErrorKind::BAD_MESSAGE_FORMAT || error == ErrorKind::WRONG_GAME_SCORE ||
           error == ErrorKind::NO_MAP_CONFIG || error == ErrorKind::NO_DIFFICULTY_CONFIG;
}

bool MatchResults::IsPutOff(ErrorKind error) { return error == ErrorKind::NOT_READY_FOR_CLAIM; }

// Sends the waiting results. If the backend accepts one, fetches the player's data again.
Task<> MatchResults::SendWaiting() {
    std::vector<GameEndResult> results = co_await _files.Read();
    for (const GameEndResult& result : results) {
        Count(result);
        co_await DropRun(result);
    }
    co_await DropCreditedLevel();
    co_await TakeUpUnfinished(results);
    bool hasPaid = false;
    for (const GameEndResult& result : results) {
        const auto answer = co_await Send(result, Hints::Hidden);
        hasPaid |= answer.Succeeded();
        // If only this result got no answer, goes on with the next one.
        const bool isServerGone = answer.error == ErrorKind::TEMPORARY_UNAVAILABLE && !co_await IsServerThere();
        if (isServerGone || IsPutOff(answer.error)) break;
    }
    if (hasPaid) _calls.Doubt();
}

Task<bool> MatchResults::IsServerThere() { co_return (co_await _server.GetCurrentTimeStamp(Hints::Hidden)).first; }

Task<bool> MatchResults::HasWaiting() { co_return _endless.IsUnsaved() || co_await _files.HasAny(); }

// Adds the unfinished results of matches that the player can no longer rejoin.
Task<> MatchResults::TakeUpUnfinished(std::vector<GameEndResult>& results) {
    const std::vector<GameEndResult> unfinished = co_await _files.ReadUnfinished();
    for (const GameEndResult& left : unfinished) {
        if (std::ranges::count(results, left.roomSeed, &GameEndResult::roomSeed) > 0) continue;
        const MatchState match = co_await _lastMatch.Ask(left.roomId.value_or(0), left.roomSeed, Hints::Hidden);
        if (match != MatchState::Over) continue;  // Without an answer, he may still be able to go back.
        if (!co_await _files.Finish(left)) continue;
        Count(left);
        results.push_back(left);
    }
}

// Leaves the match's room, unless the player is no longer in this match. False without an answer.
Task<bool> MatchResults::LeaveMatch(int64_t roomId, int seed, Hints hints) {
    const MatchState match = co_await _lastMatch.Ask(roomId, seed, hints);
    if (match != MatchState::Runs) co_return match != MatchState::NoAnswer;
    // Does not wait for other calls. By then, the player may be in a new room with the same number.
    const auto& rooms = _account.Need<GameMatchClient>();
    const auto left = co_await _server.ToCommonObservable(rooms.ExitRoomByIdAsync(roomId), hints);
    co_return left.Succeeded() || left.error == ErrorKind::NO_ROOM;
}

Task<CallOutcome<OnGameEndReply>> MatchResults::Upload(GameEndResult result, Hints hints) {
    const CallOutcome<OnGameEndReply> noAnswer{{}, ErrorKind::TEMPORARY_UNAVAILABLE};
    const auto [isServers, timeStamp] = co_await _server.GetCurrentTimeStamp(hints);
    if (!isServers) co_return noAnswer;
    if (result.roomId && !co_await LeaveMatch(*result.roomId, result.roomSeed, hints)) co_return noAnswer;
    const int zone = _account.Need<ServerTimeManager>().GetZoneOffsetSec();
    if (result.match) {
        GameEndQuery sealed = SealAt(*result.match, timeStamp, zone);
        co_return co_await _calls.Fetch(hints, &GameClient::OnGameEndAsync, sealed.message, sealed.hash);
    }
    GameEndQuery sealed = SealAt(*result.endlessRun, timeStamp, zone);
    co_return co_await _calls.Fetch(hints, &GameClient::OnEndlessGameEndAsync, sealed.message, sealed.hash);
}

void MatchResults::Take(const GameEndResult& result, const OnGameEndReply& reply) {
    _account.Need<AchievementManager>().OnAchievementChanged(reply.AchievementChange);
    if (reply.TaskChange) _account.Need<TaskManager>().SetUserBeginnerTask(*reply.TaskChange);
    if (result.match && reply.DifficultyLevelChange)
        _account.Need<DifficultyManager>().OnUnlockNewLevel(result.match->Difficulty, result.match->DifficultyLevel);
    TrackAssetChanges(_account.Need<Analytics>(), _account.Need<Configurator>(), "game_end",
                      reply.GeneralReward.value_or(GeneralReward()));
    if (result.endlessRun && !_loading.IsInGameScene()) _account.Need<Store>().FetchDataFromServer(Hints::Shown);
}
