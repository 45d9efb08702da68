#pragma once

#include "meta/start/game_start_task.h"

// Reports the app and its device to the analytics. Must come after the step that starts the services.
GameStartTask AnalyticsTask(Scope& app);

// The steps between the sign-in and the menu.
GameStartTasks AccountTasks(Scope& app);
