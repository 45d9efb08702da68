#pragma once

#include "sim/core/match_setup.h"
#include "sim/data/tables/configurator.h"

// Replaces the tables' waves and enemies by those of this match.
Configurator WithEnemiesOfMatch(Configurator tables, const MatchSetup& setup);
