#pragma once

#include "packer/problems.h"
#include "sim/data/localization.h"
#include "sim/data/tables/configurator.h"

// Checks that each buff has a known type and the fields that this type reads, and that its units, tags and rows exist.
void CheckBuffs(const Configurator& tables, Problems& problems);

// Checks that every buff has a text, and a field for each placeholder in it.
void CheckBuffTexts(const Configurator& tables, const Localization& texts, Problems& problems);
