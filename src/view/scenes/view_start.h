#pragma once

#include "engine/base/scope.h"

// Gives an app all that the scenes of a match ask it for: tables, texts, models, effects and templates from its
// read-only folder, the routing of touches, and the scenes' descriptions. Throws std::runtime_error when a file is
// missing or damaged.
void StartView(Scope& app);

// Takes the language and the settings from the preferences once more. Until a game has its folder for itself, another
// one may change them.
void ReadPreferencesAgain(Scope& app);
