#pragma once

#include "meta/start/game_start_task.h"

// Reports the start to the analytics, which exist only after the services have started.
GameStartTask AnalyticsTask(Scope& app);

// The steps between the sign-in and the menu.
GameStartTasks AccountTasks(Scope& app);
