/*
 * Turns requests about the store, items, heroes and treasure boxes into uses of the inherited
 * Call. Methods with loose parameters pack them into the endpoint's argument with braces, and
 * those with a body pass it on unchanged. Values are not checked here, so an empty optional
 * reaches Call as it is.
 */
#pragma once

#include <utility>

#include "online/backend/backend_client.h"
#include "online/backend/store_messages.h"

struct UserPaymentClient : BackendClient {
    using BackendClient::BackendClient;
    auto FetchCommodityListAsync(std::optional<int> timeZoneOffset) const {
        return Call(UserPaymentApi::FetchCommodityList, {timeZoneOffset});
    }
    /* The braces fill the argument by position. Both values are optional ints, so swapping them
       would still compile. */
    auto BuyCommodityAsync(std::optional<int> commodityId, std::optional<int> payType) const {
        return Call(UserPaymentApi::BuyCommodity, {commodityId, payType});
    }
    auto BuyDailyStoreItemAsync(std::optional<int> itemId) const {
        return Call(UserPaymentApi::BuyDailyStoreItem, {itemId});
    }
    auto GetUserItemsAsync() const { return Call(UserPaymentApi::GetUserItems); }
    auto GetUserCardsAsync() const { return Call(UserPaymentApi::GetUserCards); }
    auto GetUserAssetsAsync() const { return Call(UserPaymentApi::GetUserAssets); }
    auto GetUserAssetsSimpleAsync() const { return Call(UserPaymentApi::GetUserAssetsSimple); }
    auto UseItemsAsync(const std::vector<ItemUseData>& body) const { return Call(UserPaymentApi::UseItems, body); }
    auto UnlockTreasureBoxAsync(std::optional<Guid> id) const { return Call(UserPaymentApi::UnlockTreasureBox, {id}); }
    auto OpenTreasureBoxAsync(const OpenTreasureBoxArg& body) const {
        return Call(UserPaymentApi::OpenTreasureBox, body);
    }
    auto UnlockHeroAsync(std::optional<int> heroId) const { return Call(UserPaymentApi::UnlockHero, {heroId}); }
    /* Taken by value so that the text can be moved into the argument. */
    auto FakePurchaseAsync(std::optional<std::string> iapId) const {
        return Call(UserPaymentApi::FakePurchase, {std::move(iapId)});
    }
};
