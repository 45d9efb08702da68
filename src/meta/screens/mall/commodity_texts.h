#pragma once

#include <string>

class Configurator;
class Localization;
class Scope;
struct CommodityConfig;

// A commodity's key says what it is: a purse of coins, a hero's friends, or else a box whose model has that key.
bool IsCoinPack(const CommodityConfig& commodity);
bool IsHeroPack(const CommodityConfig& commodity);

std::string NameOfCommodity(const Localization& texts, const CommodityConfig& commodity);
std::string ShortDescriptionOf(const Localization& texts, const CommodityConfig& commodity);
std::string LongDescriptionOf(const Localization& texts, const Configurator& tables, const CommodityConfig& commodity);

// Says that the player needs no more copies of a card, or of any card in a box. Empty if some are still of use.
std::string WarningOfUselessCopies(Scope& scope, int itemId);
