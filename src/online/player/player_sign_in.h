#pragma once

#include <string>
#include <string_view>

#include "engine/base/scope.h"
#include "engine/task/task.h"
#include "online/backend/error_kind.h"

// A name for a new player, who may choose another.
std::string DrawPlayerName(std::string_view title = "Founder");

// Gives a new player a drawn name that no other player has.
Task<ErrorKind> NameNewPlayer(Scope& account);

// Fetches the player's account, and goes on until it is there: a lost call must not cost the player the whole session.
// A new player gets a name.
Task<> FetchAccount(Scope& account);

// Starts the services at the server of the app's ServiceSettings, signs the player in without a question, and fetches
// his account. After ten seconds that goes on in the background. When the server refuses or does not answer, the log
// says why. Throws FolderInUse when another game uses the folder.
Task<> SignInPlayer(Scope& app);
