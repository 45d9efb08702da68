#include "server/rooms/rooms.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "online/backend/match_rules.h"
#include "server/calls/refusal.h"
#include "server/rooms/battle_places.h"
#include "sim/core/match_setup.h"

namespace {

// A player who makes no call for longer is removed. The game calls once a second.
constexpr int64_t SilentSecondsInRoom = 30, SilentSecondsInQueue = 10;
// How long a player's game must have been silent before another one takes its place, as after a restart.
constexpr int64_t SecondsToRestart = 3;
// How long two players wait at most, even if others keep coming and going.
constexpr int64_t LongestWaitForFriends = 2 * SecondsForFriends;
constexpr int64_t LongestWaitOfEarlyLeavers = 3 * SecondsForFriends;
constexpr int LargestSeed = 1 << 30;  // Leaves room for what games add to the seed.
// How many of a player's entries into a match are remembered. More could fill the memory, or the match's journal.
constexpr int MostEntries = 100;

}  // namespace

struct Rooms::Room {
    RoomInfo info;  // InfoOf adds the PlayerList.
    std::string rules;
    std::vector<int64_t> members;  // In order of arrival. Does not change during the match.

    std::shared_ptr<RunningMatch> match;  // Null until it begins.
    std::vector<MatchedPlayerInfo> players;
    BattlePlaces places;

    bool IsQueue() const { return info.GamingMode == GameMode::Battle && !match; }
    bool IsBattle() const { return info.GamingMode == GameMode::Battle && match; }
    bool IsFull() const { return members.size() >= MostMembers; }
    bool Has(int64_t playerId) const { return std::ranges::count(members, playerId) > 0; }
};

Rooms::Rooms(const TimeSource& time, const WallClock& calendar, BeginMatch beginMatch, FindHost findHost,
             int64_t firstBattle)
    : _time(time),
      _calendar(calendar),
      _startOfTime(calendar.UtcNow().UnixSeconds() - int64_t(time.Seconds())),
      _beginMatch(std::move(beginMatch)),
      _findHost(std::move(findHost)),
      _nextBattle(firstBattle),
      _earlyLeavers(_findHost) {}

Rooms::~Rooms() = default;

void Rooms::TakeUp(const KeptMatch& kept) {
    const std::lock_guard lock(_mutex);
    const auto room = std::make_shared<Room>();
    room->info = kept.match->Room();
    room->match = kept.match;
    std::map<int64_t, std::string> games;  // By player.
    for (const MatchEvent& event : kept.events) {
        if (event.began) room->players = event.began->players;
        if (event.began) room->rules = event.began->rules;
        if (event.visit) games[event.visit->playerId] = event.visit->game;
        for (const BattlePlace& place : event.places.value_or(std::vector<BattlePlace>())) {
            room->places.TakeUp(place);
            _unbooked.push_back(place);  // If the database already has this result, Booked removes it from the list.
        }
    }
    for (const PlayerInfo& player : room->info.PlayerList) room->members.push_back(player.PlayerId);
    for (const PlayerInfo& player : room->info.PlayerList) {
        _lastStarts[player.PlayerId] = StartOf(room->info);
        if (kept.match->HasLeft(player.PlayerId)) {
            _lastTeams[player.PlayerId] = room->members;
        } else {
            Leave(player.PlayerId);  // A player can only be in his latest match.
            Enter(room, player, games[player.PlayerId]);
        }
    }
    if (room->IsBattle()) _nextBattle = std::max(_nextBattle, room->info.RoomId + 1);
}

// Rooms of friends

int64_t Rooms::Create(const PlayerInfo& owner, bool isFindable, std::string rules, const std::string& game) {
    const auto lock = LockWithoutTheGone();
    Leave(owner.PlayerId);
    const auto room = std::make_shared<Room>();
    room->info.RoomId = owner.PlayerId;
    room->info.OpenJoining = isFindable;
    room->rules = std::move(rules);
    Enter(room, owner, game);
    return room->info.RoomId;
}

