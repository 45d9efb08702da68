#pragma once

#include <string>

#include "engine/base/scope.h"
#include "engine/math/color.h"

class Configurator;
class Localization;
struct ItemConfig;

// An item's name; for a card, that of its unit or building.
std::string NameOfItem(Scope& scope, int itemId);

// The description of a card's unit or building; empty for other items.
std::string DescriptionOfItem(Scope& scope, int itemId);

// Returns the key of the first building that a building card represents.
std::string BuildingOfCard(const Configurator& tables, const ItemConfig& card);

// Whether the player had no copy of the card before he got the last `copies`.
bool IsNewCard(Scope& scope, int itemId, int copies = 0);

// The colour of a quality's name on a dark background.
Color BrightQualityColor(int quality, float brightness = 1.3f);

using TimeFormat = std::string (*)(const Localization& texts, int seconds);
// How long a treasure box takes to open, with a clock icon. Empty for other items.
std::string OpeningTimeOf(Scope& scope, int itemId, TimeFormat format);
