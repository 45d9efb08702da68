#pragma once

#include "packer/problems.h"
#include "sim/data/localization.h"
#include "sim/data/tables/configurator.h"

// Buffs of a known kind, with the fields that it reads, for units, tags and rows that there are.
void CheckBuffs(const Configurator& tables, Problems& problems);

// Every buff has a text, and a field for each of its placeholders.
void CheckBuffTexts(const Configurator& tables, const Localization& texts, Problems& problems);
