#pragma once

#include "sim/data/tables/configurator.h"
#include "sim/map/map_model_dao.h"

MapModelDao MakeNewMap(const Configurator& tables, int generatorIndex, int seed);

MapModelDao TakePredefinedMap(const MapPredefine& predefined, int seed);
