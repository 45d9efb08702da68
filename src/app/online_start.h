#pragma once

#include <optional>

#include "engine/base/scope.h"
#include "engine/task/task.h"
#include "online/services/service_settings.h"

// Signs the player in while the frames go on: at `namedServer`, or else at one that runs inside the game, on loopback,
// with its data in the player's folder. An error is logged, and he plays without an account.
Task<> GoOnline(Scope& app, std::optional<ServiceSettings> namedServer);
