#pragma once

#include <functional>
#include <string>

#include "engine/task/task.h"
#include "meta/start/game_start_task.h"

// Makes ready what the game needs before it calls its server, such as the one inside it, and gives that server's
// address. After a failure it is called again.
struct ServerRoad {
    std::function<Task<std::string>()> open;
};

// From then on the app's ServiceSettings have the address.
Task<> ReachServer(Scope& app);

// The steps before the updates: the network, the services, the player's consent, and what the server says of its data.
GameStartTasks ServiceTasks(Scope& app);

// Shows what the server has to tell its players, and does not wait for them to read it.
GameStartTask AnnouncementTask(Scope& app);
