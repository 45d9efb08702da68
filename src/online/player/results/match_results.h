#pragma once

#include <vector>

#include "engine/task/event.h"
#include "online/backend/server_utils.h"
#include "online/player/results/result_files.h"

class AccountCalls;
class EndlessDataManager;
class LastMatch;
class LoadingManager;
class MatchView;

// Sends the signed-in player's match results. The backend pays for each match only once.
class MatchResults : public Owner {
public:
    explicit MatchResults(Scope& account);

    // Counts a match that is over for good. Its result replaces the saved run on the disk.
    Task<GameEndResult> FinishMatch(const MatchView& match);

    // Stores the result of a running cooperative match as a defeat, in case the game crashes and the player can't
    // return to the match.
    Task<> KeepUnfinished(const MatchView& match);

    // Ends an endless run. `lostLevel` is null if the player gave the run up in the menu.
    Task<GameEndResult> FinishEndlessRun(const MatchView* lostLevel);

    // Credits a won level to its endless run, which goes on.
    Task<EndlessLevelCoins> FinishEndlessLevel(const MatchView& level);

    // Writes a result to the disk, then deletes its saved run. False if the result could not be written.
    Task<bool> Keep(GameEndResult result);

    // Sends a result to the backend. The rewards come with the next fetch of the player's assets.
    Task<CallOutcome<OnGameEndReply>> Send(GameEndResult result, Hints hints);
    static bool IsRefused(ErrorKind error);
    static bool IsPutOff(ErrorKind error);  // The server got too many results at once. Send it later.
    Event<> OnSent;                         // The backend has accepted a result, so the ranks may have changed.

    // Sends the waiting results, and deletes leftover saves of finished matches. Also saves the endless run if its last
    // save has failed.
    Task<> SendWaiting();
    Task<bool> HasWaiting();  // Whether SendWaiting has something to send or to save.

private:
    GameEndResult Describe(const MatchView& match) const;
    void Count(const GameEndResult& result);
    Task<> DropRun(GameEndResult result);
    Task<> DropCreditedLevel();
    Task<> DropSave(GameSavePathType run, int64_t startTime);

    Task<bool> IsServerThere();
    Task<> TakeUpUnfinished(std::vector<GameEndResult>& results);
    Task<bool> LeaveMatch(int64_t roomId, int seed, Hints hints);
    Task<CallOutcome<OnGameEndReply>> Upload(GameEndResult result, Hints hints);
    void Take(const GameEndResult& result, const OnGameEndReply& reply);

    Scope& _account;
    ServerUtils& _server;
    AccountCalls& _calls;
    ResultFiles& _files;
    EndlessDataManager& _endless;
    LoadingManager& _loading;
    LastMatch& _lastMatch;
};
