#pragma once

#include "packer/problems.h"
#include "sim/data/configurator.h"

// Buffs of a known kind, with the fields that it reads, for units, tags and rows that there are.
void CheckBuffs(const Configurator& tables, Problems& problems);
