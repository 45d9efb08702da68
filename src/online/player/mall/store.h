#pragma once

#include <map>
#include <vector>

#include "engine/base/scope.h"
#include "engine/task/event.h"
#include "online/backend/store_messages.h"

class AccountCalls;
class Analytics;
class GamePaymentManager;
class ServerTimeManager;
class ServerUtils;
class UserCardManager;
enum class ErrorKind;
enum class Hints;

// What the game's store sells for coins and diamonds, and the offers of the day.
class Store : public Owner {
public:
    enum BuyingResult { SUCCESS, CONNECTION_ERROR, COIN_NOT_ENOUGH, DIAMOND_NOT_ENOUGH, SOLD_OUT };

    explicit Store(Scope& account);

    // The store, the cards of the day and all that the player owns, anew.
    Task<bool> FetchDataFromServer(Hints hints);
    void SetLists(FetchCommodityListReply lists);  // Those of today.

    const std::vector<CommodityConfig>& GetCommodityList() const { return _commodities; }
    int GetCommodityBoughtCount(int commodityId) const;

    // The cheapest first.
    const std::vector<UserDailyStoreItem>& GetDailyStoreList() const { return _dailyStore; }
    bool CheckDailyStoreItemBought(int itemId) const;
    bool HasFreeDailyStoreItem() const;

    // False once a new day has begun, with other offers.
    bool IsOfToday() const { return _day == Today(); }

    // A commodity, or an offer of the day as the player has seen it.
    Task<BuyingResult> Buy(int commodityId, PayType money);
    Task<BuyingResult> Buy(UserDailyStoreItem offer);

    Event<> OnFetched, OnCommodityBought, OnDailyStoreItemBought;

private:
    int64_t Today() const;
    UserDailyStoreItem* FindOffer(const UserDailyStoreItem& seen);  // Null unless it still has that price.
    static BuyingResult ResultOf(ErrorKind error);
    void TrackPurchase(const std::string& commodityKey, PayType money, int price);

    AccountCalls& _calls;
    Analytics& _analytics;
    ServerUtils& _server;
    const ServerTimeManager& _time;
    GamePaymentManager& _assets;
    UserCardManager& _cards;
    std::vector<CommodityConfig> _commodities;
    std::map<int, int> _boughtCounts;  // By commodity.
    std::vector<UserDailyStoreItem> _dailyStore;
    bool _knowsOffers = false;  // False while the backend may have newer ones.
    int64_t _day = 0;           // Of the offers.
};
