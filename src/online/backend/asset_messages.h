#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "engine/record/wire_json.h"

// What a player owns, and how the backend tells of changes to it. Its JSON is BackendJson, where no member is required.

// So many of one item, by its row in the table of items.
struct UserItem {
    int64_t PlayerId = 0;
    int ItemId = 0;
    int ItemCount = 0;
    RECORD(UserItem, PlayerId, ItemId, ItemCount)
};

struct UserCard {
    int64_t PlayerId = 0;
    int CardId = 0;  // Its item.
    int CardLevel = 0;
    int CardExp = 0;
    int64_t Timestamp = 0;  // When he got it, in Unix seconds.
    RECORD(UserCard, PlayerId, CardId, CardLevel, CardExp, Timestamp)
};

struct UserTreasureBox {
    Guid Id;  // Of this one box.
    int64_t PlayerId = 0;
    int ItemId = 0;
    int64_t OpenTime = -1;  // When its unlocking began, in Unix seconds; -1 before.
    int SlotIndex = -1;     // -1: it lies in no slot.
    int StarCount = -1;
    RECORD(UserTreasureBox, Id, PlayerId, ItemId, OpenTime, SlotIndex, StarCount)
};

struct UserAssets {
    int64_t PlayerId = 0;
    int CoinCount = 0;
    int DiamondCount = 0;
    int LevelScore = 0;  // Experience within the level.
    int Level = 0;
    int64_t RewardStatus = 0;  // As in UserLevelInfoReply.
    int TicketCount = 0;
    int64_t TicketTimestamp = 0;        // The next ticket counts from here.
    std::vector<int> Heroes;            // Their ids.
    std::vector<int> DifficultyLevels;  // The highest unlocked level of each unlocked difficulty.
    std::vector<int> DifficultyStars;   // Wins at that level.
    std::vector<UserItem> UserItems;    // Other than those below.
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

// What a player owns after a call that changed it. The four numbers are totals, and always all there.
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

// Items and, in the same order, how many of each.
struct GeneralReward {
    std::vector<int> ItemList, CountList;
    RECORD(GeneralReward, ItemList, CountList)
};

// So many of an item that the player has just won.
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
