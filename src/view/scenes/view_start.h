#pragma once

#include "engine/base/scope.h"

// Gives an app all that the scenes of a match ask it for: tables, texts, models, effects and templates from its
// read-only folder, the routing of touches, and the scenes' descriptions. Throws std::runtime_error when a file is
// missing or damaged.
void StartView(Scope& app);

// For a game that waited for another one to end: that has gone on changing the preferences, and perhaps the language
// and the settings in them.
void ReadPreferencesAgain(Scope& app);
