#include "server/backend/asset_book.h"

#include <algorithm>
#include <climits>

#include "server/calls/refusal.h"
#include "sim/data/lookups/account_rules.h"
#include "sim/data/lookups/card_lookups.h"
#include "sim/data/rows/progress_rows.h"

namespace {

int Sum(int total, int64_t gained) { return int(std::clamp<int64_t>(total + gained, 0, INT_MAX)); }

// Replaces the entry with the same id, or adds a new one.
template <typename Entry, typename Id>
void Note(std::vector<Entry>& list, const Entry& entry, Id Entry::*id) {
    const auto known = std::ranges::find(list, entry.*id, id);
    known == list.end() ? list.push_back(entry) : void(*known = entry);
}

template <typename Entry, typename Id>
Entry* FindEntry(std::vector<Entry>& list, Id Entry::*id, const Id& wanted) {
    const auto found = std::ranges::find(list, wanted, id);
    return found == list.end() ? nullptr : &*found;
}

// Notes that the player now has more of `entry`. If this change has added the entry, it stays in AddList.
template <typename Change, typename Entry, typename Id>
void NoteGrowth(Change& change, const Entry& entry, Id Entry::*id) {
    if (Entry* added = FindEntry(change.AddList, id, entry.*id)) {
        *added = entry;
    } else {
        Note(change.ModifyList, entry, id);
    }
}

}  // namespace

void AssetBook::Grant(int item, int64_t count) {
    const ItemConfig* row = _tables.Get<ItemConfig>().At(item);
    if (!row || count <= 0) return;
    if (row->IsCard()) {
        GrantCard(item, count);
    } else if (row->type == ItemType::TreasureBox) {
        GrantBoxes(item, count);
    } else if (row->type == ItemType::Currency) {
        GrantCurrency(MoneyType(item), count);
    } else {
        GrantItem(item, count);
    }
}

void AssetBook::GrantCard(int card, int64_t copies) {
    CardChange& change = _change.CardChange ? *_change.CardChange : _change.CardChange.emplace();
    if (UserCard* owned = FindEntry(_assets.UserCards, &UserCard::CardId, card)) {
        owned->CardExp = Sum(owned->CardExp, copies);
        NoteGrowth(change, *owned, &UserCard::CardId);
    } else {
        _assets.UserCards.push_back({_assets.PlayerId, card, 0, Sum(0, copies), _now});
        change.AddList.push_back(_assets.UserCards.back());
    }
}

void AssetBook::GrantBoxes(int item, int64_t count) {
    constexpr int64_t MostAtOnce = 100;
    if (!_change.TreasureBoxChange) _change.TreasureBoxChange.emplace();
    for (int64_t box = 0; box < std::min(count, MostAtOnce); ++box) {
        _assets.UserTreasureBoxes.push_back({.Id = Guid::NewGuid(), .PlayerId = _assets.PlayerId, .ItemId = item});
        _change.TreasureBoxChange->AddList.push_back(_assets.UserTreasureBoxes.back());
    }
}

void AssetBook::GrantItem(int item, int64_t count) {
    ItemChange& change = _change.ItemChange ? *_change.ItemChange : _change.ItemChange.emplace();
    if (UserItem* owned = FindEntry(_assets.UserItems, &UserItem::ItemId, item)) {
        owned->ItemCount = Sum(owned->ItemCount, count);
        NoteGrowth(change, *owned, &UserItem::ItemId);
    } else {
        _assets.UserItems.push_back({_assets.PlayerId, item, Sum(0, count)});
        change.AddList.push_back(_assets.UserItems.back());
    }
}

void AssetBook::GrantCurrency(MoneyType currency, int64_t amount) {
    switch (currency) {
        case MoneyType::Diamond:
            _assets.DiamondCount = Sum(_assets.DiamondCount, amount);
            break;
        case MoneyType::Coin:
            _assets.CoinCount = Sum(_assets.CoinCount, amount);
            break;
        case MoneyType::Exp:
            GainExperience(Sum(0, amount));
            break;
        case MoneyType::BattlePassExp:
            if (onBattlePassExp) onBattlePassExp(Sum(0, amount));
            break;
    }
}

void AssetBook::Grant(std::span<const int> items, std::span<const int> counts) {
    for (size_t place = 0; place < std::min(items.size(), counts.size()); ++place) Grant(items[place], counts[place]);
}

