#include "meta/screens/mall/commodity_texts.h"

#include <fmt/format.h>

#include "engine/text/rich_text.h"
#include "sim/data/localization.h"
#include "sim/data/rows/account_rows.h"
#include "sim/data/rows/reward_rows.h"
#include "sim/data/tables/configurator.h"

static std::string HeroKeyOf(const CommodityConfig& pack) { return pack.key.substr(pack.key.rfind('_') + 1); }

bool IsCoinPack(const CommodityConfig& commodity) { return commodity.key.starts_with("coin_pack"); }
bool IsHeroPack(const CommodityConfig& commodity) { return commodity.key.starts_with("hero_pack"); }

std::string NameOfCommodity(const Localization& texts, const CommodityConfig& commodity) {
    if (IsCoinPack(commodity))
        return texts.GetLocalizedStr("commodity_name_coin_pack", {std::to_string(commodity.coin)});
    if (!IsHeroPack(commodity)) return texts.GetLocalizedStr("commodity_name_" + commodity.key);
    return texts.GetLocalizedStr("commodity_name_hero_pack",
                                 {texts.GetLocalizedStr("hero_name_" + HeroKeyOf(commodity))});
}

std::string ShortDescriptionOf(const Localization& texts, const CommodityConfig& commodity) {
    return texts.GetLocalizedStr("commodity_desc_" + (IsCoinPack(commodity) ? "coin_pack" : commodity.key));
}

// A hero's friends also tell what it takes to win him over.
std::string LongDescriptionOf(const Localization& texts, const Configurator& tables, const CommodityConfig& commodity) {
    if (!IsHeroPack(commodity)) return texts.GetLocalizedStr("commodity_detail_desc_" + commodity.key);
    const HeroConfig* hero = tables.Get<HeroConfig>().Find(HeroKeyOf(commodity));
    return texts.GetLocalizedStr("commodity_desc_detail_" + commodity.key,
                                 {std::to_string(hero ? hero->unlock_min_count : 0),
                                  fmt::format("{}{}", Miscs::ToSpriteName("coin"), hero ? hero->unlock_coin : 0)});
}
