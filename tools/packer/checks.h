#pragma once

#include "packer/problems.h"
#include "sim/data/localization.h"
#include "sim/data/tables/configurator.h"

// What must hold between the tables, and would only show in a match.
void CheckTables(const Configurator& tables, Problems& problems);

// Whatever has a name must have it in both languages.
void CheckTexts(const Configurator& tables, const Localization& texts, Problems& problems);