bool AssetBook::GrantBoxIntoSlot(int item, int starCount) {
    for (int slot = 0; slot < _tables.GetParameters().TREASURE_BOX_SLOT_COUNT; ++slot) {
        if (FindEntry(_assets.UserTreasureBoxes, &UserTreasureBox::SlotIndex, slot)) continue;
        _assets.UserTreasureBoxes.push_back({Guid::NewGuid(), _assets.PlayerId, item, -1, slot, starCount});
        if (!_change.TreasureBoxChange) _change.TreasureBoxChange.emplace();
        _change.TreasureBoxChange->AddList.push_back(_assets.UserTreasureBoxes.back());
        return true;
    }
    return false;
}

// Adds experience, and opens every difficulty that the player's new level or a lower one unlocks.
void AssetBook::GainExperience(int gained) {
    const UserLevel level = AddLevelScore(_tables, {_assets.Level, _assets.LevelScore}, gained);
    _assets.Level = level.level;
    _assets.LevelScore = level.score;
    for (int reached = 1; reached <= level.level; ++reached) {
        const UserLevelConfig* row = _tables.Get<UserLevelConfig>().At(reached);
        if (row && row->unlock_difficulty >= 0) OpenDifficulty(row->unlock_difficulty);
    }
}

void AssetBook::Pay(PayType money, int price) {
    int& purse = money == PayType::Coin ? _assets.CoinCount : _assets.DiamondCount;
    if (price < 0 || purse < price)
        throw Refusal(money == PayType::Coin ? ErrorKind::COIN_NOT_ENOUGH : ErrorKind::DIAMOND_NOT_ENOUGH,
                      "the purse is too light");
    purse -= price;
}

bool AssetBook::Has(int item) const { return FindEntry(_assets.UserItems, &UserItem::ItemId, item); }

bool AssetBook::NeedsCopies(int card) const {
    const UserCard* owned = FindEntry(_assets.UserCards, &UserCard::CardId, card);
    return !owned || ::NeedsCopies(_tables, {owned->CardId, owned->CardLevel, owned->CardExp});
}

void AssetBook::TakeItem(int item, int64_t count) {
    UserItem* owned = FindEntry(_assets.UserItems, &UserItem::ItemId, item);
    if (count <= 0) throw Refusal(ErrorKind::INVALID_ARGUMENT, "a count must be above 0");
    if (!owned || owned->ItemCount < count) throw Refusal(ErrorKind::ITEM_NOT_ENOUGH, "there are not so many");
    if (!_change.ItemChange) _change.ItemChange.emplace();
    owned->ItemCount -= int(count);
    if (owned->ItemCount > 0) return Note(_change.ItemChange->ModifyList, *owned, &UserItem::ItemId);
    _change.ItemChange->RemoveList.push_back(item);
    std::erase_if(_assets.UserItems, [&](const UserItem& other) { return other.ItemId == item; });
}

void AssetBook::TakeBox(Guid id) {
    std::erase_if(_assets.UserTreasureBoxes, [&](const UserTreasureBox& box) { return box.Id == id; });
    if (!_change.TreasureBoxChange) _change.TreasureBoxChange.emplace();
    _change.TreasureBoxChange->RemoveList.push_back(id);
}

void AssetBook::ChangeCard(const UserCard& card) {
    *FindEntry(_assets.UserCards, &UserCard::CardId, card.CardId) = card;
    if (!_change.CardChange) _change.CardChange.emplace();
    Note(_change.CardChange->ModifyList, card, &UserCard::CardId);
}

void AssetBook::OpenDifficulty(int difficulty) {
    if (!_tables.Get<DifficultyConfig>().At(difficulty)) return;
    while (int(_assets.DifficultyLevels.size()) <= difficulty)
        ChangeDifficulty(int(_assets.DifficultyLevels.size()), 0, 0);
}

void AssetBook::ChangeDifficulty(int difficulty, int level, int stars) {
    const size_t size = std::max(_assets.DifficultyLevels.size(), size_t(difficulty) + 1);
    _assets.DifficultyLevels.resize(size);
    _assets.DifficultyStars.resize(size);
    _assets.DifficultyLevels[size_t(difficulty)] = level;
    _assets.DifficultyStars[size_t(difficulty)] = stars;
    Note(_change.DifficultyChanges, {difficulty, level, stars}, &DifficultyChange::Difficulty);
}

UserAssetsChange AssetBook::Change() const {
    UserAssetsChange change = _change;
    change.NewCoin = _assets.CoinCount;
    change.NewDiamond = _assets.DiamondCount;
    change.Level = _assets.Level;
    change.LevelScore = _assets.LevelScore;
    return change;
}
