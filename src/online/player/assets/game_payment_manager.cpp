/*
 * Holds what the signed-in player owns: money, tickets, items, cards, treasure boxes and heroes.
 * FetchUserAssets replaces all of it with the server's state, and UnpackAssetChange later applies
 * the differences that come with other replies. Both pass progress in difficulties on to
 * DifficultyManager, and changes of the level go to AccountLevel. Events are raised after the data
 * they concern has been updated, so listeners can read the new state from here.
 */
#include "online/player/assets/game_payment_manager.h"

#include <algorithm>

#include "online/backend/game_client_event.h"
#include "online/backend/server_time_manager.h"
#include "online/backend/user_payment_client.h"
#include "online/player/assets/account_level.h"
#include "online/player/assets/difficulty_manager.h"
#include "online/player/calls/account_calls.h"

namespace {

// `id` is a pointer to the member to compare. The result is a copy, so changing it doesn't change
// the list.
template <typename Item, typename Id, typename Value>
std::optional<Item> FindOwned(const std::vector<Item>& items, Id id, const Value& wanted) {
    const auto found = std::ranges::find(items, wanted, id);
    return found == items.end() ? std::nullopt : std::optional(*found);
}

// Adds an item, or replaces the one with the same id.
template <typename Item, typename Id>
void AddOwned(std::vector<Item>& items, Id id, Item item) {
    // The same member pointer reads the id of the new item and of the listed ones. A replaced item
    // keeps its place in the list.
    const auto known = std::ranges::find(items, std::invoke(id, item), id);
    if (known == items.end())
        items.push_back(std::move(item));
    else
        *known = std::move(item);
}

// The plain function pointer lets the compiler deduce Item from the converter. Item needs a
// default constructor, because the vector is filled with empty items first and then overwritten in
// the order of the messages.
template <typename Item, typename Message>
std::vector<Item> Converted(const std::vector<Message>& messages, Item (*convert)(const Message&)) {
    std::vector<Item> items(messages.size());
    std::ranges::transform(messages, items.begin(), convert);
    return items;
}

}  // namespace

GamePaymentManager::GamePaymentManager(Scope& account)
    : _tables(account.Need<Configurator>()),
      _time(account.Need<ServerTimeManager>()),
      _calls(account.Get<AccountCalls>()),
      _events(account.Get<GameClientEvent>()),
      _level(account.Get<AccountLevel>()),
      _difficulties(account.Get<DifficultyManager>()) {}

// A failed fetch leaves everything as it was. Listeners for money and tickets run before the lists
// are replaced, while the item, card and treasure box events wait until all lists and difficulties
// are set.
Task<bool> GamePaymentManager::FetchUserAssets(Hints hints) {
    const auto fetched = co_await _calls.Fetch(hints, &UserPaymentClient::GetUserAssetsAsync);
    if (!fetched.Succeeded()) co_return false;
    const UserAssets& assets = fetched.reply;
    SetMoney(assets.CoinCount, assets.DiamondCount);
    _tickets = {assets.TicketCount, assets.TicketTimestamp};
    OnTicketUpdate.Raise();
    _itemList = Converted(assets.UserItems, UserItemParser::ToItemData);
    _cardList = Converted(assets.UserCards, UserItemParser::ToCardItemData);
    _treasureBoxList = Converted(assets.UserTreasureBoxes, UserItemParser::ToTreasureBoxItemData);
    _heroes = assets.Heroes;
    _difficulties.SetUnlockInfo(assets.DifficultyLevels, assets.DifficultyStars);
    _events.OnItemChanged.Raise();
    _events.OnCardChanged.Raise();
    _events.OnTreasureBoxChanged.Raise();
    co_return true;
}

// Takes only money and heroes from the reply. Tickets, lists and difficulties keep their old
// values, and only the money event is raised.
Task<bool> GamePaymentManager::FetchUserAssetsSimpleFromServer() {
    const auto fetched = co_await _calls.Fetch(Hints::Shown, &UserPaymentClient::GetUserAssetsAsync);
    if (!fetched.Succeeded()) co_return false;
    SetMoney(fetched.reply.CoinCount, fetched.reply.DiamondCount);
    _heroes = fetched.reply.Heroes;
    co_return true;
}

// Gives 0 for an id that is neither coins nor diamonds, even if the player owns that item. Use
// GetUserItemById for those.
int GamePaymentManager::GetMoneyCountById(int itemId) const {
    if (itemId == int(MoneyType::Coin)) return _coin;
    return itemId == int(MoneyType::Diamond) ? _diamond : 0;
}

Tickets GamePaymentManager::TicketCount() const {
    // The stored count belongs to its timestamp, so the tickets are worked out anew for the
    // current server time at each call.
    return UpdateTicketCount(_tables.GetParameters(), _tickets, _time.GetCurrentTimeStamp());
}

std::optional<ItemData> GamePaymentManager::GetUserItemById(int itemId) const {
    return FindOwned(_itemList, &ItemData::ItemId, itemId);
}

