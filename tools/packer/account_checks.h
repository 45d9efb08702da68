#pragma once

#include <vector>

#include "packer/problems.h"

class Configurator;
class Localization;
struct SpriteEntry;

// What an account owns, buys and reaches: rewards that can be had, thresholds that rise, and nothing that leads
// nowhere.
void CheckAccount(const Configurator& tables, Problems& problems);

// The texts and icons by which the screens show what an account owns.
void CheckAccountTexts(const Configurator& tables, const Localization& texts, Problems& problems);
void CheckAccountIcons(const Configurator& tables, const std::vector<SpriteEntry>& sprites, Problems& problems);
