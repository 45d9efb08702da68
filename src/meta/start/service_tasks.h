#pragma once

#include <functional>
#include <string>

#include "engine/task/task.h"
#include "meta/start/game_start_task.h"

// Prepares the game's server, such as the one inside the game, and returns its address. After a failure it is called
// again.
struct ServerRoad {
    std::function<Task<std::string>()> open;
};

// Puts the server's address into the app's ServiceSettings.
Task<> ReachServer(Scope& app);

// The steps before the updates: the network, the services, the player's consent, and what the server says of its data.
GameStartTasks ServiceTasks(Scope& app);

// Shows the server's announcements, and does not wait until the player has read them.
GameStartTask AnnouncementTask(Scope& app);
