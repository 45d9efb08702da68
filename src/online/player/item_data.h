#pragma once

#include "engine/record/record.h"

// So many of an item, by its row in the table of items.
struct ItemData {
    int ItemId = 0;
    int ItemCount = 0;
    RECORD(ItemData, ItemId, ItemCount)
};

// So many of an item that the player has just won.
struct RewardItemData {
    int Id = 0;
    int Count = 0;
    RECORD(RewardItemData, Id, Count)
};
