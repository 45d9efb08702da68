#pragma once

#include "packer/problems.h"
#include "sim/data/localization.h"
#include "sim/data/tables/configurator.h"

// Checks the types and fields of all buffs, and the rows that they name.
void CheckBuffs(const Configurator& tables, Problems& problems);

// Checks that every buff has a text, and a value for each placeholder in that text.
void CheckBuffTexts(const Configurator& tables, const Localization& texts, Problems& problems);
