#include "online/player/assets/item_data.h"

#include <algorithm>
#include <array>

#include "sim/core/consts.h"
#include "sim/data/localization.h"
#include "sim/data/rows/account_rows.h"

ItemData UserItemParser::ToItemData(const UserItem& item) { return {item.ItemId, item.ItemCount}; }

UserCardItemData UserItemParser::ToCardItemData(const UserCard& card) {
    constexpr int MostLevels = 1000;  // More than in any table. Calculations with levels rely on this limit.
    return {{card.CardId, std::clamp(card.CardLevel, 0, MostLevels), card.CardExp}, 1, card.Timestamp};
}

TreasureBoxItemData UserItemParser::ToTreasureBoxItemData(const UserTreasureBox& box) {
    return {{box.ItemId, 1}, box.Id, box.OpenTime, box.SlotIndex, box.StarCount};
}

std::string GetCardName(const Localization& texts, const Configurator& tables, int itemId) {
    const ItemConfig* item = tables.Get<ItemConfig>().At(itemId);
    if (!item || !item->IsCard()) return "";
    const std::string& key = item->detailed_key;
    return item->type == ItemType::SoldierCard ? texts.GetSoldierNameBykey(key) : texts.GetBuildingNameByKey(key);
}

int GetShowingLevel(const Configurator& tables, const UserCardItemData& card) {
    using namespace Consts;
    constexpr std::array FightCards{1, FightCardBaseLevel1, FightCardBaseLevel2, FightCardBaseLevel3};
    constexpr std::array BuildingCards{1, BuildingCardBaseLevel1, BuildingCardBaseLevel2, BuildingCardBaseLevel3};

    const ItemConfig* item = tables.Get<ItemConfig>().At(card.ItemId);
    if (!item || card.ItemCount < 1) return 0;
    return card.Level + (item->type == ItemType::BuildingCard ? BuildingCards : FightCards).at(size_t(item->quality));
}
