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
#include "server/rooms/early_leavers.h"
#include "server/rooms/room_server.h"

// The rooms in which players gather, the queue for battles, and the running matches. A player who enters a room or the
// queue leaves his last room or match, also on his other devices. Forbidden calls throw Refusal. Thread-safe.
//
//     Create, Join   put a player into a room
//     Wait           puts him into the queue
//     Start          begins the match of all players in the room
//     CheckMatched   begins a battle once enough players are in the queue
//     Exit           takes him out of the room or the match
//     StopWaiting    takes him out of the queue
//
// `game` is the id of the running game program that calls. A player has his place only with the program that has taken
// it last. Otherwise a device that was forgotten, or wakes up, would take the match from him.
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

    // The room that the player is in. Before the match, also notes that he is still there: silent players are removed.
    RoomInfo Find(int64_t playerId);
    // Also takes a guest back who was removed because he was silent. A restarted game takes its place again.
    RoomInfo Find(int64_t playerId, int64_t roomId, const std::string& rules, const std::string& game);
    void ChangeHero(int64_t playerId, int64_t roomId, int heroId);

    // Removes a banned player from the queue, his room or his match.
    void Expel(int64_t playerId);

    // Leaves the room. False if its match has begun and the player may still join it.
    bool Exit(int64_t playerId, int64_t roomId);

    // Joins the queue for battles. A battle begins with four players, or after some seconds with two or three.
    void Wait(const PlayerInfo& player, std::string rules, std::string game);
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
    struct Visits;
    struct Room;
    using SharedRoom = std::shared_ptr<Room>;

    struct Waiting {
        PlayerInfo player;
        int64_t since = 0;
        std::string rules, game;
        int64_t inCompanyAt = 0;   // When somebody else was last waiting, too.
        int secondsInCompany = 0;  // For how many seconds others were waiting, too.
    };

    int64_t Now() const { return _startOfTime + int64_t(_time.Seconds()); }
    std::unique_lock<std::mutex> LockWithoutTheGone();
    void DropTheSilent();
    bool MayBeRestarted(const PlayerInfo& player) const;
    bool IsElsewhere(int64_t playerId, const std::string& game) const;
    void TakeBack(int64_t playerId, int64_t roomId, const std::string& game);
    bool IsSilentInQueue(const PlayerInfo& player) const;
    bool IsSilentInRoom(const PlayerInfo& member) const;  // For rooms whose match has not begun.
    void DropFinishedMatches();

    SharedRoom RoomOf(int64_t playerId) const;
    SharedRoom NeedRoom(int64_t playerId);
    SharedRoom NeedRoom(int64_t playerId, int64_t roomId);
    SharedRoom NeedOwnLobby(int64_t ownerId);
    std::vector<SharedRoom> OpenLobbiesFor(int64_t playerId, const std::string& rules) const;

    void Enter(const SharedRoom& room, PlayerInfo player, const std::string& game);
    void Leave(int64_t playerId);
    void Begin(const SharedRoom& room, const DescribePlayer& describe);
    int64_t FreeStartFor(const std::vector<PlayerInfo>& players);
    void BeginBattleIfReady(const std::string& rules, const DescribePlayer& describe);

    void Keep(const Room& battle, std::vector<BattlePlace> places);

    const TimeSource& _time;  // Monotonic, unlike _calendar.
    const WallClock& _calendar;
    const int64_t _startOfTime;  // When _time was 0, in Unix seconds.
    const BeginMatch _beginMatch;
    const FindHost _findHost;

    mutable std::mutex _mutex;  // Guards the members below.
    Random _random;
    int64_t _nextBattle;
    std::map<int64_t, int64_t> _lastStarts;  // By player, in Unix seconds. Only those that FreeStartFor still needs.
    int64_t _lastLook = 0;                   // When silent players were last looked for.
    int64_t _silentStayUntil = 0;            // Until this time, rooms and the queue keep silent players.
    std::map<int64_t, SharedRoom> _rooms;    // By player.
    std::vector<Waiting> _waiting;           // The first has waited longest.
    EarlyLeavers _earlyLeavers;
    std::vector<BattlePlace> _unbooked;
    std::map<int64_t, std::vector<int64_t>> _lastTeams;
};
