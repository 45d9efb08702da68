#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "engine/record/wire_json.h"

// Messages about a player's belongings.

// How many of an item the player has. ItemId is the item's id in the table of items.
struct UserItem {
    int64_t PlayerId = 0;
    int ItemId = 0;
    int ItemCount = 0;
    RECORD(UserItem, PlayerId, ItemId, ItemCount)
};

struct UserCard {
    int64_t PlayerId = 0;
    int CardId = 0;  // The card's id in the table of items.
    int CardLevel = 0;
    int CardExp = 0;
    int64_t Timestamp = 0;  // When the player got the card, in Unix seconds; 0 if he had it from the start.
    RECORD(UserCard, PlayerId, CardId, CardLevel, CardExp, Timestamp)
};

struct UserTreasureBox {
    Guid Id;  // Different for each box.
    int64_t PlayerId = 0;
    int ItemId = 0;
    int64_t OpenTime = -1;  // When unlocking began, in Unix seconds; -1 before.
    int SlotIndex = -1;     // -1 if the box is in no slot.
    int StarCount = -1;
    RECORD(UserTreasureBox, Id, PlayerId, ItemId, OpenTime, SlotIndex, StarCount)
};

struct UserAssets {
    int64_t PlayerId = 0;
    int CoinCount = 0;
    int DiamondCount = 0;
    int LevelScore = 0;  // Experience gained since the level was reached.
    int Level = 0;
    int64_t RewardStatus = 0;  // Bit n: the reward of level n has been claimed.
    int TicketCount = 0;
    int64_t TicketTimestamp = 0;        // When the wait for the next ticket began.
    std::vector<int> Heroes;            // The heroes' ids.
    std::vector<int> DifficultyLevels;  // The highest unlocked level of each unlocked difficulty.
    std::vector<int> DifficultyStars;   // The player's stars at each of those levels.
    std::vector<UserItem> UserItems;    // All items except cards, treasure boxes and money.
    std::vector<UserCard> UserCards;
    std::vector<UserTreasureBox> UserTreasureBoxes;
    RECORD(UserAssets, PlayerId, CoinCount, DiamondCount, LevelScore, Level, RewardStatus, TicketCount, TicketTimestamp,
           Heroes, DifficultyLevels, DifficultyStars, UserItems, UserCards, UserTreasureBoxes)
};

struct DifficultyChange {
    int Difficulty = 0;
    int Level = 0;
    int Star = 0;
    RECORD(DifficultyChange, Difficulty, Level, Star)
};

struct ItemChange {
    std::vector<UserItem> AddList, ModifyList;
    std::vector<int> RemoveList;  // Ids of items.
    RECORD(ItemChange, AddList, ModifyList, RemoveList)
};

struct CardChange {
    std::vector<UserCard> AddList, ModifyList;
    RECORD(CardChange, AddList, ModifyList)
};

struct TreasureBoxChange {
    std::vector<UserTreasureBox> AddList;
    std::vector<Guid> RemoveList;
    RECORD(TreasureBoxChange, AddList, RemoveList)
};

// How a call changed a player's belongings. The first four fields always hold the current values.
struct UserAssetsChange {
    int NewCoin = 0;
    int NewDiamond = 0;
    int LevelScore = 0;
    int Level = 0;
    std::vector<::DifficultyChange> DifficultyChanges;
    std::optional<::ItemChange> ItemChange;
    std::optional<::CardChange> CardChange;
    std::optional<::TreasureBoxChange> TreasureBoxChange;
    RECORD(UserAssetsChange, NewCoin, NewDiamond, LevelScore, Level, DifficultyChanges, ItemChange, CardChange,
           TreasureBoxChange)
};

// The ids of the rewarded items, and the number of each item. Both lists have the same order.
struct GeneralReward {
    std::vector<int> ItemList, CountList;
    RECORD(GeneralReward, ItemList, CountList)
};

struct RewardItemData {
    int Id = 0;
    int Count = 0;
    RECORD(RewardItemData, Id, Count)
};

struct TakeRewardResult {
    std::optional<UserAssetsChange> AssetsChange;
    std::optional<GeneralReward> Reward;
    RECORD(TakeRewardResult, AssetsChange, Reward)
};
