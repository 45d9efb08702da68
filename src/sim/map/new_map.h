#pragma once

#include "sim/data/tables/configurator.h"
#include "sim/map/map_model_dao.h"

// Generates the land of a new match, with its woods and with hidden places for explorers to find.
MapModelDao MakeNewMap(const Configurator& tables, int generatorIndex, int seed);

// Makes the land of a new match from a map that was drawn by hand.
MapModelDao TakePredefinedMap(const MapPredefine& predefined, int seed);
