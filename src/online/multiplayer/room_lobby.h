#pragma once

#include <optional>

#include "engine/base/scope.h"
#include "engine/task/event.h"
#include "online/backend/room_messages.h"
#include "online/backend/server_utils.h"

struct GameMatchClient;
class LastMatch;
class MainThread;

// All ways into an online match: a room, a battle against opponents whom the backend finds, and back into a match that
// still runs. Asks for the loading scene when the match begins.
class RoomLobby : public Owner {
public:
    explicit RoomLobby(Scope& account);
    ~RoomLobby();

    // If they succeed, these four calls leave the current room or queue. Strangers can find a `findable` room.
    Task<ErrorKind> CreateRoom(bool findable);
    Task<ErrorKind> JoinRoomById(int64_t roomId);
    Task<ErrorKind> JoinAnyRoom();  // Joins one that strangers may find.
    Task<ErrorKind> Match();

    Task<CallOutcome<int>> CountOpenRooms() const;
    // The player's score and his last place in battles.
    Task<CallOutcome<UserBattleInfo>> FetchBattleInfo(Hints hints) const;

    // Sets the hero that the other members see. Sends nothing if it is unchanged.
    Task<> ChangeHero(int heroId);

    // For the owner of a room with at least two members.
    Task<ErrorKind> StartRoomGame();

    // Changes the room here at once. Of several quick changes, only the last is sure to be sent.
    Task<> ChangeGameDifficulty(int difficulty, int difficultyLevel);

    // Leaves the room or the queue. Asks until the backend agrees or the player enters another room.
    Task<> Leave();

    // Whether the player is in a room or queue and no match has begun.
    bool IsGathering() const { return _isMatching || (_room && !_room->Gaming); }
    bool IsMatching() const { return _isMatching; }
    bool IsCancelling() const { return _isCancelling; }                // The backend has not let the player go yet.
    bool IsCutOff() const { return _isCutOff; }                        // The backend does not answer just now.
    int WaitingCount() const { return _waitingCount; }                 // Players in the queue, including this one.
    bool DoOtherVersionsWait() const { return _doOtherVersionsWait; }  // Players whom this version cannot meet.
    int SecondsWaited() const;                                         // Rounded up.
    int SecondsToBattle() const;                                       // For two or three players. Four start at once.
    const std::optional<RoomInfo>& Room() const { return _room; }

    // One of the values above has changed.
    Event<> OnChanged;

    Event<> OnNewGame;  // A match begins that the player has not entered before.

    // Returns the last match that began with the player, if it still runs. If the game was closed while he was waiting
    // in a room, first puts him back there.
    Task<std::optional<RoomInfo>> CheckMatchingGaming();
    Task<ErrorKind> Rejoin(RoomInfo room);  // OtherMatchRules if this version cannot join.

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
    int _visit = 0;  // Counts rooms and queues, to ignore late answers about an earlier one.
    int _looks = 0, _lastAnswered = 0;
    int _changingIn = 0;  // The visit in which a new difficulty is being sent.
    bool _isCutOff = false;
    std::optional<Task<ErrorKind>> _beginning;
};
