#pragma once

#include <vector>

#include "engine/task/event.h"
#include "online/backend/server_utils.h"
#include "online/player/results/result_files.h"

class AccountCalls;
class EndlessDataManager;
class LoadingManager;
class MatchView;

// Brings what the signed-in player has reached in his matches to the backend. It pays for each match once, however
// often it is told, and a result is on the disk before its run goes. So neither a crash nor a lost connection costs him
// anything.
class MatchResults : public Owner {
public:
    explicit MatchResults(Scope& account);

    // The match on the screen is over for good. Counts it, and lets its run go.
    Task<GameEndResult> FinishMatch(const MatchView& match);

    // What the player has reached by now in a match with others, as a defeat. Should he not see its end, however that
    // comes, it counts once the server has no such match any more to which he could go back. Not when he gives it up.
    Task<> KeepUnfinished(const MatchView& match);

    // An endless run is over: by a level that was lost, or given up between two. Then `lostLevel` is null.
    Task<GameEndResult> FinishEndlessRun(const MatchView* lostLevel);

    // An endless level is won, and its run goes on.
    Task<EndlessLevelCoins> FinishEndlessLevel(const MatchView& level);

    // Keeps a result on the disk, and lets its run go. False if the disk does not take it.
    Task<bool> Keep(GameEndResult result);

    // Tells the backend, and enters what follows from its answer. The rewards come with the next fetch of the player's
    // assets. What fails waits on the disk. What IsRefused is sent again only by the next start of the game: the server
    // may have been updated by then.
    Task<CallOutcome<OnGameEndReply>> Send(GameEndResult result, Hints hints);
    static bool IsRefused(ErrorKind error);
    static bool IsPutOff(ErrorKind error);  // The server has had too many at once, and takes it later.
    Event<> OnSent;                         // The backend has counted one, so that the ranks may have changed.

    // Done also when the room is gone already.
    Task<bool> LeaveRoom(int64_t roomId, Hints hints);

    // For results that wait, whenever the player comes to the menu. The game may have ended before their runs went.
    Task<> SendWaiting();
    Task<bool> HasWaiting();

private:
    GameEndResult Describe(const MatchView& match) const;
    void Count(const GameEndResult& result);
    Task<> DropRun(GameEndResult result);
    Task<> DropCreditedLevel();
    Task<> DropSave(GameSavePathType run, int64_t startTime);

    Task<bool> IsServerThere();
    Task<> TakeUpUnfinished(std::vector<GameEndResult>& results);
    Task<bool> IsMatchGone(int64_t roomId, int seed);
    Task<> LeaveFinishedRoom(int64_t roomId, int seed);
    Task<CallOutcome<OnGameEndReply>> Upload(GameEndResult result, Hints hints);
    void Take(const GameEndResult& result, const OnGameEndReply& reply);

    Scope& _account;
    ServerUtils& _server;
    AccountCalls& _calls;
    ResultFiles& _files;
    EndlessDataManager& _endless;
    LoadingManager& _loading;
    int _finishedSeed = -1;  // Of the last match with others that he has finished.
};