// `roomId` is the player id of the room's owner.
RoomInfo Rooms::Join(const PlayerInfo& player, int64_t roomId, const std::string& rules, const std::string& game) {
    const auto lock = LockWithoutTheGone();
    SharedRoom room = RoomOf(roomId);
    // The owner may have left the match while the player is still in it.
    if (!room || room->info.RoomId != roomId) room = NeedVisit(player.PlayerId, roomId).room;
    // This error makes the game try to rejoin the match.
    if (room->match) throw Refusal(ErrorKind::ROOM_IN_GAMING, "its match has begun");
    if (room->rules != rules) throw Refusal(OtherMatchRules, "its owner plays another version");
    if (!room->Has(player.PlayerId)) {
        if (IsSilent(_visits.at(roomId))) throw Refusal(ErrorKind::NO_ROOM, "its owner is gone");
        if (room->IsFull()) throw Refusal(ErrorKind::ROOM_FULL, "it is full");
        Leave(player.PlayerId);
    }
    Enter(room, player, game);
    return InfoOf(*room);
}

int Rooms::CountOpenFor(int64_t playerId, const std::string& rules) {
    const auto lock = LockWithoutTheGone();
    return int(OpenLobbiesFor(playerId, rules).size());
}

// Chooses among addresses first, because a stranger could open many rooms.
RoomInfo Rooms::FindOpenFor(int64_t playerId, const std::string& rules) {
    const auto lock = LockWithoutTheGone();
    const std::vector<SharedRoom> open = OpenLobbiesFor(playerId, rules);
    if (open.empty()) throw Refusal(ErrorKind::NO_ROOM, "none is open");
    std::map<uint32_t, std::vector<SharedRoom>> byHost;
    for (const SharedRoom& room : open) byHost[_findHost(room->info.RoomId)].push_back(room);
    const auto& rooms = std::next(byHost.begin(), _random.Int(0, int(byHost.size())))->second;
    return InfoOf(*rooms[size_t(_random.Int(0, int(rooms.size())))]);
}

RoomInfo Rooms::ChangeDifficulty(int64_t ownerId, int difficulty, int level) {
    const auto lock = LockWithoutTheGone();
    const SharedRoom room = NeedOwnLobby(ownerId);
    room->info.Difficulty = difficulty;
    room->info.DifficultyLevel = level;
    return InfoOf(*room);
}

void Rooms::Start(int64_t ownerId, const DescribePlayer& describe) {
    const auto lock = LockWithoutTheGone();
    const SharedRoom room = NeedOwnLobby(ownerId);
    if (room->members.size() < 2) throw Refusal(ErrorKind::PLAYER_MATCHED_INFO_NOT_FOUND, "nobody else is there");
    Begin(*room, describe);
    // Guests who are silent just now have no part in the match.
    std::erase_if(_visits, [&](const auto& entry) { return entry.second.room == room && !room->Has(entry.first); });
}

RoomInfo Rooms::Find(int64_t playerId) {
    const auto lock = LockWithoutTheGone();
    return InfoOf(*NeedVisit(playerId).room);
}

RoomInfo Rooms::Find(int64_t playerId, int64_t roomId, const std::string& rules, const std::string& game) {
    const auto lock = LockWithoutTheGone();
    const Visit& visit = NeedVisit(playerId, roomId);
    if (IsElsewhere(visit, game)) throw Refusal(ErrorKind::NO_ROOM, "he is there on another device");
    const SharedRoom room = visit.room;
    if (room->match) return InfoOf(*room);
    if (room->rules != rules) {
        Leave(playerId);
        throw Refusal(ErrorKind::NO_ROOM, "he has come back with another version");
    }
    if (!room->Has(playerId) && room->IsFull()) throw Refusal(ErrorKind::NO_ROOM, "his seat is taken");
    Enter(room, visit.player, game);
    return InfoOf(*room);
}

void Rooms::ChangeHero(int64_t playerId, int64_t roomId, int heroId) {
    const auto lock = LockWithoutTheGone();
    Visit& visit = NeedVisit(playerId, roomId);
    if (visit.room->match) throw Refusal(ErrorKind::ROOM_IN_GAMING, "the match has begun");
    visit.player.HeroId = heroId;
}

bool Rooms::Exit(int64_t playerId, int64_t roomId) {
    const auto lock = LockWithoutTheGone();
    const SharedRoom room = NeedVisit(playerId, roomId).room;
    if (room->match && !room->IsBattle() && room->match->Excuse(playerId)) return false;
    Leave(playerId);
    return true;
}

void Rooms::Expel(int64_t playerId) {
    const auto lock = LockWithoutTheGone();
    Leave(playerId);
}

// The queue for battles

void Rooms::Wait(const PlayerInfo& player, const std::string& rules, const std::string& game) {
    const auto lock = LockWithoutTheGone();
    Leave(player.PlayerId);
    Enter(QueueFor(rules), player, game);
}

