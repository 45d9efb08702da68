#pragma once

#include <functional>
#include <span>

#include "online/backend/asset_messages.h"
#include "online/backend/error_kind.h"
#include "sim/data/rows/account_rows.h"
#include "sim/data/rows/reward_rows.h"
#include "sim/data/tables/configurator.h"

// Changes a player's belongings and records the changes for the reply. Refuses a price that the player can't pay.
class AssetBook {
public:
    AssetBook(const Configurator& tables, UserAssets& assets, int64_t now)
        : _tables(tables), _assets(assets), _now(now) {}

    // Adds money, experience, cards, boxes or other items, depending on the item's type. The boxes get no slot.
    void Grant(int item, int64_t count);
    void Grant(std::span<const int> items, std::span<const int> counts);
    void Grant(const GeneralReward& reward) { Grant(reward.ItemList, reward.CountList); }

    // Puts a new box into a free slot. Returns false if no slot is free.
    bool GrantBoxIntoSlot(int item, int starCount);

    bool Has(int item) const;          // Always false for cards, boxes and money.
    bool NeedsCopies(int card) const;  // Also true if the player lacks the card.
    void Pay(PayType money, int price);
    void TakeItem(int item, int64_t count);
    void TakeBox(Guid id);
    void ChangeCard(const UserCard& card);

    void ChangeDifficulty(int difficulty, int level, int stars);

    UserAssetsChange Change() const;

    std::function<void(int gained)> onBattlePassExp;

private:
    void GrantCard(int card, int64_t copies);
    void GrantBoxes(int item, int64_t count);
    void GrantItem(int item, int64_t count);
    void GrantCurrency(MoneyType currency, int64_t amount);

    // Opens the difficulty and all lower ones. Ignores a difficulty that is not in the table.
    void OpenDifficulty(int difficulty);
    void GainExperience(int gained);

    const Configurator& _tables;
    UserAssets& _assets;
    const int64_t _now;
    UserAssetsChange _change;
};
