#pragma once

#include <functional>
#include <span>

#include "online/backend/asset_messages.h"
#include "online/backend/error_kind.h"
#include "sim/data/rows/account_rows.h"
#include "sim/data/rows/reward_rows.h"
#include "sim/data/tables/configurator.h"

// Changes what a player owns, and keeps account of it for the reply. No total falls below 0 or overflows: what cannot
// be paid is refused.
class AssetBook {
public:
    AssetBook(const Configurator& tables, UserAssets& assets, int64_t now)
        : _tables(tables), _assets(assets), _now(now) {}

    // By the item's type: money, experience, a card, a box without a slot, or a thing in the bag.
    void Grant(int item, int64_t count);
    void Grant(std::span<const int> items, std::span<const int> counts);
    void Grant(const GeneralReward& reward) { Grant(reward.ItemList, reward.CountList); }

    // For a match's box. False when no slot is free.
    bool GrantBoxIntoSlot(int item, int starCount);

    bool Has(int item) const;          // In the bag.
    bool NeedsCopies(int card) const;  // True also for a card that the player lacks.
    void Pay(PayType money, int price);
    void TakeItem(int item, int64_t count);
    void TakeBox(Guid id);
    void ChangeCard(const UserCard& card);

    void ChangeDifficulty(int difficulty, int level, int stars);

    UserAssetsChange Change() const;

    // Where experience for the passes goes.
    std::function<void(int gained)> onBattlePassExp;

private:
    // Does nothing when it is open already, or not in the table.
    void OpenDifficulty(int difficulty);
    void GainExperience(int gained);

    const Configurator& _tables;
    UserAssets& _assets;
    const int64_t _now;
    UserAssetsChange _change;
};