CheckMatchedResult Rooms::CheckMatched(int64_t playerId, const std::string& game, const DescribePlayer& describe) {
    const auto lock = LockWithoutTheGone();
    const auto found = _visits.find(playerId);
    if (found == _visits.end() || found->second.room->info.GamingMode != GameMode::Battle)
        throw Refusal(ErrorKind::NO_ROOM, "he does not wait for a battle");
    const Visit& visit = found->second;
    if (IsElsewhere(visit, game)) throw Refusal(ErrorKind::NO_ROOM, "he waits or plays on another device");
    if (visit.room->IsQueue()) {
        Enter(visit.room, visit.player, game);
        BeginBattleIfReady(*visit.room, describe);  // Changes `visit.room` if the player is in the battle.
    }
    int all = 0;
    for (const SharedRoom& queue : _queues) all += int(queue->members.size());
    if (visit.room->match) return {InfoOf(*visit.room), all};
    const int waiting = int(visit.room->members.size());
    return {.WaitingCount = waiting, .OtherVersionsWaiting = all - waiting};
}

bool Rooms::StopWaiting(int64_t playerId, const std::string& game) {
    const auto lock = LockWithoutTheGone();
    const SharedRoom room = RoomOf(playerId);
    if (room && room->IsQueue() && !IsElsewhere(_visits.at(playerId), game)) Leave(playerId);
    return !room || !room->IsBattle();
}

// The queue of all who wait with these rules. Also forgets queues in which nobody waits any more.
Rooms::SharedRoom Rooms::QueueFor(const std::string& rules) {
    std::erase_if(_queues, [](const SharedRoom& queue) { return queue->members.empty(); });
    for (const SharedRoom& queue : _queues) {
        if (queue->rules == rules) return queue;
    }
    const SharedRoom& queue = _queues.emplace_back(std::make_shared<Room>());
    queue->info.GamingMode = GameMode::Battle;
    queue->rules = rules;
    return queue;
}

// Running matches

std::vector<MatchedPlayerInfo> Rooms::EnterMatch(int64_t playerId, const std::string& game, const std::string& rules) {
    const auto lock = LockWithoutTheGone();
    const SharedRoom room = RoomOf(playerId);
    if (!room || !room->match) throw Refusal(ErrorKind::PLAYER_MATCHED_INFO_NOT_FOUND, "he is in no match");
    if (room->rules != rules) throw Refusal(OtherMatchRules, "his game is another version than when it began");
    Visit& visit = _visits.at(playerId);
    visit.game = game;
    if (visit.entries < MostEntries) {
        ++visit.entries;
        visit.newGames.insert(game);
        room->match->Keep({.visit = MatchVisit{playerId, game}});
    }
    return room->players;
}

// `game` is the id of a running game program. Returns false if the player has since entered the match with another one.
// A program's first call after it has entered returns true in any case: it ignores the answer false until then.
bool Rooms::PlaysOn(int64_t playerId, int64_t roomId, const std::string& game) {
    const auto lock = LockWithoutTheGone();
    Visit& visit = NeedVisit(playerId, roomId);
    return visit.newGames.erase(game) || visit.game == game || visit.game.empty();
}

// Takes no room number, because the player may have been cut off before his game had saved it.
RoomInfo Rooms::FindToRejoin(int64_t playerId) {
    const auto lock = LockWithoutTheGone();
    const SharedRoom room = NeedVisit(playerId).room;
    if (!room->match || room->places.Has(playerId)) throw Refusal(ErrorKind::NO_ROOM, "he plays no more");
    if (room->IsBattle() && room->match->IsLost(playerId))
        throw Refusal(ErrorKind::NEED_REPORT_BATTLE_RESULT, "he has lost, and has to say so");
    return InfoOf(*room);
}

std::vector<int64_t> Rooms::LastTeamOf(int64_t playerId) const {
    const std::lock_guard lock(_mutex);
    const auto team = _lastTeams.find(playerId);
    return team == _lastTeams.end() ? std::vector<int64_t>() : team->second;
}

void Rooms::ReportLost(int64_t playerId, int64_t loserId) {
    const auto lock = LockWithoutTheGone();
    const SharedRoom battle = NeedVisit(playerId).room;
    if (!battle->IsBattle()) throw Refusal(ErrorKind::NO_USER_BATTLE_RECORDS, "he is in no battle");
    if (playerId == loserId) return Leave(playerId);
    Keep(*battle, battle->places.PlaceTheLost(*battle->match, playerId));
}

