#include "meta/screens/mall/commodity_texts.h"

#include <fmt/format.h>

#include "engine/base/scope.h"
#include "engine/text/rich_text.h"
#include "online/player/assets/game_payment_manager.h"
#include "online/player/match_player.h"
#include "sim/data/localization.h"
#include "sim/data/lookups/card_lookups.h"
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

std::string LongDescriptionOf(const Localization& texts, const Configurator& tables, const CommodityConfig& commodity) {
    if (!IsHeroPack(commodity)) return texts.GetLocalizedStr("commodity_detail_desc_" + commodity.key);
    const HeroConfig* hero = tables.Get<HeroConfig>().Find(HeroKeyOf(commodity));
    return texts.GetLocalizedStr("commodity_desc_detail_" + commodity.key,
                                 {std::to_string(hero ? hero->unlock_min_count : 0),
                                  fmt::format("{}{}", Miscs::ToSpriteName("coin"), hero ? hero->unlock_coin : 0)});
}

std::string WarningOfUselessCopies(Scope& scope, int itemId) {
    const auto& tables = scope.Need<Configurator>();
    const auto* assets = PlayerScope(scope).Find<GamePaymentManager>();
    const ItemConfig* item = tables.Get<ItemConfig>().At(itemId);
    const TreasureBoxConfig* box = tables.Get<TreasureBoxConfig>().At(itemId);
    std::vector<const ItemConfig*> cards;
    if (item && item->IsCard()) cards = {item};
    if (box) cards = GetCardsOfBox(tables, *box);
    bool isAtTheTop = false;
    for (const ItemConfig* card : cards) {
        const std::optional<UserCardItemData> owned = assets ? assets->GetUserCardById(card->id) : std::nullopt;
        if (!owned || NeedsCopies(tables, *owned)) return "";
        isAtTheTop = !box && GetUpgradeNeedExpAndCoin(tables, *owned).exp < 0;
    }
    if (cards.empty()) return "";
    return scope.Need<Localization>().Translate(isAtTheTop ? "已是最高等级，更多同名卡牌没有用处。"
                                                           : "已有足够的同名卡牌，更多的没有用处。");
}
