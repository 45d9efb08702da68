#pragma once

#include "engine/base/scope.h"

// Gives the app everything that match scenes need. Throws std::runtime_error if a required file is missing or damaged.
void StartView(Scope& app);

// Reads the language and the settings again. Another instance of the game may have changed them before this one locked
// the folder.
void ReadPreferencesAgain(Scope& app);
