#pragma once

#include "sim/data/tables/configurator.h"
#include "sim/map/map_model_dao.h"

// The land of a new match: what a generator makes of the seed, in tiles, with the heights of its trees, the large trees
// among them, and hidden places for explorers to find.
MapModelDao MakeNewMap(const Configurator& tables, int generatorIndex, int seed);

// The land of a new match from one that was drawn by hand.
MapModelDao TakePredefinedMap(const MapPredefine& predefined, int seed);
