#pragma once

#include "meta/start/game_start_task.h"

// Comes after the services, which know the device's id.
GameStartTask AnalyticsTask(Scope& app);

// From the sign-in to the menu: all that the game must know of the player. Each works for whoever is signed in by then.
GameStartTasks AccountTasks(Scope& app);
