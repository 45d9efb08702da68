#pragma once

#include "online/backend/asset_messages.h"

// So many of an item, by its row in the table of items.
struct ItemData {
    int ItemId = 0;
    int ItemCount = 0;
    RECORD(ItemData, ItemId, ItemCount)
};
