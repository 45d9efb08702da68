#pragma once

#include "packer/problems.h"
#include "sim/data/tables/configurator.h"

// Checks that the `custom_args` of each large enemy name what its variant needs.
void CheckLargeEnemies(const Configurator& tables, Problems& problems);
