#pragma once

#include <string>

class Configurator;
class Localization;
class Scope;
struct CommodityConfig;

// A commodity is a coin pack, a hero pack, or a box whose model has the commodity's key. The key tells which.
bool IsCoinPack(const CommodityConfig& commodity);
bool IsHeroPack(const CommodityConfig& commodity);

std::string NameOfCommodity(const Localization& texts, const CommodityConfig& commodity);
std::string ShortDescriptionOf(const Localization& texts, const CommodityConfig& commodity);
std::string LongDescriptionOf(const Localization& texts, const Configurator& tables, const CommodityConfig& commodity);

// Says that the player needs no more copies of a card, or of any card in a box. Empty if some are still of use.
std::string WarningOfUselessCopies(Scope& scope, int itemId);
