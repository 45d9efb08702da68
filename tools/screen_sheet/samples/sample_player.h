#pragma once

#include "engine/base/scope.h"

class Configurator;

// Players for pictures. Their account data is in the app's scope, where screens look if nobody is signed in. No server
// is asked.
enum class SamplePlayer {
    None,
    New,
    Rich,
    Veteran,  // Has played for a year: high levels, full lists and long numbers.
};

void SignInSample(Scope& app, SamplePlayer player);

int TopLevelOf(const Configurator& tables, int card);
