#pragma once

#include <optional>
#include <vector>

#include "engine/base/scope.h"
#include "engine/task/event.h"
#include "online/backend/server_utils.h"
#include "online/player/assets/item_data.h"
#include "sim/data/lookups/account_rules.h"

class AccountCalls;
class DifficultyManager;
class ServerTimeManager;
class AccountLevel;
struct GameClientEvent;

// What the signed-in player owns outside matches.
class GamePaymentManager : public Owner {
public:
    explicit GamePaymentManager(Scope& account);

    Task<bool> FetchUserAssets(Hints hints = Hints::Hidden);

    // Updates only coins, diamonds and heroes.
    Task<bool> FetchUserAssetsSimpleFromServer();

    int Coin() const { return _coin; }
    int Diamond() const { return _diamond; }
    int GetMoneyCountById(int itemId) const;
    Tickets TicketCount() const;  // Calculated for the present time, because tickets grow back.

    const std::vector<ItemData>& ItemList() const { return _itemList; }
    const std::vector<UserCardItemData>& CardList() const { return _cardList; }
    const std::vector<TreasureBoxItemData>& TreasureBoxList() const { return _treasureBoxList; }
    const std::vector<int>& HeroList() const { return _heroes; }

    std::optional<ItemData> GetUserItemById(int itemId) const;
    std::optional<UserCardItemData> GetUserCardById(int itemId) const;
    std::optional<TreasureBoxItemData> GetTreasureBoxById(const Guid& id) const;
    std::vector<ItemData> GetItemsByType(ItemType type) const;

    // Applies the change. If it is missing, fetches the player's data again and returns false.
    bool UnpackAssetChange(const std::optional<UserAssetsChange>& change);

    // Each of these functions updates only one kind of asset.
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
    Tickets _tickets;  // At the time of the last fetch.
    std::vector<ItemData> _itemList;
    std::vector<UserCardItemData> _cardList;
    std::vector<TreasureBoxItemData> _treasureBoxList;
    std::vector<int> _heroes;
};
