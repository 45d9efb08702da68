#pragma once

#include <cstdint>
#include <map>
#include <mutex>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "online/backend/arena_messages.h"
#include "server/calls/routes.h"

// The properties in an arena's payload that a filter can ask for.
struct ArenaProperties {
    bool Cooperative = false, Ranked = false, Beginners = false, Voice = false;
    int GameMode = 0, Difficulty = 0, DifficultyLevel = 0, Star = 0;
    RECORD(ArenaProperties, Cooperative, Ranked, Beginners, Voice, GameMode, Difficulty, DifficultyLevel, Star)
};

// The arenas that players offer, at most one for each player. A restart of the server loses them. Thread-safe.
class Arenas {
public:
    using JoinableArena = ArdentideMatch::JoinableArena;

    JoinableArena Create(int64_t owner, const ArdentideMatch::ArenaCreateArgs& arena);
    JoinableArena Update(int64_t owner, const ArdentideMatch::ArenaUpdateArgs& change);
    JoinableArena Find(const ArdentideMatch::ArenaUniqueWhereInput& which);
    std::vector<JoinableArena> Match(const ArdentideMatch::MatchArenaArgs& wanted) const;  // The nearest first.

    void Submit(int64_t owner, const ArdentideMatch::SubmitArgs& event);             // Notes the start of a round.
    void Report(int64_t reporter, const ArdentideMatch::ConfirmReportArgs& report);  // Once per player and round.

private:
    struct Arena {
        int64_t owner = 0, number = 0;  // Later arenas have higher numbers.
        RawJson payload;
        std::optional<ArenaProperties> properties;  // Null if the payload cannot be read as ArenaProperties.
        bool isPublic = false;
        ArdentideMatch::Location location;
        int round = 0;
        std::set<int64_t> reporters;  // The players who have sent a report in this round.
    };

    Arena& Need(const ArdentideMatch::TextOrNull& roomId);
    Arena& NeedOwn(int64_t owner, const ArdentideMatch::TextOrNull& roomId);
    static JoinableArena Describe(const Arena& arena);

    mutable std::mutex _mutex;
    std::map<int64_t, Arena> _arenas;  // By the owner's player id, which is also the room's id.
    int64_t _lastNumber = 0;
};

void AddArenaRoutes(Routes& routes, Arenas& arenas);
