#include "online/player/mall/store.h"

#include <fmt/format.h>

#include <algorithm>

#include "online/backend/server_time_manager.h"
#include "online/backend/user_payment_client.h"
#include "online/player/assets/asset_analytics.h"
#include "online/player/assets/game_payment_manager.h"
#include "online/player/calls/account_calls.h"
#include "online/player/cards/user_card_manager.h"
#include "sim/data/lookups/account_rules.h"

namespace {

struct BoughtCommodity {
    std::string commodity_key;
    RECORD(BoughtCommodity, commodity_key)
};

// Only for sorting: converts diamonds to coins.
int64_t WeightedPrice(const UserDailyStoreItem& offer) {
    constexpr int64_t CoinsOfDiamond = 9999;
    return offer.PriceType == PayType::Diamond ? offer.Price * CoinsOfDiamond : offer.Price;
}

}  // namespace

Store::Store(Scope& account)
    : _calls(account.Get<AccountCalls>()),
      _analytics(account.Need<Analytics>()),
      _server(account.Need<ServerUtils>()),
      _time(account.Need<ServerTimeManager>()),
      _assets(account.Get<GamePaymentManager>()),
      _cards(account.Get<UserCardManager>()) {
    _calls.KeepFresh([this] { return FetchDataFromServer(Hints::Hidden); });
}

// Succeeds even if the daily cards can't be fetched.
Task<bool> Store::FetchDataFromServer(Hints hints) {
    _knowsOffers = false;
    const int64_t day = Today();
    auto fetched =
        co_await _calls.Fetch(Hints::Hidden, &UserPaymentClient::FetchCommodityListAsync, _time.GetZoneOffsetSec());
    if (!fetched.Succeeded()) co_return false;
    SetLists(std::move(fetched.reply));
    _day = day;  // The day of the request, because midnight may have passed since.
    co_await _cards.FetchDailyCardPoolFromServer(hints);
    const bool hasAssets = co_await _assets.FetchUserAssets();
    OnFetched.Raise();
    co_return hasAssets;
}

void Store::SetLists(FetchCommodityListReply lists) {
    _knowsOffers = true;
    _day = Today();
    _commodities = std::move(lists.CommonCommodities);
    _dailyStore = std::move(lists.DailyStoreItems);
    std::ranges::stable_sort(_dailyStore, {}, WeightedPrice);
    _boughtCounts.clear();
    for (const UserCommodityBoughtRecord& bought : lists.BoughtCommodities)
        _boughtCounts[bought.CommodityId] = bought.Count;
}

int Store::GetCommodityBoughtCount(int commodityId) const {
    const auto bought = _boughtCounts.find(commodityId);
    return bought == _boughtCounts.end() ? 0 : bought->second;
}

bool Store::CheckDailyStoreItemBought(int itemId) const {
    return std::ranges::any_of(_dailyStore,
                               [&](const UserDailyStoreItem& offer) { return offer.ItemId == itemId && offer.Bought; });
}

bool Store::HasFreeDailyStoreItem() const {
    return std::ranges::any_of(_dailyStore,
                               [](const UserDailyStoreItem& offer) { return offer.Price <= 0 && !offer.Bought; });
}

Task<Store::BuyingResult> Store::Buy(int commodityId, PayType money) {
    const auto bought =
        co_await _calls.Change(Hints::Shown, &UserPaymentClient::BuyCommodityAsync, commodityId, int(money));
    if (!bought.Succeeded()) co_return ResultOf(bought.error);
    if (!_assets.UnpackAssetChange(bought.reply.AssetsChange)) co_return CONNECTION_ERROR;
    ++_boughtCounts[commodityId];
    OnCommodityBought.Raise();
    const auto commodity = std::ranges::find(_commodities, commodityId, &CommodityConfig::id);
    if (commodity != _commodities.end())
        TrackPurchase(commodity->key, money, money == PayType::Coin ? commodity->coin_price : commodity->diamond_price);
    co_return SUCCESS;
}

// If the last fetch of the offers failed, repeats it first, because the backend sells at its newest prices.
Task<Store::BuyingResult> Store::Buy(UserDailyStoreItem offer) {
    if (!_knowsOffers && !co_await FetchDataFromServer(Hints::Hidden)) {
        _server.Tell(_server.WhyNoAnswer("服务器连接超时"));
        co_return CONNECTION_ERROR;
    }
    if (!FindOffer(offer)) {
        _server.Tell("今日商品已更新");
        co_return CONNECTION_ERROR;
    }
    const auto bought = co_await _calls.Change(Hints::Shown, &UserPaymentClient::BuyDailyStoreItemAsync, offer.ItemId);
    if (!bought.Succeeded()) co_return ResultOf(bought.error);
    if (!_assets.UnpackAssetChange(bought.reply.AssetsChange)) co_return CONNECTION_ERROR;
    if (UserDailyStoreItem* listed = FindOffer(offer)) listed->Bought = true;
    OnDailyStoreItemBought.Raise();
    TrackPurchase(fmt::format("daily_store_{}", offer.ItemId), offer.PriceType, offer.Price);
    co_return SUCCESS;
}

UserDailyStoreItem* Store::FindOffer(const UserDailyStoreItem& seen) {
    const auto offer = std::ranges::find_if(_dailyStore, [&](const UserDailyStoreItem& one) {
        return one.ItemId == seen.ItemId && one.PriceType == seen.PriceType && one.Price == seen.Price;
    });
    return offer == _dailyStore.end() ? nullptr : &*offer;
}

int64_t Store::Today() const { return DayNumber(_time.GetCurrentTimeStamp(), _time.GetZoneOffsetSec()); }

Store::BuyingResult Store::ResultOf(ErrorKind error) {
    if (error == ErrorKind::COIN_NOT_ENOUGH) return COIN_NOT_ENOUGH;
    if (error == ErrorKind::COMMODITY_BUYING_TOO_MUCH) return SOLD_OUT;
    return error == ErrorKind::DIAMOND_NOT_ENOUGH ? DIAMOND_NOT_ENOUGH : CONNECTION_ERROR;
}

void Store::TrackPurchase(const std::string& commodityKey, PayType money, int price) {
    _analytics.Track("bought_commodity", BoughtCommodity{commodityKey});
    TrackAssetChange(_analytics, {"buyCommodity", money == PayType::Coin ? "coin" : "diamond", -price});
}
