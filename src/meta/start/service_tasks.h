#pragma once

#include <functional>
#include <string>

#include "engine/task/task.h"
#include "meta/start/game_start_task.h"

// How the app reaches the game's server. `open` prepares the server, such as the one inside the game, and returns its
// address. After a failure `open` is called again.
struct ServerRoad {
    std::function<Task<std::string>()> open;
};

// Puts the server's address into the app's ServiceSettings.
Task<> ReachServer(Scope& app);

// The steps before the updates.
GameStartTasks ServiceTasks(Scope& app);

// Shows the server's announcements if the latest is unread. Does not wait until the player has read them.
GameStartTask AnnouncementTask(Scope& app);
