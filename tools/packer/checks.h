#pragma once

#include "packer/problems.h"
#include "sim/data/localization.h"
#include "sim/data/tables/configurator.h"

// Checks rules that concern several rows or tables. Without these checks, a mistake would show only in a match.
void CheckTables(const Configurator& tables, Problems& problems);

// Checks that the texts exist which the game looks up for the rows of tables, such as names and descriptions.
void CheckTexts(const Configurator& tables, const Localization& texts, Problems& problems);
