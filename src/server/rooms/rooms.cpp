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
// How long a player's last game must have been silent before another one takes its place, as after a restart.
constexpr int64_t SecondsToRestart = 3;
// How long a player with company waits at most, even if others keep coming and going.
constexpr int64_t LongestWaitForFriends = 2 * SecondsForFriends;
constexpr int64_t LongestWaitOfEarlyLeavers = 3 * SecondsForFriends;
constexpr int LargestSeed = 1 << 30;  // Leaves room for what games add to the seed.
// How many of a player's game programs a room remembers.
constexpr size_t MostGames = 20;
// How many visits of a player the journal of a match gets. Later visits are forgotten if the server is restarted.
constexpr int MostKeptVisits = 100;

std::vector<int64_t> IdsOf(const std::vector<PlayerInfo>& players) {
    std::vector<int64_t> ids;
    for (const PlayerInfo& player : players) ids.push_back(player.PlayerId);
    return ids;
}

}  // namespace

// Remembers the game programs with which one player has entered the match. Their ids come from ServerCall::CallersGame.
struct Rooms::Visits {
    std::string last;  // The id of the game program with which the player last entered the match. Empty before that.
    // How often each game has called PlaysOn since it entered. Before the match, the only one is the game in the room.
    std::map<std::string, int> answers;
    int kept = 0;  // The number of visits in the journal since the server's start.
};

struct Rooms::Room {
    RoomInfo info;
    std::shared_ptr<RunningMatch> match;  // Null until it begins.
    std::vector<MatchedPlayerInfo> players;
    BattlePlaces places;
    std::map<int64_t, Visits> visits;  // By player.
    std::string rules;
    std::vector<PlayerInfo> silent;  // Guests who were removed because they made no calls. They may come back.

    bool IsBattle() const { return info.GamingMode == GameMode::Battle; }
    bool IsOpen() const { return !match && info.OpenJoining && info.PlayerList.size() < MostMembers; }
    PlayerInfo& Member(int64_t id) { return *std::ranges::find(info.PlayerList, id, &PlayerInfo::PlayerId); }
    void ForgetSilent(int64_t id) {
        std::erase_if(silent, [id](const PlayerInfo& guest) { return guest.PlayerId == id; });
    }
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
    for (const MatchEvent& event : kept.events) {
        if (event.began) room->players = event.began->players;
        if (event.began) room->rules = event.began->rules;
        if (event.visit) room->visits[event.visit->playerId] = {event.visit->game, {{event.visit->game, 0}}};
        for (const BattlePlace& place : event.places.value_or(std::vector<BattlePlace>())) {
            room->places.TakeUp(place);
            _unbooked.push_back(place);  // If the database already has this result, Booked removes it from the list.
        }
    }
    for (const PlayerInfo& member : room->info.PlayerList) {
        _lastStarts[member.PlayerId] = StartOf(room->info);
        if (kept.match->HasLeft(member.PlayerId)) {
            _lastTeams[member.PlayerId] = IdsOf(room->info.PlayerList);
        } else {
            Leave(member.PlayerId);  // A player can only be in his latest match.
            _rooms[member.PlayerId] = room;
        }
    }
    if (room->IsBattle()) _nextBattle = std::max(_nextBattle, room->info.RoomId + 1);
}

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
    if (!room || room->info.RoomId != roomId) room = RoomOf(player.PlayerId);
    if (!room || room->info.RoomId != roomId) throw Refusal(ErrorKind::NO_ROOM, "there is no such room");
    // This error makes the game try to rejoin the match.
    if (room->match) throw Refusal(ErrorKind::ROOM_IN_GAMING, "its match has begun");
    if (room->rules != rules) throw Refusal(OtherMatchRules, "its owner plays another version");
    if (RoomOf(player.PlayerId) == room) {
        room->visits[player.PlayerId].answers = {{game, 0}};
        return NeedRoom(player.PlayerId)->info;
    }
    if (IsSilentInRoom(room->Member(roomId))) throw Refusal(ErrorKind::NO_ROOM, "its owner is gone");
    if (room->info.PlayerList.size() >= MostMembers) throw Refusal(ErrorKind::ROOM_FULL, "it is full");
    Leave(player.PlayerId);
    Enter(room, player, game);
    return room->info;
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
    return rooms[size_t(_random.Int(0, int(rooms.size())))]->info;
}

