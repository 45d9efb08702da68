#pragma once

#include <string>

#include "engine/base/scope.h"
#include "engine/task/task.h"
#include "online/backend/error_kind.h"

// For a new player, who may choose another.
std::string DrawPlayerName();

// Draws him one that no other player has.
Task<ErrorKind> NameNewPlayer(Scope& account);

// Goes on until it is there: a lost call must not cost the player the whole session. A new player gets a name.
Task<> FetchAccount(Scope& account);

// Starts the services at the server of the app's ServiceSettings, signs the player in without a question, and fetches
// his account. After ten seconds that goes on in the background. When the server refuses or does not answer, the log
// says why. Throws FolderInUse when another game uses the folder.
Task<> SignInPlayer(Scope& app);
