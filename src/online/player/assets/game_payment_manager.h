#pragma once

#include <optional>
#include <vector>

#include "engine/base/scope.h"
#include "engine/task/event.h"
#include "online/player/assets/item_data.h"
#include "sim/data/lookups/account_rules.h"

class AccountCalls;
class DifficultyManager;
class ServerTimeManager;
class AccountLevel;
struct GameClientEvent;

// What the signed-in player owns outside a match. Whatever the backend grants or takes is entered here, by
// UnpackAssetChange. What he can do with it stands in Store, TreasureBoxes, UserCardManager and HeroManager.
class GamePaymentManager : public Owner {
public:
    explicit GamePaymentManager(Scope& account);

    // All of it anew.
    Task<bool> FetchUserAssets();

    // Coins, diamonds and heroes alone.
    Task<bool> FetchUserAssetsSimpleFromServer();

    int Coin() const { return _coin; }
    int Diamond() const { return _diamond; }
    int GetMoneyCountById(int itemId) const;
    Tickets TicketCount() const;  // By now: they come with the time.

    const std::vector<ItemData>& ItemList() const { return _itemList; }
    const std::vector<UserCardItemData>& CardList() const { return _cardList; }
    const std::vector<TreasureBoxItemData>& TreasureBoxList() const { return _treasureBoxList; }
    const std::vector<int>& HeroList() const { return _heroes; }

    std::optional<ItemData> GetUserItemById(int itemId) const;
    std::optional<UserCardItemData> GetUserCardById(int itemId) const;
    std::optional<TreasureBoxItemData> GetTreasureBoxById(const Guid& id) const;
    std::vector<ItemData> GetItemsByType(ItemType type) const;

    // False when the change is missing though it was due: then everything is fetched anew.
    bool UnpackAssetChange(const std::optional<UserAssetsChange>& change);

    // Parts of it, for replies that have no more.
    void OnCoinChanged(int newCoin) { SetMoney(newCoin, _diamond); }
    void UnpackItemChange(const ItemChange& change);
    void UnpackCardChange(const CardChange& change);
    void SetHeroes(std::vector<int> heroes) { _heroes = std::move(heroes); }
    void SetBoxOpenTime(const Guid& id, int64_t openTime);

    Event<> OnUserCoinAndDiamondChanged, OnTicketUpdate;

private:
    void SetMoney(int coin, int diamond);
    void UnpackTreasureBoxChange(const TreasureBoxChange& change);

    const Configurator& _tables;
    const ServerTimeManager& _time;
    AccountCalls& _calls;
    GameClientEvent& _events;
    AccountLevel& _level;
    DifficultyManager& _difficulties;

    int _coin = 0, _diamond = 0;
    Tickets _tickets;  // As they were fetched.
    std::vector<ItemData> _itemList;
    std::vector<UserCardItemData> _cardList;
    std::vector<TreasureBoxItemData> _treasureBoxList;
    std::vector<int> _heroes;
};
