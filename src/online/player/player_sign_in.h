#pragma once

#include <string>
#include <string_view>

#include "engine/base/scope.h"
#include "engine/task/task.h"
#include "online/backend/error_kind.h"

std::string DrawPlayerName(std::string_view title = "Founder");

// Gives a new player a random name that nobody else has.
Task<ErrorKind> NameNewPlayer(Scope& account);

// Fetches the player's account, and retries until that succeeds. Names a new player.
Task<> FetchAccount(Scope& account);

// Connects to the server in the app's ServiceSettings, signs the player in without asking him, and fetches his account.
// After ten seconds, the fetching continues in the background. Throws FolderInUse if another game uses the folder.
Task<> SignInPlayer(Scope& app);
