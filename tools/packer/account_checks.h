#pragma once

#include <vector>

#include "packer/problems.h"

class Configurator;
class Localization;
struct SpriteEntry;

// Checks the tables behind an account, such as cards and rewards.
void CheckAccount(const Configurator& tables, Problems& problems);

// Check the texts and icons of the menu, such as those of items and heroes.
void CheckAccountTexts(const Configurator& tables, const Localization& texts, Problems& problems);
void CheckAccountIcons(const Configurator& tables, const std::vector<SpriteEntry>& sprites, Problems& problems);
