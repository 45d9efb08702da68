#pragma once

#include <functional>
#include <string>

#include "engine/task/task.h"
#include "meta/start/game_start_task.h"

// How the app reaches the game's server.
struct ServerRoad {
    // Returns the server's address. Called again after a failure.
    std::function<Task<std::string>()> open;
};

// Puts the server's address into the app's ServiceSettings.
Task<> ReachServer(Scope& app);

// The steps that run before the game looks for updates.
GameStartTasks ServiceTasks(Scope& app);

// Shows the announcements, if there are any. Does not wait until the player has read them.
GameStartTask AnnouncementTask(Scope& app);
