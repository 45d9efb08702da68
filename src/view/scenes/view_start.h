#pragma once

#include "engine/base/scope.h"

// Prepares the app for match scenes. Throws std::runtime_error if a required file is missing or damaged.
void StartView(Scope& app);

// Reads the language and settings again, in case another instance of the game has changed them.
void ReadPreferencesAgain(Scope& app);
