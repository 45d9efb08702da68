#pragma once

#include <optional>

#include "engine/base/scope.h"
#include "engine/task/event.h"
#include "online/backend/room_messages.h"
#include "online/backend/server_utils.h"

struct GameMatchClient;
class LastMatch;
class MainThread;

// The ways into an online match, for whatever screen offers them: a room of his own, another's by its number, opponents
// whom the backend finds, and back into a match that still runs. It watches over the room or the wait, and when the
// match begins, it asks for the loading scene. The signed-in player's scope has one.
class RoomLobby : public Owner {
public:
    explicit RoomLobby(Scope& account);
    ~RoomLobby();

    // Each leaves what he is in. Strangers find a room that is `findable`.
    Task<ErrorKind> CreateRoom(bool findable);
    Task<ErrorKind> JoinRoomById(int64_t roomId);
    Task<ErrorKind> JoinAnyRoom();  // One that strangers may find.
    Task<ErrorKind> Match();

    Task<CallOutcome<int>> CountOpenRooms() const;
    // The player's score and his last place in battles.
    Task<CallOutcome<UserBattleInfo>> FetchBattleInfo(Hints hints) const;

    // The hero with whom the others see him in the room. It is not sent when they do already.
    Task<> ChangeHero(int heroId);

    // For the owner of a room that has more than one member. The match begins for all with the next look at the room.
    Task<ErrorKind> StartRoomGame();

    // The room has it at once. Of several changes only the last one is sure to be sent.
    Task<> ChangeGameDifficulty(int difficulty, int difficultyLevel);

    // Out of the room, or out of the wait. It is asked for until the backend agrees, wherever the player goes
    // meanwhile. Happens by itself when he begins another match.
    Task<> Leave();

    // Whether others may count on the player while no match has begun.
    bool IsGathering() const { return _isMatching || (_room && !_room->Gaming); }
    bool IsMatching() const { return _isMatching; }
    bool IsCancelling() const { return _isCancelling; }                // The backend has not let him go yet.
    bool IsCutOff() const { return _isCutOff; }                        // The backend does not answer just now.
    int WaitingCount() const { return _waitingCount; }                 // Players who wait for opponents, with this one.
    bool DoOtherVersionsWait() const { return _doOtherVersionsWait; }  // They never meet this one.
    int SecondsWaited() const;                                         // Counting the one that has begun.
    int SecondsToBattle() const;                                       // From two players on. Less when a fourth comes.
    const std::optional<RoomInfo>& Room() const { return _room; }

    // Something of the above has changed. The lobby looks once a second.
    Event<> OnChanged;

    Event<> OnNewGame;  // A match begins that the player has not been in yet.

    // The match that the game has been torn out of, if it still runs. Out of a room whose match has not begun, the
    // player is back in it first.
    Task<std::optional<RoomInfo>> CheckMatchingGaming();
    Task<ErrorKind> Rejoin(RoomInfo room);  // OtherMatchRules: not with this version of the game.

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
    int _visit = 0;  // Tells the answers that come after he has left.
    int _looks = 0, _lastAnswered = 0;
    int _changingIn = 0;  // The visit in which a new difficulty is on its way.
    bool _isCutOff = false;
    std::optional<Task<ErrorKind>> _beginning;
};