std::optional<UserCardItemData> GamePaymentManager::GetUserCardById(int itemId) const {
    return FindOwned(_cardList, &UserCardItemData::ItemId, itemId);
}

std::optional<TreasureBoxItemData> GamePaymentManager::GetTreasureBoxById(const Guid& id) const {
    return FindOwned(_treasureBoxList, &TreasureBoxItemData::Id, id);
}

std::vector<ItemData> GamePaymentManager::GetItemsByType(ItemType type) const {
    std::vector<ItemData> items;
    std::ranges::copy_if(_itemList, std::back_inserter(items), [&](const ItemData& owned) {
        const ItemConfig* item = _tables.Get<ItemConfig>().At(owned.ItemId);
        // An owned item that is missing from the item table belongs to no type and is left out.
        return item && item->type == type;
    });
    return items;
}

bool GamePaymentManager::UnpackAssetChange(const std::optional<UserAssetsChange>& change) {
    if (!change) {
        // Without a change the local state can't be brought up to date. Nothing is applied, and
        // the caller learns of it from the result.
        _calls.Doubt();
        return false;
    }
    // The message carries new totals, not differences. The comparison avoids an event when neither
    // total has changed.
    if (change->NewCoin != _coin || change->NewDiamond != _diamond) SetMoney(change->NewCoin, change->NewDiamond);
    _level.OnLevelChanged(change->Level, change->LevelScore);
    // The order matters if several difficulties are new: each is accepted only directly after the
    // last known one, so they must come in ascending order.
    for (const DifficultyChange& difficulty : change->DifficultyChanges)
        _difficulties.UnpackDifficultyChange(difficulty);
    if (change->ItemChange) UnpackItemChange(*change->ItemChange);
    if (change->CardChange) UnpackCardChange(*change->CardChange);
    if (change->TreasureBoxChange) UnpackTreasureBoxChange(*change->TreasureBoxChange);
    return true;
}

void GamePaymentManager::UnpackItemChange(const ItemChange& change) {
    // Removal comes first, so an id in both RemoveList and AddList ends up owned, with the added
    // data.
    for (int id : change.RemoveList) std::erase_if(_itemList, [&](const ItemData& item) { return item.ItemId == id; });
    for (const UserItem& item : change.AddList)
        AddOwned(_itemList, &ItemData::ItemId, UserItemParser::ToItemData(item));
    // Runs after the additions, so a changed count also applies to an item added by the same
    // message. Changes to items that aren't owned are ignored.
    for (const UserItem& changed : change.ModifyList) {
        const auto known = std::ranges::find(_itemList, changed.ItemId, &ItemData::ItemId);
        if (known != _itemList.end()) known->ItemCount = changed.ItemCount;
    }
    // Depends on the message alone, so the event is raised even if no id in it matched an owned
    // item.
    if (!change.AddList.empty() || !change.ModifyList.empty() || !change.RemoveList.empty())
        _events.OnItemChanged.Raise();
}

void GamePaymentManager::UnpackCardChange(const CardChange& change) {
    for (const UserCard& card : change.AddList)
        AddOwned(_cardList, &UserCardItemData::ItemId, UserItemParser::ToCardItemData(card));
    for (const UserCard& changed : change.ModifyList) {
        const auto known = std::ranges::find(_cardList, changed.CardId, &UserCardItemData::ItemId);
        if (known == _cardList.end()) continue;
        // Converts the whole message so that level and experience are derived as in a full fetch,
        // then copies just these two. The other fields of the owned card stay.
        const UserCardItemData now = UserItemParser::ToCardItemData(changed);
        known->Level = now.Level;
        known->Exp = now.Exp;
    }
    if (!change.AddList.empty() || !change.ModifyList.empty()) _events.OnCardChanged.Raise();
}

void GamePaymentManager::UnpackTreasureBoxChange(const TreasureBoxChange& change) {
    for (const UserTreasureBox& box : change.AddList)
        AddOwned(_treasureBoxList, &TreasureBoxItemData::Id, UserItemParser::ToTreasureBoxItemData(box));
    // Unlike with items, removal comes last, so a box that is in both lists ends up removed.
    for (const Guid& id : change.RemoveList)
        std::erase_if(_treasureBoxList, [&](const TreasureBoxItemData& box) { return box.Id == id; });
    if (!change.AddList.empty() || !change.RemoveList.empty()) _events.OnTreasureBoxChanged.Raise();
}

// Changes the local copy only. An unknown id does nothing and raises no event.
void GamePaymentManager::SetBoxOpenTime(const Guid& id, int64_t openTime) {
    const auto box = std::ranges::find(_treasureBoxList, id, &TreasureBoxItemData::Id);
    if (box == _treasureBoxList.end()) return;
    box->OpenTime = openTime;
    _events.OnTreasureBoxChanged.Raise();
}

// Sets both amounts before raising the event, so a listener never sees a new coin count beside an
// old diamond count. It raises the event even if the amounts are the same.
void GamePaymentManager::SetMoney(int coin, int diamond) {
    _coin = coin;
    _diamond = diamond;
    OnUserCoinAndDiamondChanged.Raise();
}