std::vector<BattlePlace> Rooms::UnbookedPlaces() const {
    const std::lock_guard lock(_mutex);
    return _unbooked;
}

void Rooms::Booked(const BattlePlace& place) {
    const std::lock_guard lock(_mutex);
    std::erase(_unbooked, place);
}

// Keeps the battle's results until the database has them. Also writes them to the match's journal.
void Rooms::Keep(const Room& battle, std::vector<BattlePlace> places) {
    if (places.empty()) return;
    _unbooked.insert(_unbooked.end(), places.begin(), places.end());
    battle.match->Keep({.places = std::move(places)});
}

// Who is there

// Locks the mutex. Also removes silent players and finished matches, at most once a second.
std::unique_lock<std::mutex> Rooms::LockWithoutTheGone() {
    constexpr int64_t LongestPause = 5;
    std::unique_lock lock(_mutex);
    const int64_t now = Now(), last = std::exchange(_lastLook, now);
    // The server may have been asleep, so waiting players get some seconds to show that they are there.
    if (now - last > LongestPause) _silentStayUntil = now + LongestPause;
    if (now != last) {
        DropTheSilent();
        DropFinishedMatches();
    }
    return lock;
}

bool Rooms::IsSilent(const Visit& visit) const {
    const int64_t longest = visit.room->IsQueue() ? SilentSecondsInQueue : SilentSecondsInRoom;
    return !visit.room->match && visit.player.LastCheckTime < Now() - longest;
}

// A silent guest loses only his seat: he may come back, as after the lid of his laptop was closed.
void Rooms::DropTheSilent() {
    if (Now() < _silentStayUntil) return;
    std::vector<int64_t> gone;
    for (const auto& [player, visit] : _visits) {
        if (!IsSilent(visit)) continue;
        if (visit.room->IsQueue() || visit.room->info.RoomId == player)
            gone.push_back(player);
        else
            std::erase(visit.room->members, player);
    }
    for (const int64_t player : gone) Leave(player);
}

void Rooms::DropFinishedMatches() {
    std::erase_if(_visits, [&](const auto& entry) {
        const auto& [player, visit] = entry;
        const bool isOver = visit.room->match && visit.room->match->IsOver();
        if (isOver) _lastTeams[player] = visit.room->members;
        return isOver;
    });
}

// Whether another game program has the player's visit. It may run on another device.
bool Rooms::IsElsewhere(const Visit& visit, const std::string& game) const {
    const bool mayBeRestarted = !visit.room->match && Now() - visit.player.LastCheckTime >= SecondsToRestart;
    return visit.game != game && !visit.game.empty() && !mayBeRestarted;
}

Rooms::SharedRoom Rooms::RoomOf(int64_t playerId) const {
    const auto visit = _visits.find(playerId);
    return visit == _visits.end() ? nullptr : visit->second.room;
}

// Returns the player's visit to a room or match, or throws a Refusal if there is none.
Rooms::Visit& Rooms::NeedVisit(int64_t playerId) {
    const auto visit = _visits.find(playerId);
    if (visit == _visits.end() || visit->second.room->IsQueue()) throw Refusal(ErrorKind::NO_ROOM, "he is in no room");
    return visit->second;
}

Rooms::Visit& Rooms::NeedVisit(int64_t playerId, int64_t roomId) {
    Visit& visit = NeedVisit(playerId);
    if (visit.room->info.RoomId != roomId) throw Refusal(ErrorKind::NO_ROOM, "he is in another room");
    return visit;
}

Rooms::SharedRoom Rooms::NeedOwnLobby(int64_t ownerId) {
    SharedRoom room = NeedVisit(ownerId).room;
    if (room->info.RoomId != ownerId) throw Refusal(ErrorKind::NOT_ROOM_OWNER, "the room is another's");
    if (room->match) throw Refusal(ErrorKind::ROOM_IN_GAMING, "the match has begun");
    return room;
}

// The open rooms that the player could join, except those whose owner is silent.
std::vector<Rooms::SharedRoom> Rooms::OpenLobbiesFor(int64_t playerId, const std::string& rules) const {
    std::vector<SharedRoom> open;
    for (const auto& [owner, visit] : _visits) {
        const Room& room = *visit.room;
        if (room.info.RoomId != owner || room.match || !room.info.OpenJoining || room.IsFull()) continue;
        if (room.rules == rules && !room.Has(playerId) && !IsSilent(visit)) open.push_back(visit.room);
    }
    return open;
}

