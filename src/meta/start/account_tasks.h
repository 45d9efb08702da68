#pragma once

#include "meta/start/game_start_task.h"

// Tells the analytics of the start. It comes after the services, which know the device's id.
GameStartTask AnalyticsTask(Scope& app);

// The steps between the sign-in and the menu, which fetch all that the game must know of the player.
GameStartTasks AccountTasks(Scope& app);
