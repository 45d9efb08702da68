#pragma once

#include "packer/problems.h"
#include "sim/data/localization.h"
#include "sim/data/tables/configurator.h"

// Checks the rules between tables, which would otherwise show only in a match.
void CheckTables(const Configurator& tables, Problems& problems);

// Checks that everything with a name has it in both languages.
void CheckTexts(const Configurator& tables, const Localization& texts, Problems& problems);
