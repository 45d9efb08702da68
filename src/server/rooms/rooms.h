#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

#include "engine/random/random.h"
#include "engine/time/frame_clock.h"
#include "engine/time/wall_clock.h"
#include "server/rooms/room_server.h"

// Decides which players play together: the rooms in which they gather, the queue for battles, and the matches that have
// begun. Only the matches outlast a restart. A player is in one place at a time: entering another one leaves the last
// one, and gives up a battle there. Forbidden calls are refused. Any thread may call it.
class Rooms {
public:
    static constexpr size_t MostMembers = 4;  // There are no more colours.

    using BeginMatch = std::function<std::shared_ptr<RunningMatch>(const MatchBeginning&)>;
    using DescribePlayer = std::function<MatchedPlayerInfo(int64_t playerId)>;  // As the match begins, under the lock.

    // Battles are numbered from `firstBattle` on.
    Rooms(const TimeSource& time, const WallClock& calendar, BeginMatch beginMatch, int64_t firstBattle);
    ~Rooms();

    // A match that an earlier server has begun goes on with the players who were still in it. The oldest come first.
    void TakeUp(const KeptMatch& kept);

    // A room for a match together. It has its owner's number, and ends when he leaves it before the match. Only games
    // with the same match rules as the owner's get in.
    int64_t Create(const PlayerInfo& owner, bool isFindable, std::string rules);
    RoomInfo Join(const PlayerInfo& player, int64_t roomId, const std::string& rules);
    int CountOpenFor(int64_t playerId, const std::string& rules);  // Without the player's own.
    RoomInfo FindOpenFor(int64_t playerId, const std::string& rules);
    RoomInfo ChangeDifficulty(int64_t ownerId, int difficulty, int level);
    void Start(int64_t ownerId, const DescribePlayer& describe);

    // The room that the player is in. Until the match begins he has to ask for it: after 30 silent seconds he is out,
    // and at once when his game has other rules by now.
    RoomInfo Find(int64_t playerId);
    RoomInfo Find(int64_t playerId, int64_t roomId, const std::string& rules);
    void ChangeHero(int64_t playerId, int64_t roomId, int heroId);

    // Out of wherever the player is. He may no longer play.
    void Expel(int64_t playerId);

    // False: its match has begun as he left. The others play with him, so he may still come.
    bool Exit(int64_t playerId, int64_t roomId);

    // Joins the queue for battles. A battle begins with four players of the same rules, or some seconds after the last
    // of fewer has come. It has no owner.
    void Wait(const PlayerInfo& player, std::string rules);
    CheckMatchedResult CheckMatched(int64_t playerId, const DescribePlayer& describe);
    bool StopWaiting(int64_t playerId);  // False: his battle has begun.

    // The player goes into his match with this game, and so leaves it in any other. One with other rules is refused: he
    // may have updated it since. Gives the players as they were when the match began.
    std::vector<MatchedPlayerInfo> EnterMatch(int64_t playerId, const std::string& game, const std::string& rules);
    bool PlaysOn(int64_t playerId, int64_t roomId, const std::string& game);
    RoomInfo FindToRejoin(int64_t playerId);

    // The members of the last match that the player has left, himself included.
    std::vector<int64_t> LastTeamOf(int64_t playerId) const;

    // A player reports who has lost his battle. About himself he is believed; about others the frames decide.
    void ReportLost(int64_t playerId, int64_t loserId);

    // What battles have come to. It is given again until it has been booked.
    std::vector<BattlePlace> UnbookedPlaces() const;
    void Booked(const BattlePlace& place);

private:
    struct Visits;
    struct Room;
    using SharedRoom = std::shared_ptr<Room>;

    struct Waiting {
        PlayerInfo player;
        int64_t since = 0;
        std::string rules;
    };

    int64_t Now() const { return _startOfTime + int64_t(_time.Seconds()); }
    std::unique_lock<std::mutex> LockWithoutTheGone();
    void DropTheSilent();
    bool IsSilentInRoom(const PlayerInfo& member) const;  // For rooms whose match has not begun.
    void DropFinishedMatches();

    SharedRoom RoomOf(int64_t playerId) const;
    SharedRoom NeedRoom(int64_t playerId);
    SharedRoom NeedRoom(int64_t playerId, int64_t roomId);
    SharedRoom NeedOwnLobby(int64_t ownerId);
    std::vector<SharedRoom> OpenLobbiesFor(int64_t playerId, const std::string& rules) const;

    void Enter(const SharedRoom& room, PlayerInfo player);
    void Leave(int64_t playerId);
    void Begin(const SharedRoom& room, const DescribePlayer& describe);
    void BeginBattleIfReady(const std::string& rules, const DescribePlayer& describe);

    void Keep(const Room& battle, std::vector<BattlePlace> places);

    const TimeSource& _time;  // The calendar clock jumps.
    const WallClock& _calendar;
    const int64_t _startOfTime;  // In Unix seconds.
    const BeginMatch _beginMatch;

    mutable std::mutex _mutex;  // Guards what follows.
    Random _random;
    int64_t _nextBattle;
    int64_t _lastStart = 0;                // Of a match, in Unix seconds.
    int64_t _lastLook = 0;                 // For players who are gone.
    int64_t _roomsStayUntil = 0;           // Though their members be silent.
    std::map<int64_t, SharedRoom> _rooms;  // By player.
    std::vector<Waiting> _waiting;         // The first has waited longest.
    std::vector<BattlePlace> _unbooked;
    std::map<int64_t, std::vector<int64_t>> _lastTeams;
};
