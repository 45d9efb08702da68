#pragma once

#include <string>

#include "engine/base/scope.h"
#include "engine/math/color.h"

class Configurator;
class Localization;
struct ItemConfig;

// What an item is called: for a card, its unit or building.
std::string NameOfItem(Scope& scope, int itemId);

// What there is to say about a card's unit or building; empty for all else.
std::string DescriptionOfItem(Scope& scope, int itemId);

// The building that a building's card is seen as: the first, where it is for several.
std::string BuildingOfCard(const Configurator& tables, const ItemConfig& card);

// The player had no copy of the card before he got the last `copies`.
bool IsNewCard(Scope& scope, int itemId, int copies = 0);

// The colour of a quality's name before a dark ground.
Color BrightQualityColor(int quality, float brightness = 1.3f);

// How long a treasure box takes to open, with the sign of a clock. Empty for all else.
using TimeFormat = std::string (*)(const Localization& texts, int seconds);
std::string OpeningTimeOf(Scope& scope, int itemId, TimeFormat format);