RoomInfo Rooms::ChangeDifficulty(int64_t ownerId, int difficulty, int level) {
    const auto lock = LockWithoutTheGone();
    const SharedRoom room = NeedOwnLobby(ownerId);
    room->info.Difficulty = difficulty;
    room->info.DifficultyLevel = level;
    return room->info;
}

void Rooms::Start(int64_t ownerId, const DescribePlayer& describe) {
    const auto lock = LockWithoutTheGone();
    const SharedRoom room = NeedOwnLobby(ownerId);
    if (room->info.PlayerList.size() < 2)
        throw Refusal(ErrorKind::PLAYER_MATCHED_INFO_NOT_FOUND, "nobody else is there");
    Begin(room, describe);
}

RoomInfo Rooms::Find(int64_t playerId) {
    const auto lock = LockWithoutTheGone();
    return NeedRoom(playerId)->info;
}

RoomInfo Rooms::Find(int64_t playerId, int64_t roomId, const std::string& rules, const std::string& game) {
    const auto lock = LockWithoutTheGone();
    TakeBack(playerId, roomId, game);
    if (IsElsewhere(playerId, game)) throw Refusal(ErrorKind::NO_ROOM, "he is there on another device");
    const SharedRoom room = NeedRoom(playerId, roomId);
    if (!room->match) room->visits[playerId].answers = {{game, 0}};
    if (!room->match && room->rules != rules) {
        Leave(playerId);
        throw Refusal(ErrorKind::NO_ROOM, "he has come back with another version");
    }
    return room->info;
}

void Rooms::ChangeHero(int64_t playerId, int64_t roomId, int heroId) {
    const auto lock = LockWithoutTheGone();
    const SharedRoom room = NeedRoom(playerId, roomId);
    if (room->match) throw Refusal(ErrorKind::ROOM_IN_GAMING, "the match has begun");
    room->Member(playerId).HeroId = heroId;
}

bool Rooms::Exit(int64_t playerId, int64_t roomId) {
    const auto lock = LockWithoutTheGone();
    // Otherwise, a poll that comes late could put a silent guest back after this.
    if (const SharedRoom left = RoomOf(roomId)) left->ForgetSilent(playerId);
    const SharedRoom room = NeedRoom(playerId, roomId);
    if (room->match && !room->IsBattle() && room->match->Excuse(playerId)) return false;
    Leave(playerId);
    return true;
}

void Rooms::Expel(int64_t playerId) {
    const auto lock = LockWithoutTheGone();
    Leave(playerId);
}

void Rooms::Wait(const PlayerInfo& player, std::string rules, std::string game) {
    const auto lock = LockWithoutTheGone();
    Leave(player.PlayerId);
    _waiting.push_back({player, Now(), std::move(rules), std::move(game)});
    _waiting.back().player.LastCheckTime = Now();
}

CheckMatchedResult Rooms::CheckMatched(int64_t playerId, const std::string& game, const DescribePlayer& describe) {
    const auto lock = LockWithoutTheGone();
    const auto isHe = [&](const Waiting& waiting) { return waiting.player.PlayerId == playerId; };
    if (const auto place = std::ranges::find_if(_waiting, isHe); place != _waiting.end()) {
        if (place->game != game) throw Refusal(ErrorKind::NO_ROOM, "he waits on another device");
        place->player.LastCheckTime = Now();
        const std::string rules = place->rules;
        BeginBattleIfReady(rules, describe);
        if (std::ranges::any_of(_waiting, isHe)) {
            const int waiting = int(std::ranges::count(_waiting, rules, &Waiting::rules));
            return {.WaitingCount = waiting, .OtherVersionsWaiting = int(_waiting.size()) - waiting};
        }
    }
    const SharedRoom battle = NeedRoom(playerId);
    if (!battle->IsBattle()) throw Refusal(ErrorKind::NO_ROOM, "he does not wait for a battle");
    const auto visits = battle->visits.find(playerId);
    if (visits != battle->visits.end() && !visits->second.answers.contains(game))
        throw Refusal(ErrorKind::NO_ROOM, "he plays it on another device");
    return {battle->info, int(_waiting.size())};
}

