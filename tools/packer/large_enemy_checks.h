#pragma once

#include "packer/problems.h"
#include "sim/data/tables/configurator.h"

// Checks that each large enemy has valid `custom_args` for its variant.
void CheckLargeEnemies(const Configurator& tables, Problems& problems);
