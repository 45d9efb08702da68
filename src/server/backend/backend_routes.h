#pragma once

#include "server/backend/player.h"
#include "server/backend/settlement.h"
#include "sim/data/lookups/account_rules.h"
#include "sim/data/lookups/score_lookups.h"

// Registers the backend's handlers. A handler takes the player, then the operation's query and body, if any.
class BackendRoutes {
public:
    BackendRoutes(Router& router, const Configurator& tables) : routes(router, BackendJson), tables(tables) {}

    template <typename Request, typename Reply, typename Query, typename Handle>
    void Add(const Operation<Request, Reply, Query>& operation, Handle handle) {
        routes.SignedIn(operation, [handle, &tables = tables](PlayerCall& call, const auto&... sent) {
            Player player(call, tables);
            Settle(player);
            Reply reply = handle(player, sent...);
            player.Save();
            return reply;
        });
    }

    Routes routes;
    const Configurator& tables;

    // Returns the members of the last match that the player has left or finished. Empty if the server knows of none.
    std::function<std::vector<int64_t>(int64_t player)> lastTeamOf;
};

void AddClockRoutes(BackendRoutes& backend);
void AddUserInfoRoutes(BackendRoutes& backend);  // Profiles, custom data, sensitive words.
void AddStoreRoutes(BackendRoutes& backend);     // The store, items, cards, heroes, attachments.
void AddTreasureBoxRoutes(BackendRoutes& backend);
void AddProgressRoutes(BackendRoutes& backend);  // Levels, achievements, tasks, attendance, passes.
void AddMatchResultRoutes(BackendRoutes& backend);
void AddDivisionRoutes(BackendRoutes& backend);

// Adds calls that can change any player. Only a server with the setting `testCalls` has them.
void AddTestRoutes(BackendRoutes& backend);

inline void AddBackendRoutes(BackendRoutes& backend) {
    AddClockRoutes(backend);
    AddUserInfoRoutes(backend);
    AddStoreRoutes(backend);
    AddTreasureBoxRoutes(backend);
    AddProgressRoutes(backend);
    AddMatchResultRoutes(backend);
    AddDivisionRoutes(backend);
}
