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

class Store : public Owner {
public:
    enum BuyingResult { SUCCESS, CONNECTION_ERROR, COIN_NOT_ENOUGH, DIAMOND_NOT_ENOUGH, SOLD_OUT };

    explicit Store(Scope& account);

    // Fetches the store, the daily cards and everything that the player owns.
    Task<bool> FetchDataFromServer(Hints hints);
    void SetLists(FetchCommodityListReply lists);  // Assumes that the lists are from today.

    const std::vector<CommodityConfig>& GetCommodityList() const { return _commodities; }
    int GetCommodityBoughtCount(int commodityId) const;

    // The daily offers, the cheapest first.
    const std::vector<UserDailyStoreItem>& GetDailyStoreList() const { return _dailyStore; }
    bool CheckDailyStoreItemBought(int itemId) const;
    bool HasFreeDailyStoreItem() const;

    bool IsOfToday() const { return _day == Today(); }

    // Buy a commodity, or a daily offer at the price that the player has seen.
    Task<BuyingResult> Buy(int commodityId, PayType money);
    Task<BuyingResult> Buy(UserDailyStoreItem offer);

    Event<> OnFetched, OnCommodityBought, OnDailyStoreItemBought;

private:
    int64_t Today() const;
    UserDailyStoreItem* FindOffer(const UserDailyStoreItem& seen);  // Null if the offer is gone or has another price.
    static BuyingResult ResultOf(ErrorKind error);
    void TrackPurchase(const std::string& commodityKey, PayType money, int price);

    AccountCalls& _calls;
    Analytics& _analytics;
    ServerUtils& _server;
    const ServerTimeManager& _time;
    GamePaymentManager& _assets;
    UserCardManager& _cards;
    std::vector<CommodityConfig> _commodities;
    std::map<int, int> _boughtCounts;  // By commodity id.
    std::vector<UserDailyStoreItem> _dailyStore;
    bool _knowsOffers = false;  // Whether the last fetch of the offers succeeded.
    int64_t _day = 0;           // The day of the offers.
};
