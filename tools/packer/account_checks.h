#pragma once

#include <vector>

#include "packer/problems.h"

class Configurator;
class Localization;
struct SpriteEntry;

// Checks items, prices and progress: every reward exists, thresholds rise, and every reference has a target.
void CheckAccount(const Configurator& tables, Problems& problems);

// Checks that everything an account owns has its texts and icons.
void CheckAccountTexts(const Configurator& tables, const Localization& texts, Problems& problems);
void CheckAccountIcons(const Configurator& tables, const std::vector<SpriteEntry>& sprites, Problems& problems);
