#pragma once

#include "sim/data/tables/configurator.h"
#include "sim/map/map_model_dao.h"

MapModelDao MakeNewMap(const Configurator& tables, int generatorIndex, int seed);

// Whether large waves would queue for minutes at a narrow gap far from the town.
bool HasCrowdedGap(const Configurator& tables, const MapModelDao& map);

MapModelDao TakePredefinedMap(const MapPredefine& predefined, int seed);