RoomInfo Rooms::InfoOf(const Room& room) const {
    if (room.match) return room.match->Room();
    RoomInfo info = room.info;
    for (const int64_t member : room.members) info.PlayerList.push_back(_visits.at(member).player);
    return info;
}

// Leave the last room first. For a player who is in this room already, it notes that he is still there.
void Rooms::Enter(const SharedRoom& room, PlayerInfo player, const std::string& game) {
    Visit& visit = _visits[player.PlayerId];
    player.LastCheckTime = Now();
    visit.player = player;
    visit.game = game;
    visit.room = room;
    if (room->Has(player.PlayerId)) return;
    visit.since = Now();
    room->members.push_back(player.PlayerId);
}

// A room ends when its owner leaves, but a match goes on.
void Rooms::Leave(int64_t playerId) {
    const SharedRoom room = RoomOf(playerId);
    if (!room) return;
    _visits.erase(playerId);
    if (room->match) {
        if (room->IsBattle()) {
            if (room->match->NewestFrame() < ShortestBattle && !room->places.HasWon(playerId))
                _earlyLeavers.Note(playerId, room->members, Now());
            Keep(*room, room->places.PlaceTheLost(*room->match, playerId));
            Keep(*room, room->places.PlaceLast(*room->match, {playerId}));
        }
        _lastTeams[playerId] = room->members;
        room->match->Leave(playerId);
    } else if (room->info.RoomId == playerId) {
        std::erase_if(_visits, [&](const auto& entry) { return entry.second.room == room; });
    } else {
        std::erase(room->members, playerId);
    }
}

// The beginning of a match

void Rooms::Begin(Room& room, const DescribePlayer& describe) {
    RoomInfo info = InfoOf(room);
    std::vector<MatchedPlayerInfo> players;
    const int64_t start = FreeStartFor(room.members);
    for (PlayerInfo& member : info.PlayerList) {
        players.push_back(describe(member.PlayerId));
        member.LastCheckTime = start;
    }
    info.Gaming = true;
    info.OpenJoining = false;
    info.InitPlayerCount = int(players.size());
    info.RandomSeed = _random.Int(0, LargestSeed);
    room.match = _beginMatch({info, players, room.rules});
    room.players = std::move(players);
}

// Returns the start time for a match that begins now. A player's matches get different ones, even in the same second,
// because his results identify their match by it.
int64_t Rooms::FreeStartFor(const std::vector<int64_t>& players) {
    // In seconds. The last start is in the future after a flood of matches, or if the clock was set back. One further
    // ahead is ignored, because games only accept a start within a day of their own time.
    constexpr int64_t FarthestAhead = 3600;
    const int64_t now = _calendar.UtcNow().UnixSeconds();
    int64_t start = now;
    for (const int64_t player : players) {
        const int64_t last = _lastStarts[player];
        if (last <= now + FarthestAhead) start = std::max(start, last + 1);
    }
    for (const int64_t player : players) _lastStarts[player] = start;
    return start;
}

// A battle begins with four players, or with fewer once nobody else has come for some seconds. Early leavers only get
// seats that nobody else takes, until they have waited for long.
void Rooms::BeginBattleIfReady(Room& queue, const DescribePlayer& describe) {
    std::vector<int64_t> ready = queue.members;
    if (ready.size() < 2) return;
    const auto since = [this](int64_t player) { return _visits.at(player).since; };
    const int64_t newest = since(ready.back());
    const auto last = std::ranges::stable_partition(ready, [&](int64_t player) {
        return Now() >= since(player) + LongestWaitOfEarlyLeavers || !_earlyLeavers.Has(player, Now());
    });
    const int64_t firstTwo = std::max(since(ready[0]), since(ready[1]));  // Since when they wait together.
    const bool isFull = ready.size() - last.size() >= MostMembers;
    if (!isFull && Now() < std::min(newest + SecondsForFriends, firstTwo + LongestWaitForFriends)) return;
    ready.resize(std::min(ready.size(), MostMembers));
    // Within seconds, a silent player comes back or is removed.
    if (std::ranges::any_of(ready, [this](int64_t player) { return IsSilent(_visits.at(player)); })) return;

    const auto battle = std::make_shared<Room>();
    battle->info.RoomId = _nextBattle;
    battle->info.GamingMode = GameMode::Battle;
    battle->rules = queue.rules;
    battle->members = ready;
    Begin(*battle, describe);
    ++_nextBattle;
    for (const int64_t player : ready) {
        std::erase(queue.members, player);
        _visits.at(player).room = battle;
    }
}
