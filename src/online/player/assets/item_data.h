#pragma once

#include <string>

#include "online/backend/asset_messages.h"
#include "sim/core/match_setup.h"
#include "sim/data/tables/configurator.h"

class Localization;

// So many of an item, by its row in the table of items.
struct ItemData {
    int ItemId = 0;
    int ItemCount = 0;
    RECORD(ItemData, ItemId, ItemCount)
};

// A card of the player's. With an ItemCount of 0 it is one that he does not own yet.
struct UserCardItemData : CardItemData {
    int ItemCount = 1;
    int64_t Timestamp = 0;  // When he got it, in Unix seconds.
};

struct TreasureBoxItemData : ItemData {
    Guid Id;                // Of this one box.
    int64_t OpenTime = -1;  // When its unlocking began, in Unix seconds; -1 before.
    int SlotIndex = -1;     // Negative: it lies in no slot.
    int StarCount = -1;

    bool IsUnlocking() const { return OpenTime > 0; }
};

// Rewards show all their cards together as this item.
inline constexpr int CardItemID = -4;

namespace UserItemParser {

ItemData ToItemData(const UserItem& item);
UserCardItemData ToCardItemData(const UserCard& card);
TreasureBoxItemData ToTreasureBoxItemData(const UserTreasureBox& box);

}  // namespace UserItemParser

// The name of the unit or building that the card is for.
std::string GetCardName(const Localization& texts, const Configurator& tables, int itemId);

// The level as the player sees it: better cards begin higher. 0 for one that he does not own.
int GetShowingLevel(const Configurator& tables, const UserCardItemData& card);
