#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <set>
#include <string>
#include <vector>

#include "engine/random/random.h"
#include "engine/time/frame_clock.h"
#include "engine/time/wall_clock.h"
#include "server/rooms/early_leavers.h"
#include "server/rooms/room_server.h"

// Brings players together for matches. A player visits one room at a time:
//
//     Create, Join --> a room of friends -- Start ---------> its match
//     Wait ----------> the queue ---------- CheckMatched --> a battle
//
// The queue is a room, too: all who wait for opponents with the same version of the game are in one.
//
// One running game program has the visit: the last one that has called Create, Join, Wait or EnterMatch. `game` is its
// id. Find, CheckMatched and PlaysOn turn the player's other games away, so a device that was forgotten, or wakes up,
// cannot take the match from him. Before the match, a restarted game gets the visit back once the one before has been
// silent for some seconds.
//
// Forbidden calls throw Refusal. Thread-safe.
class Rooms {
public:
    static constexpr size_t MostMembers = 4;  // One for each player colour.

    using BeginMatch = std::function<std::shared_ptr<RunningMatch>(const MatchBeginning&)>;
    using FindHost = EarlyLeavers::FindHost;
    using DescribePlayer = std::function<MatchedPlayerInfo(int64_t playerId)>;  // Must not call Rooms: it is locked.

    // Battles are numbered from `firstBattle` on.
    Rooms(const TimeSource& time, const WallClock& calendar, BeginMatch beginMatch, FindHost findHost,
          int64_t firstBattle);
    ~Rooms();

    // Continues a match that began before the server was restarted. Pass the oldest match first.
    void TakeUp(const KeptMatch& kept);

    // Opens a room for a cooperative match, and returns its number: the owner's id.
    // Only games with the same `rules` can join.
    int64_t Create(const PlayerInfo& owner, bool isFindable, std::string rules, const std::string& game);
    RoomInfo Join(const PlayerInfo& player, int64_t roomId, const std::string& rules, const std::string& game);
    int CountOpenFor(int64_t playerId, const std::string& rules);  // Without the room that the player is in.
    RoomInfo FindOpenFor(int64_t playerId, const std::string& rules);
    RoomInfo ChangeDifficulty(int64_t ownerId, int difficulty, int level);
    void Start(int64_t ownerId, const DescribePlayer& describe);

    RoomInfo Find(int64_t playerId);  // The player's room or match.
    // The game calls this each second before the match. Players whose games are silent are removed. When a guest's game
    // calls again, he gets his seat back if it is free.
    RoomInfo Find(int64_t playerId, int64_t roomId, const std::string& rules, const std::string& game);
    void ChangeHero(int64_t playerId, int64_t roomId, int heroId);

    // Removes a banned player from the queue, his room or his match.
    void Expel(int64_t playerId);

    // Leaves the room. False if its match has begun and the player may still join it.
    bool Exit(int64_t playerId, int64_t roomId);

    // Joins the queue for battles. A battle begins with four players, or after some seconds with two or three.
    void Wait(const PlayerInfo& player, const std::string& rules, const std::string& game);
    CheckMatchedResult CheckMatched(int64_t playerId, const std::string& game, const DescribePlayer& describe);
    bool StopWaiting(int64_t playerId, const std::string& game);  // False if his battle has begun.

    // `game` takes over from the player's earlier ones.
    std::vector<MatchedPlayerInfo> EnterMatch(int64_t playerId, const std::string& game, const std::string& rules);
    bool PlaysOn(int64_t playerId, int64_t roomId, const std::string& game);
    RoomInfo FindToRejoin(int64_t playerId);

    // The members of the last match that the player has left or finished, himself included.
    std::vector<int64_t> LastTeamOf(int64_t playerId) const;

    // A player who reports himself gives up the battle and leaves. After any other report, the server checks who has
    // lost.
    void ReportLost(int64_t playerId, int64_t loserId);

    // Results of battles that may still be missing in the database. Booked removes them.
    std::vector<BattlePlace> UnbookedPlaces() const;
    void Booked(const BattlePlace& place);

private:
    struct Room;
    using SharedRoom = std::shared_ptr<Room>;

    struct Visit {
        PlayerInfo player;  // Before the match, LastCheckTime is when `game` last called.
        std::string game;   // The game program that has the visit. Empty if a restarted server does not know it.
        SharedRoom room;
        int64_t since = 0;               // When the player came into the room.
        int entries = 0;                 // How often he has entered the match, up to MostEntries.
        std::set<std::string> newGames;  // Games that have entered the match, but have not called PlaysOn yet.
    };

    int64_t Now() const { return _startOfTime + int64_t(_time.Seconds()); }
    std::unique_lock<std::mutex> LockWithoutTheGone();
    void DropTheSilent();
    void DropFinishedMatches();
    bool IsSilent(const Visit& visit) const;  // Always false during a match.
    bool IsElsewhere(const Visit& visit, const std::string& game) const;

    SharedRoom RoomOf(int64_t playerId) const;  // Null if he visits no room.
    Visit& NeedVisit(int64_t playerId);
    Visit& NeedVisit(int64_t playerId, int64_t roomId);
    SharedRoom NeedOwnLobby(int64_t ownerId);
    SharedRoom QueueFor(const std::string& rules);
    std::vector<SharedRoom> OpenLobbiesFor(int64_t playerId, const std::string& rules) const;
    RoomInfo InfoOf(const Room& room) const;

    void Enter(const SharedRoom& room, PlayerInfo player, const std::string& game);
    void Leave(int64_t playerId);
    void Begin(Room& room, const DescribePlayer& describe);
    void BeginBattleIfReady(Room& queue, const DescribePlayer& describe);
    int64_t FreeStartFor(const std::vector<int64_t>& players);
    void Keep(const Room& battle, std::vector<BattlePlace> places);

    const TimeSource& _time;  // Monotonic, unlike _calendar.
    const WallClock& _calendar;
    const int64_t _startOfTime;  // When _time was 0, in Unix seconds.
    const BeginMatch _beginMatch;
    const FindHost _findHost;

    mutable std::mutex _mutex;  // Guards the members below.
    Random _random;
    int64_t _nextBattle;
    std::map<int64_t, Visit> _visits;        // By player.
    std::vector<SharedRoom> _queues;         // One for each version of the game.
    std::map<int64_t, int64_t> _lastStarts;  // By player: when his last match began, in Unix seconds.
    int64_t _lastLook = 0;                   // When silent players were last looked for.
    int64_t _silentStayUntil = 0;            // Until this time, silent players are not removed.
    EarlyLeavers _earlyLeavers;
    std::vector<BattlePlace> _unbooked;
    std::map<int64_t, std::vector<int64_t>> _lastTeams;
};
