#pragma once

#include "engine/base/scope.h"

class Configurator;

// Players with sample data for pictures. SignInSample needs no server.
enum class SamplePlayer {
    None,
    New,
    Rich,
    Veteran,  // Has played for a year: high levels, full lists and long numbers.
};

void SignInSample(Scope& app, SamplePlayer player);

int TopLevelOf(const Configurator& tables, int card);
