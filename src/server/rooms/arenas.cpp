#include "server/rooms/arenas.h"

#include <algorithm>
#include <cmath>

#include "engine/text/numbers.h"
#include "server/calls/refusal.h"

using namespace ArdentideMatch;

namespace {

constexpr size_t MostArenas = 10'000, MostListed = 50, LargestPayload = 4096, MostInAList = 100;

// Nullopt if the payload cannot be read as ArenaProperties. Throws Refusal if it is too large.
std::optional<ArenaProperties> ReadProperties(const RawJson& payload) {
    if (payload.json.size() > LargestPayload) throw Refusal(ArenaErrorCode::INVALID_ARENA, "the payload is too large");
    ArenaProperties properties;
    try {
        ReadJson(payload.json, properties, BackendJson);
        return properties;
    } catch (const JsonError&) {
        return std::nullopt;
    }
}

bool Fits(int value, const std::optional<IntFilter>& filter) {
    if (!filter) return true;
    const auto& [equals, differs, has, notIn, less, atMost, greater, atLeast] = *filter;
    return (!equals || value == *equals) && (!differs || value != *differs) &&
           (!has || std::ranges::count(*has, value)) && (!notIn || !std::ranges::count(*notIn, value)) &&
           (!less || value < *less) && (!atMost || value <= *atMost) && (!greater || value > *greater) &&
           (!atLeast || value >= *atLeast);
}

bool Fits(const std::optional<ArenaProperties>& arena, const ArenaFilter& filter) {
    return arena && arena->GameMode == filter.GameMode && arena->Cooperative >= filter.Cooperative &&
           arena->Ranked >= filter.Ranked && arena->Beginners >= filter.Beginners && arena->Voice >= filter.Voice &&
           (filter.Star == 0 || arena->Star == filter.Star) && Fits(arena->Difficulty, filter.Difficulty) &&
           Fits(arena->DifficultyLevel, filter.DifficultyLevel);
}

// Refuses a filter with a long list, because every public arena is compared with it.
void CheckLists(const std::optional<IntFilter>& filter) {
    const auto isLong = [](const auto& list) { return list && list->size() > MostInAList; };
    if (filter && (isLong(filter->Has) || isLong(filter->NotIn)))
        throw Refusal(ArenaErrorCode::INVALID_INPUT, "the filter's list is too long");
}

void CheckLocation(const Location& location) {
    if (!std::isfinite(location.Lat) || !std::isfinite(location.Lng))
        throw Refusal(ArenaErrorCode::INVALID_INPUT, "there is no such place");
}

}  // namespace

JoinableArena Arenas::Create(int64_t owner, const ArenaCreateArgs& arena) {
    const Location location = arena.Location.value_or(Location());
    const auto properties = ReadProperties(arena.Payload);
    CheckLocation(location);
    const std::lock_guard lock(_mutex);
    _arenas[owner] = {owner, ++_lastNumber, arena.Payload, properties, arena.IsPublic, location};
    if (_arenas.size() > MostArenas)
        _arenas.erase(std::ranges::min_element(_arenas, {}, [](const auto& entry) { return entry.second.number; }));
    return Describe(_arenas.at(owner));
}

JoinableArena Arenas::Update(int64_t owner, const ArenaUpdateArgs& change) {
    const auto properties = ReadProperties(change.Data.Payload);
    const std::lock_guard lock(_mutex);
    Arena& arena = NeedOwn(owner, change.Where.RoomId);
    arena.payload = change.Data.Payload;
    arena.properties = properties;
    arena.isPublic = change.Data.Ispublic;
    return Describe(arena);
}

JoinableArena Arenas::Find(const ArenaUniqueWhereInput& which) {
    const std::lock_guard lock(_mutex);
    return Describe(Need(which.RoomId));
}

std::vector<JoinableArena> Arenas::Match(const MatchArenaArgs& wanted) const {
    CheckLocation(wanted.Location);
    CheckLists(wanted.Filter.Difficulty);
    CheckLists(wanted.Filter.DifficultyLevel);
    const std::lock_guard lock(_mutex);
    std::vector<const Arena*> found;
    for (const auto& [owner, arena] : _arenas) {
        if (arena.isPublic && Fits(arena.properties, wanted.Filter)) found.push_back(&arena);
    }
    std::ranges::stable_sort(found, {}, [&](const Arena* arena) {
        return std::hypot(double(arena->location.Lat) - wanted.Location.Lat,
                          double(arena->location.Lng) - wanted.Location.Lng);
    });
    if (found.size() > MostListed) found.resize(MostListed);
    std::vector<JoinableArena> list;
    for (const Arena* arena : found) list.push_back(Describe(*arena));
    return list;
}

void Arenas::Submit(int64_t owner, const SubmitArgs& event) {
    const std::lock_guard lock(_mutex);
    Arena& arena = NeedOwn(owner, event.RoomId);
    const bool begins = event.EventType == SubmitEventType::RoundStart;
    if (begins ? event.Round <= arena.round : event.Round != arena.round)
        throw Refusal(ArenaErrorCode::INVALID_ROUND, "it is not that round's turn");
    if (begins) arena.reporters.clear();
    arena.round = event.Round;
}

void Arenas::Report(int64_t reporter, const ConfirmReportArgs& report) {
    const std::lock_guard lock(_mutex);
    Arena& arena = Need(report.RoomId);
    if (report.Round != arena.round) throw Refusal(ArenaErrorCode::INVALID_ROUND, "it is another round");
    if (!arena.reporters.insert(reporter).second)
        throw Refusal(ArenaErrorCode::DUPLICATED_REPORT, "he has reported somebody in this round");
}

Arenas::Arena& Arenas::Need(const TextOrNull& roomId) {
    int64_t owner = 0;
    TypeParse::TryParse(roomId.text.value_or(""), owner);
    const auto arena = _arenas.find(owner);
    if (arena == _arenas.end()) throw Refusal(ArenaErrorCode::ROOM_NOT_FOUND, "there is no such arena");
    return arena->second;
}

Arenas::Arena& Arenas::NeedOwn(int64_t owner, const TextOrNull& roomId) {
    Arena& arena = Need(roomId);
    if (arena.owner != owner) throw Refusal(ArenaErrorCode::INVALID_ARENA, "the arena is another's");
    return arena;
}

JoinableArena Arenas::Describe(const Arena& arena) {
    const std::string id = std::to_string(arena.owner);
    return {.RoomId = id, .SignalingRoom = id, .Payload = arena.payload};
}

// Ends the database transaction before each call, because arenas are only kept in memory.
void AddArenaRoutes(Routes& routes, Arenas& arenas) {
    const auto add = [&](const auto& operation, auto call) {
        routes.SignedIn(operation, [&arenas, call](PlayerCall& caller, const auto& sent) {
            caller.db.Commit();
            if constexpr (requires { (arenas.*call)(sent); }) {
                return (arenas.*call)(sent);
            } else {
                return (arenas.*call)(caller.player, sent);
            }
        });
    };
    add(ArenaApi::Create, &Arenas::Create);
    add(ArenaApi::Update, &Arenas::Update);
    add(ArenaApi::Report, &Arenas::Report);
    add(ArenaApi::Submit, &Arenas::Submit);
    add(ArenaApi::Find, &Arenas::Find);
    add(ArenaApi::Match, &Arenas::Match);
}