bool Rooms::StopWaiting(int64_t playerId, const std::string& game) {
    const auto lock = LockWithoutTheGone();
    std::erase_if(_waiting, [&](const Waiting& waiting) {
        return waiting.player.PlayerId == playerId && (waiting.game == game || MayBeRestarted(waiting.player));
    });
    const SharedRoom room = RoomOf(playerId);
    return !room || !room->IsBattle();
}

std::vector<MatchedPlayerInfo> Rooms::EnterMatch(int64_t playerId, const std::string& game, const std::string& rules) {
    const auto lock = LockWithoutTheGone();
    const SharedRoom room = RoomOf(playerId);
    if (!room || !room->match) throw Refusal(ErrorKind::PLAYER_MATCHED_INFO_NOT_FOUND, "he is in no match");
    if (room->rules != rules) throw Refusal(OtherMatchRules, "his game is another version than when it began");
    auto& [last, answers, kept] = room->visits[playerId];
    // The first entry also forgets the game with which he has waited: it may be asleep, and would take the match back.
    if (last.empty() || answers.size() >= MostGames) answers.clear();
    answers[game] = 0;
    if (last != game && kept < MostKeptVisits) {
        room->match->Keep({.visit = MatchVisit{playerId, game}});
        ++kept;
    }
    last = game;
    return room->players;
}

// `game` is the id of a running game program. Returns false if the player has since entered the match with another one.
// A program's first two calls after it has entered return true in any case.
bool Rooms::PlaysOn(int64_t playerId, int64_t roomId, const std::string& game) {
    constexpr int FirstAnswers = 2;  // Always true: the game ignores the answer false until it has received true once.
    const auto lock = LockWithoutTheGone();
    const SharedRoom room = NeedRoom(playerId, roomId);
    const auto visits = room->visits.find(playerId);
    if (visits == room->visits.end()) return room->match != nullptr;
    Visits& own = visits->second;
    const auto known = own.answers.find(game);
    return known != own.answers.end() && (++known->second <= FirstAnswers || game == own.last);
}

// Takes no room number, because the player may have been cut off before his game had saved it.
RoomInfo Rooms::FindToRejoin(int64_t playerId) {
    const auto lock = LockWithoutTheGone();
    const SharedRoom room = NeedRoom(playerId);
    if (!room->match || room->places.Has(playerId)) throw Refusal(ErrorKind::NO_ROOM, "he plays no more");
    if (room->IsBattle() && room->match->IsLost(playerId))
        throw Refusal(ErrorKind::NEED_REPORT_BATTLE_RESULT, "he has lost, and has to say so");
    return room->info;
}

std::vector<int64_t> Rooms::LastTeamOf(int64_t playerId) const {
    const std::lock_guard lock(_mutex);
    const auto team = _lastTeams.find(playerId);
    return team == _lastTeams.end() ? std::vector<int64_t>() : team->second;
}

