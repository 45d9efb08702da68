#pragma once

#include <string>

#include "online/backend/asset_messages.h"
#include "sim/core/match_setup.h"
#include "sim/data/tables/configurator.h"

class Localization;

// An amount of an item from the table of items.
struct ItemData {
    int ItemId = 0;
    int ItemCount = 0;
    RECORD(ItemData, ItemId, ItemCount)
};

// A card and how far the player has developed it. ItemCount is 0 if he does not own the card.
struct UserCardItemData : CardItemData {
    int ItemCount = 1;
    int64_t Timestamp = 0;  // When the player got it, in Unix seconds; 0 if he had it from the start.
};

struct TreasureBoxItemData : ItemData {
    Guid Id;                // Identifies this single box.
    int64_t OpenTime = -1;  // When unlocking began, in Unix seconds, or -1.
    int SlotIndex = -1;     // Negative if the box is in no slot.
    int StarCount = -1;

    bool IsUnlocking() const { return OpenTime > 0; }
};

// The id of the entry "Cards" in the list of a treasure box's contents.
inline constexpr int CardItemID = -4;

namespace UserItemParser {

ItemData ToItemData(const UserItem& item);
UserCardItemData ToCardItemData(const UserCard& card);
TreasureBoxItemData ToTreasureBoxItemData(const UserTreasureBox& box);

}  // namespace UserItemParser

// The name of the unit or building that the card is for.
std::string GetCardName(const Localization& texts, const Configurator& tables, int itemId);

// The level that the player sees. Rarer cards start higher. 0 for a card that he does not own.
int GetShowingLevel(const Configurator& tables, const UserCardItemData& card);
