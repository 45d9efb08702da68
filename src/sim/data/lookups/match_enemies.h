#pragma once

#include "sim/core/match_setup.h"
#include "sim/data/tables/configurator.h"

// The tables with the enemies of one match: scaled to its difficulty or its endless level, and only with the waves that
// it plays. The id of a wave is its position.
Configurator WithEnemiesOfMatch(Configurator tables, const MatchSetup& setup);
