#pragma once

#include "packer/problems.h"
#include "sim/data/localization.h"
#include "sim/data/tables/configurator.h"

// Checks the rules of the tables, for example that no key appears twice.
void CheckTables(const Configurator& tables, Problems& problems);

// Checks that the rows of tables have their texts, such as names and descriptions.
void CheckTexts(const Configurator& tables, const Localization& texts, Problems& problems);
