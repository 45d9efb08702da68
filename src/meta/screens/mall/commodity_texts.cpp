#include "meta/screens/mall/commodity_texts.h"

#include "sim/data/localization.h"
#include "sim/data/rows/reward_rows.h"

bool IsCoinPack(const CommodityConfig& commodity) { return commodity.key.starts_with("coin_pack"); }
bool IsHeroPack(const CommodityConfig& commodity) { return commodity.key.starts_with("hero_pack"); }

std::string NameOfCommodity(const Localization& texts, const CommodityConfig& commodity) {
    if (IsCoinPack(commodity))
        return texts.GetLocalizedStr("commodity_name_coin_pack", {std::to_string(commodity.coin)});
    if (!IsHeroPack(commodity)) return texts.GetLocalizedStr("commodity_name_" + commodity.key);
    const std::string hero = commodity.key.substr(commodity.key.rfind('_') + 1);
    return texts.GetLocalizedStr("commodity_name_hero_pack", {texts.GetLocalizedStr("hero_name_" + hero)});
}

std::string ShortDescriptionOf(const Localization& texts, const CommodityConfig& commodity) {
    return texts.GetLocalizedStr("commodity_desc_" + (IsCoinPack(commodity) ? "coin_pack" : commodity.key));
}

std::string LongDescriptionOf(const Localization& texts, const CommodityConfig& commodity) {
    return texts.GetLocalizedStr((IsHeroPack(commodity) ? "commodity_desc_detail_" : "commodity_detail_desc_") +
                                 commodity.key);
}
