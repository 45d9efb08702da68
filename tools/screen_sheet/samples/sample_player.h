#pragma once

#include "engine/base/scope.h"

class Configurator;

// Players for pictures. What belongs to an account is made in the app's scope, where screens look when nobody is signed
// in; no server is asked.
enum class SamplePlayer {
    None,
    New,
    Rich,
    Veteran,  // Has played for a year: everything at its top, each list full, each number at its longest.
};

void SignInSample(Scope& app, SamplePlayer player);

int TopLevelOf(const Configurator& tables, int card);
