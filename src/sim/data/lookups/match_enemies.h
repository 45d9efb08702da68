#pragma once

#include "sim/core/match_setup.h"
#include "sim/data/tables/configurator.h"

// The tables with the enemies of one match: as strong as its difficulty or its endless level makes them, and only the
// waves that it plays, each with its place for an id.
Configurator WithEnemiesOfMatch(Configurator tables, const MatchSetup& setup);