void Rooms::ReportLost(int64_t playerId, int64_t loserId) {
    const auto lock = LockWithoutTheGone();
    const SharedRoom battle = NeedRoom(playerId);
    if (!battle->match || !battle->IsBattle()) throw Refusal(ErrorKind::NO_USER_BATTLE_RECORDS, "he is in no battle");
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

void Rooms::DropTheSilent() {
    if (Now() < _silentStayUntil) return;
    std::erase_if(_waiting, [this](const Waiting& one) { return IsSilentInQueue(one.player); });
    std::vector<int64_t> silent;
    for (const auto& [player, room] : _rooms) {
        if (!room->match && IsSilentInRoom(room->Member(player))) silent.push_back(player);
    }
    for (const int64_t player : silent) {
        if (const SharedRoom room = RoomOf(player)) room->silent.push_back(room->Member(player));
        Leave(player);
    }
}

// Puts a guest back into the room from which he was removed, unless he has gone elsewhere or his seat is taken.
void Rooms::TakeBack(int64_t playerId, int64_t roomId, const std::string& game) {
    const SharedRoom room = RoomOf(roomId);
    if (!room || room->match || room->info.RoomId != roomId || room->info.PlayerList.size() >= MostMembers) return;
    const auto guest = std::ranges::find(room->silent, playerId, &PlayerInfo::PlayerId);
    const auto isHe = [&](const Waiting& waiting) { return waiting.player.PlayerId == playerId; };
    if (guest != room->silent.end() && !RoomOf(playerId) && std::ranges::none_of(_waiting, isHe))
        Enter(room, *guest, game);
}

// Whether the player's game has made no call for so long that it may have been restarted.
bool Rooms::MayBeRestarted(const PlayerInfo& player) const { return Now() - player.LastCheckTime >= SecondsToRestart; }

// Whether the player is in his room or match with another game program than `game`. It may run on another device.
bool Rooms::IsElsewhere(int64_t playerId, const std::string& game) const {
    const SharedRoom room = RoomOf(playerId);
    if (!room) return false;
    const auto own = room->visits.find(playerId);
    if (own == room->visits.end() || own->second.answers.contains(game)) return false;
    return !own->second.last.empty() || !MayBeRestarted(room->Member(playerId));
}

bool Rooms::IsSilentInQueue(const PlayerInfo& player) const {
    return player.LastCheckTime < Now() - SilentSecondsInQueue;
}

bool Rooms::IsSilentInRoom(const PlayerInfo& member) const {
    return member.LastCheckTime < Now() - SilentSecondsInRoom;
}

void Rooms::DropFinishedMatches() {
    std::erase_if(_rooms, [&](const auto& entry) {
        const auto& [player, room] = entry;
        const bool isOver = room->match && room->match->IsOver();
        if (isOver) _lastTeams[player] = IdsOf(room->info.PlayerList);
        return isOver;
    });
}

Rooms::SharedRoom Rooms::RoomOf(int64_t playerId) const {
    const auto room = _rooms.find(playerId);
    return room == _rooms.end() ? nullptr : room->second;
}

// Returns the player's room, or throws a Refusal if he has none. Before the match, also notes that he is still there.
Rooms::SharedRoom Rooms::NeedRoom(int64_t playerId) {
    SharedRoom room = RoomOf(playerId);
    if (!room) throw Refusal(ErrorKind::NO_ROOM, "he is in no room");
    if (!room->match) room->Member(playerId).LastCheckTime = Now();
    return room;
}

Rooms::SharedRoom Rooms::NeedRoom(int64_t playerId, int64_t roomId) {
    SharedRoom room = NeedRoom(playerId);
    if (room->info.RoomId != roomId) throw Refusal(ErrorKind::NO_ROOM, "he is in another room");
    return room;
}

Rooms::SharedRoom Rooms::NeedOwnLobby(int64_t ownerId) {
    SharedRoom room = NeedRoom(ownerId);
    if (room->info.RoomId != ownerId) throw Refusal(ErrorKind::NOT_ROOM_OWNER, "the room is another's");
    if (room->match) throw Refusal(ErrorKind::ROOM_IN_GAMING, "the match has begun");
    return room;
}

// The open rooms that the player could join, except those whose owner is silent.
std::vector<Rooms::SharedRoom> Rooms::OpenLobbiesFor(int64_t playerId, const std::string& rules) const {
    std::vector<SharedRoom> open;
    const SharedRoom own = RoomOf(playerId);
    for (const auto& [member, room] : _rooms) {
        const bool isOpen = room->info.RoomId == member && room->IsOpen() && !IsSilentInRoom(room->Member(member));
        if (isOpen && room != own && room->rules == rules) open.push_back(room);
    }
    return open;
}

void Rooms::Enter(const SharedRoom& room, PlayerInfo player, const std::string& game) {
    player.LastCheckTime = Now();
    room->visits[player.PlayerId].answers = {{game, 0}};
    room->ForgetSilent(player.PlayerId);
    room->info.PlayerList.push_back(player);
    _rooms[player.PlayerId] = room;
}

// A room ends when its owner leaves, but a match goes on.
void Rooms::Leave(int64_t playerId) {
    std::erase_if(_waiting, [&](const Waiting& waiting) { return waiting.player.PlayerId == playerId; });
    const SharedRoom room = RoomOf(playerId);
    if (!room) return;
    _rooms.erase(playerId);

    std::vector<PlayerInfo>& members = room->info.PlayerList;
    if (room->match) {
        if (room->IsBattle()) {
            if (room->match->NewestFrame() < ShortestBattle && !room->places.HasWon(playerId))
                _earlyLeavers.Note(playerId, IdsOf(members), Now());
            Keep(*room, room->places.PlaceTheLost(*room->match, playerId));
            Keep(*room, room->places.PlaceLast(*room->match, {playerId}));
        }
        _lastTeams[playerId] = IdsOf(members);
        room->match->Leave(playerId);
    } else if (room->info.RoomId == playerId) {
        for (const PlayerInfo& member : members) _rooms.erase(member.PlayerId);
    } else {
        std::erase_if(members, [&](const PlayerInfo& member) { return member.PlayerId == playerId; });
        room->visits.erase(playerId);
    }
}

// Returns the start time for a match that begins now. A player's matches get different ones, even in the same second,
// because his results identify their match by it.
int64_t Rooms::FreeStartFor(const std::vector<PlayerInfo>& players) {
    // In seconds. A start further ahead comes from a flood of matches, or from before the clock was set back. It no
    // longer counts, because games only accept a start near their own time.
    constexpr int64_t FarthestAhead = 100;
    const int64_t now = _calendar.UtcNow().UnixSeconds();
    std::erase_if(_lastStarts,
                  [&](const auto& last) { return last.second < now || last.second > now + FarthestAhead; });
    int64_t start = now;
    for (const PlayerInfo& player : players) {
        const auto last = _lastStarts.find(player.PlayerId);
        if (last != _lastStarts.end()) start = std::max(start, last->second + 1);
    }
    for (const PlayerInfo& player : players) _lastStarts[player.PlayerId] = start;
    return start;
}

void Rooms::Begin(const SharedRoom& room, const DescribePlayer& describe) {
    RoomInfo info = room->info;
    std::vector<MatchedPlayerInfo> players;
    const int64_t start = FreeStartFor(info.PlayerList);
    for (PlayerInfo& member : info.PlayerList) {
        players.push_back(describe(member.PlayerId));
        member.LastCheckTime = start;
    }
    info.Gaming = true;
    info.OpenJoining = false;
    info.InitPlayerCount = int(players.size());
    info.RandomSeed = _random.Int(0, LargestSeed);
    room->match = _beginMatch({info, players, room->rules});
    room->info = std::move(info);
    room->players = std::move(players);
}

// Early leavers only get seats that nobody else takes, until they have waited for long.
void Rooms::BeginBattleIfReady(const std::string& rules, const DescribePlayer& describe) {
    std::vector<Waiting*> ready;
    for (Waiting& one : _waiting) {
        if (one.rules != rules) continue;
        if (IsSilentInQueue(one.player)) return;  // Within seconds, this player comes back or is removed.
        ready.push_back(&one);
    }
    if (ready.size() < 2) return;
    for (Waiting* one : ready) {
        if (std::exchange(one->inCompanyAt, Now()) != Now()) ++one->secondsInCompany;
    }
    const int64_t newest = ready.back()->since;
    const auto last = std::ranges::stable_partition(ready, [this](const Waiting* one) {
        return Now() >= one->since + LongestWaitOfEarlyLeavers || !_earlyLeavers.Has(one->player.PlayerId, Now());
    });
    const bool isFull = ready.size() - last.size() >= MostMembers;
    const bool isDue = Now() >= newest + SecondsForFriends || ready.front()->secondsInCompany >= LongestWaitForFriends;
    if (!isFull && !isDue) return;
    ready.resize(std::min(ready.size(), MostMembers));

    const auto battle = std::make_shared<Room>();
    battle->info.RoomId = _nextBattle;
    battle->info.GamingMode = GameMode::Battle;
    battle->rules = rules;
    for (const Waiting* one : ready) {
        battle->info.PlayerList.push_back(one->player);
        battle->visits[one->player.PlayerId].answers[one->game] = 0;  // CheckMatched refuses his other games.
    }
    Begin(battle, describe);
    ++_nextBattle;
    for (const Waiting* one : ready) _rooms[one->player.PlayerId] = battle;
    std::erase_if(_waiting, [&](const Waiting& one) { return RoomOf(one.player.PlayerId) == battle; });
}

// Keeps the battle's results until the database has them. Also writes them to the match's journal.
void Rooms::Keep(const Room& battle, std::vector<BattlePlace> places) {
    if (places.empty()) return;
    _unbooked.insert(_unbooked.end(), places.begin(), places.end());
    battle.match->Keep({.places = std::move(places)});
}
