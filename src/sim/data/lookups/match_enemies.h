#pragma once

#include "sim/core/match_setup.h"
#include "sim/data/tables/configurator.h"

// Returns the tables with the waves that this match plays, and with enemies as strong as its mode, difficulty or
// endless level requires. The id of a wave is its position.
Configurator WithEnemiesOfMatch(Configurator tables, const MatchSetup& setup);
