#pragma once

#include "server/backend/player.h"
#include "sim/data/account_rules.h"
#include "sim/data/score_lookups.h"

// The game's backend, by subject. All of it goes by the tables that the game itself reads.

void AddClockRoutes(BackendRoutes& backend);
void AddUserInfoRoutes(BackendRoutes& backend);  // Profile, custom data.
void AddStoreRoutes(BackendRoutes& backend);     // The store, cards, heroes, attachments.
void AddTreasureBoxRoutes(BackendRoutes& backend);
void AddProgressRoutes(BackendRoutes& backend);  // Levels, achievements, tasks, attendance, passes.
void AddMatchResultRoutes(BackendRoutes& backend);
void AddDivisionRoutes(BackendRoutes& backend);

inline void AddBackendRoutes(BackendRoutes& backend) {
    AddClockRoutes(backend);
    AddUserInfoRoutes(backend);
    AddStoreRoutes(backend);
    AddTreasureBoxRoutes(backend);
    AddProgressRoutes(backend);
    AddMatchResultRoutes(backend);
    AddDivisionRoutes(backend);
}
