#pragma once

#include <string>

class Configurator;
class Localization;
class Scope;
struct CommodityConfig;

// The commodity's key tells whether it is a coin pack, a hero pack or a box. A box's model has the same key.
bool IsCoinPack(const CommodityConfig& commodity);
bool IsHeroPack(const CommodityConfig& commodity);

std::string NameOfCommodity(const Localization& texts, const CommodityConfig& commodity);
std::string ShortDescriptionOf(const Localization& texts, const CommodityConfig& commodity);
std::string LongDescriptionOf(const Localization& texts, const Configurator& tables, const CommodityConfig& commodity);

// Returns a warning if the player needs no more copies of a card, or of any card in a box. Otherwise empty.
std::string WarningOfUselessCopies(Scope& scope, int itemId);
