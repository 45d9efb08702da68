#pragma once

#include "engine/base/scope.h"
#include "engine/task/task.h"

// Starts the services at the server of the app's ServiceSettings, signs the player in without a question, and fetches
// his account. A new one gets a name. When the server refuses or does not answer, the log says why. Throws FolderInUse
// when another game uses the folder.
Task<> SignInPlayer(Scope& app);
