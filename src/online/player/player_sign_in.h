#pragma once

#include <string>
#include <string_view>

#include "engine/base/scope.h"
#include "engine/task/task.h"
#include "online/backend/error_kind.h"

std::string DrawPlayerName(std::string_view title = "Founder");

// Gives a new player a random name that nobody else has.
Task<ErrorKind> NameNewPlayer(Scope& account);

// Fetches the player's account, and retries until that succeeds. Gives a new player a name.
Task<> FetchAccount(Scope& account);

// Signs the player in without asking him. Waits at most ten seconds for his account, which may arrive later.
// Throws FolderInUse if another game uses the server's folder.
Task<> SignInPlayer(Scope& app);
