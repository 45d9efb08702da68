#pragma once

#include <optional>

#include "engine/base/scope.h"
#include "engine/task/event.h"
#include "online/backend/room_messages.h"
#include "online/backend/server_utils.h"

struct GameMatchClient;
class LastMatch;
class MainThread;

// Takes the player into online matches: from a room, from the queue for battles, or back into a running match.
class RoomLobby : public Owner {
public:
    explicit RoomLobby(Scope& account);
    ~RoomLobby();

    // If one of these four calls succeeds, the player leaves the room or queue that he was in.
    Task<ErrorKind> CreateRoom(bool findable);
    Task<ErrorKind> JoinRoomById(int64_t roomId);
    Task<ErrorKind> JoinAnyRoom();  // Joins any room that was created as `findable`.
    Task<ErrorKind> Match();

    Task<CallOutcome<int>> CountOpenRooms() const;
    // The player's score in battles, and his place in the last one.
    Task<CallOutcome<UserBattleInfo>> FetchBattleInfo(Hints hints) const;

    // Sets the hero that the other members see. Sends nothing if it is unchanged.
    Task<> ChangeHero(int heroId);

    // For the owner of a room with at least two members.
    Task<ErrorKind> StartRoomGame();

    // Skips a change if another one follows before it can be sent.
    Task<> ChangeGameDifficulty(int difficulty, int difficultyLevel);

    // Leaves the room or the queue. Tries again if the backend does not answer.
    Task<> Leave();

    // Whether the player is in a room or queue and waits for a match.
    bool IsGathering() const { return _isMatching || (_room && !_room->Gaming); }
    bool IsMatching() const { return _isMatching; }
    // The player is leaving, but the backend has not confirmed it yet.
    bool IsCancelling() const { return _isCancelling; }
    bool IsCutOff() const { return _isCutOff; }                        // The backend does not answer just now.
    int WaitingCount() const { return _waitingCount; }                 // Waiting players of compatible versions.
    bool DoOtherVersionsWait() const { return _doOtherVersionsWait; }  // Players of other versions wait or have waited.
    int SecondsWaited() const;                                         // Rounded up.
    int SecondsToBattle() const;                                       // Only valid while two or three players wait.
    const std::optional<RoomInfo>& Room() const { return _room; }

    // The room, the queue or the connection to the backend may have changed.
    Event<> OnChanged;

    Event<> OnNewGame;  // A match begins. Not raised when the player returns to one.

    // Looks for a match that the player can go back to.
    // After a crash, also puts him back into his room.
    Task<std::optional<RoomInfo>> CheckMatchingGaming(Hints hints = Hints::Shown);
    // True if the backend still has to answer CheckMatchingGaming. Call it again later.
    bool AwaitsAnswer() const;
    Task<ErrorKind> Rejoin(RoomInfo match);  // OtherMatchRules if this version cannot join.

private:
    bool IsOwner() const { return _room && _room->RoomId == OwnId(); }
    Task<ErrorKind> RejoinRoom(int64_t roomId);
    Task<ErrorKind> LookWhetherInRoom(int64_t roomId);
    Task<CallOutcome<bool>> AskToLeave(Hints hints);
    Task<> StayOutOfMatch(int64_t roomId);
    Task<> Watch(int visit);
    Task<> LookAtRoom(int visit, int look);
    Task<> LookForMatch(int visit, int look);
    bool Counts(int visit, int look, ErrorKind error);
    Task<> BeginMatch(RoomInfo room);
    Task<ErrorKind> LoadConnectionGameScene(RoomInfo room, bool isNew);
    Task<> ReturnToRoom();

    void Enter(std::optional<RoomInfo> room, bool isMatching = false);
    int64_t OwnId() const;

    Scope& _account;
    MainThread& _mainThread;
    ServerUtils& _server;
    const GameMatchClient& _client;
    LastMatch& _lastMatch;
    std::optional<RoomInfo> _room;
    bool _isMatching = false, _isCancelling = false;
    int _waitingCount = 0;
    bool _doOtherVersionsWait = false;
    double _waitingSince = 0, _lastArrival = 0;
    int _visit = 0;  // Changes when the player enters or leaves a room or queue, to ignore late answers.
    int _looks = 0, _lastAnswered = 0;
    int _changingIn = 0;  // Equals _visit while a new difficulty is being sent.
    bool _isCutOff = false;
    std::optional<Task<ErrorKind>> _beginning;
};
