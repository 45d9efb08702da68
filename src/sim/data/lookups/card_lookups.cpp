/*
 * Works out what the next levels of a card cost, and which cards belong to a box. An item id leads
 * to the item's row, whose `detailed_key` selects the rows of the card. The upgrade checks get
 * their costs from NeedFromLevel, which hides that fight cards have a row per level and building
 * cards have lists per level.
 */
#include "sim/data/lookups/card_lookups.h"

#include <algorithm>
#include <climits>

namespace {

CardUpgradeNeed NeedFromLevel(const Configurator& tables, const CardItemData& card, int level) {
    const ItemConfig* item = tables.Get<ItemConfig>().At(card.ItemId);
    if (!item) return {};
    if (item->IsFightCard()) {
        const FightCardConfig* row = GetFightCardConfigByLevel(tables, item->detailed_key, level);
        return row && !row->IsMaxLevel() ? CardUpgradeNeed{row->upgrade_need_exp, row->upgrade_need_coin}
                                         : CardUpgradeNeed();
    }
    const BuildingCardConfig* row = GetBuildingCardConfig(tables, card.ItemId);
    // The last entry has no next level, so it is not a cost: a list of 3 entries gives needs for
    // levels 0 and 1 only. `level_coin_list` must cover the same levels.
    if (!row || level < 0 || level + 1 >= int(row->level_exp_list.size())) return {};
    return {row->level_exp_list[size_t(level)], row->level_coin_list[size_t(level)]};
}

}  // namespace

// Counts down over the rows with this key in table order, so they must be sorted by level. With 3
// rows, level 1 stops at the second, while level 5 runs out and keeps the third.
const FightCardConfig* GetCurrentFightCardConfig(const Configurator& tables, std::string_view key, int level) {
    const FightCardConfig* reached = nullptr;
    for (const FightCardConfig& row : tables.Get<FightCardConfig>()) {
        if (row.key != key) continue;
        reached = &row;
        if (level-- <= 0) break;
    }
    return reached;
}

const FightCardConfig* GetFightCardConfigByLevel(const Configurator& tables, std::string_view key, int level) {
    for (const FightCardConfig& row : tables.Get<FightCardConfig>()) {
        if (row.key == key && level-- == 0) return &row;
    }
    return nullptr;
}

const BuildingCardConfig* GetBuildingCardConfig(const Configurator& tables, int itemId) {
    const ItemConfig* item = tables.Get<ItemConfig>().At(itemId);
    return item && item->type == ItemType::BuildingCard ? tables.Get<BuildingCardConfig>().Find(item->detailed_key)
                                                        : nullptr;
}

CardUpgradeNeed GetUpgradeNeedExpAndCoin(const Configurator& tables, const CardItemData& card) {
    return NeedFromLevel(tables, card, card.Level);
}

bool CanUpgrade(const Configurator& tables, const CardItemData& card, int coins) {
    const CardUpgradeNeed need = GetUpgradeNeedExpAndCoin(tables, card);
    // A card without experience cannot be upgraded, even if the need is 0.
    return card.Exp > 0 && need.exp >= 0 && card.Exp >= need.exp && coins >= need.coin;
}

OneKeyUpgrade GetOneKeyUpgrade(const Configurator& tables, const CardItemData& card, int coins) {
    OneKeyUpgrade upgrade;
    while (true) {
        const CardUpgradeNeed need = NeedFromLevel(tables, card, card.Level + upgrade.levels);
        // Costs add up from the current level. With needs of 10 and 20, a card with 25 experience
        // stops after one level, because two take 30.
        if (need.exp < 0 || card.Exp < upgrade.exp + need.exp || coins < upgrade.coin + need.coin) return upgrade;
        upgrade = {upgrade.levels + 1, upgrade.exp + need.exp, upgrade.coin + need.coin};
    }
}

bool NeedsCopies(const Configurator& tables, const CardItemData& card) {
    // Unlimited coins leave experience as the only limit.
    const int highest = card.Level + GetOneKeyUpgrade(tables, card, INT_MAX).levels;
    return GetUpgradeNeedExpAndCoin(tables, {card.ItemId, highest}).exp >= 0;
}

std::vector<const ItemConfig*> GetCardsOfBox(const Configurator& tables, const TreasureBoxConfig& box) {
    std::vector<const ItemConfig*> cards;
    for (const ItemConfig& item : tables.Get<ItemConfig>()) {
        const bool fits = box.box_type == TreasureBoxType::FightCard      ? item.IsFightCard()
                          : box.box_type == TreasureBoxType::BuildingCard ? item.type == ItemType::BuildingCard
                          : box.box_type == TreasureBoxType::AllCard
                              ? item.IsCard()
                              : std::ranges::find(box.fixed_card_pool, item.id) != box.fixed_card_pool.end();
        if (fits) cards.push_back(&item);
    }
    return cards;
}
