#pragma once

#include <string>

class Configurator;
class Localization;
class Scope;
struct CommodityConfig;

bool IsCoinPack(const CommodityConfig& commodity);
bool IsHeroPack(const CommodityConfig& commodity);

std::string NameOfCommodity(const Localization& texts, const CommodityConfig& commodity);
std::string ShortDescriptionOf(const Localization& texts, const CommodityConfig& commodity);
std::string LongDescriptionOf(const Localization& texts, const Configurator& tables, const CommodityConfig& commodity);

// A warning if the player needs no more copies of the item's cards, otherwise empty.
std::string WarningOfUselessCopies(Scope& scope, int itemId);
