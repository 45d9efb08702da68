/*
 * Filters the player's cards by their rows in the item table, upgrades them through the backend
 * and builds the pool of cards for the day. The getters by type share CardsWhose and differ only
 * in the condition they pass. Cards and coins live in the asset manager; this class itself holds
 * just the ids of the daily pool, which are empty until FetchDailyCardPoolFromServer has succeeded
 * once.
 */
#include "online/player/cards/user_card_manager.h"

#include <algorithm>

#include "online/backend/game_client_event.h"
#include "online/backend/server_time_manager.h"
#include "online/backend/user_card_client.h"
#include "online/player/assets/asset_analytics.h"
#include "online/player/assets/game_payment_manager.h"
#include "online/player/calls/account_calls.h"
#include "sim/core/consts.h"

namespace {

struct CardUpgrade {
    std::string key;
    int upgrading_level = 0;  // The old level plus 1, even if several levels were bought.
    RECORD(CardUpgrade, key, upgrading_level)
};

}  // namespace

UserCardManager::UserCardManager(Scope& account)
    : _tables(account.Need<Configurator>()),
      _time(account.Need<ServerTimeManager>()),
      _calls(account.Get<AccountCalls>()),
      _analytics(account.Need<Analytics>()),
      _events(account.Get<GameClientEvent>()),
      _assets(account.Get<GamePaymentManager>()) {}

// Skips cards without a row in the item table, so `fits` needs no null check. The template is
// defined in this file, so its callers must stay here too.
template <typename Condition>
std::vector<UserCardItemData> UserCardManager::CardsWhose(Condition fits) const {
    std::vector<UserCardItemData> cards;
    for (const UserCardItemData& card : _assets.CardList()) {
        const ItemConfig* item = _tables.Get<ItemConfig>().At(card.ItemId);
        if (item && fits(*item)) cards.push_back(card);
    }
    return cards;
}

std::vector<UserCardItemData> UserCardManager::GetAllSoldierCards() const {
    return CardsWhose([](const ItemConfig& item) { return item.type == ItemType::SoldierCard; });
}

std::vector<UserCardItemData> UserCardManager::GetAllFightCards() const {
    return CardsWhose([](const ItemConfig& item) { return item.IsFightCard(); });
}

std::vector<UserCardItemData> UserCardManager::GetAllBuildingCards() const {
    return CardsWhose([](const ItemConfig& item) { return item.type == ItemType::BuildingCard; });
}

const FightCardConfig* UserCardManager::GetCurrentFightCardConfigByKey(std::string_view key) const {
    const auto cards = CardsWhose([&](const ItemConfig& item) { return item.detailed_key == key; });
    return cards.empty() ? nullptr : GetCurrentFightCardConfig(_tables, key, cards.front().Level);
}

bool UserCardManager::CanUpgrade(const UserCardItemData& card) const {
    // Rejects entries with a count of 0 first, since HeroManager also returns such entries for
    // cards that the player lacks. The leading `::` is needed to reach the free function; the
    // plain name would find this method.
    return card.ItemCount > 0 && ::CanUpgrade(_tables, card, _assets.Coin());
}

int UserCardManager::GetOneKeyUpgradeCostCoin(const UserCardItemData& card) const {
    // The price depends on the coins that the player has now, so it must be asked for again when
    // they change.
    return GetOneKeyUpgrade(_tables, card, _assets.Coin()).coin;
}

Task<std::optional<UserCardItemData>> UserCardManager::UpgradeCard(int itemId, bool oneKey) {
    // Copied before the request, because the reply changes the stored card. The copy gives the old
    // level for the analytics and is the return value.
    const std::optional<UserCardItemData> before = _assets.GetUserCardById(itemId);
    const auto upgraded = co_await _calls.Change(Hints::Shown, &UserCardClient::UpgradeCardAsync, itemId, oneKey);
    if (!upgraded.Succeeded()) co_return std::nullopt;
    if (!upgraded.reply.CardChange) {
        _calls.Doubt();
        co_return std::nullopt;
    }
    // Read before the new count is passed on, so that the analytics get the difference, which is
    // negative for a price paid.
    const int oldCoin = _assets.Coin();
    _assets.UnpackCardChange(*upgraded.reply.CardChange);
    _assets.OnCoinChanged(upgraded.reply.NewCoinCount);
    TrackAssetChange(_analytics, {"upgrade_card", "coin", upgraded.reply.NewCoinCount - oldCoin});
    const ItemConfig* item = _tables.Get<ItemConfig>().At(itemId);
    if (item && before) _analytics.Track("upgrade_card", CardUpgrade{item->detailed_key, before->Level + 1});
    _events.OnCardUpgraded.Raise();
    co_return before;
}

Task<bool> UserCardManager::FetchDailyCardPoolFromServer(Hints hints) {
    auto fetched = co_await _calls.Fetch(hints, &UserCardClient::GetDailyCardPoolAsync, _time.GetZoneOffsetSec());
    // After a failure the earlier pool stays in use.
    if (fetched.Succeeded()) _dailyCardPool = std::move(fetched.reply);
    co_return fetched.Succeeded();
}

std::vector<UserCardItemData> UserCardManager::GetDailyCardPool() const {
    std::vector<UserCardItemData> pool;
    for (int itemId : _dailyCardPool) {
        // Ids in the pool that the player has no card for are left out.
        if (const auto card = _assets.GetUserCardById(itemId)) pool.push_back(*card);
    }
    for (const UserCardItemData& card : GetAllFightCards()) {
        const bool isNew = _time.GetCurrentTimeStamp() - card.Timestamp < Consts::SecondOneDay;
        // A new card may also be in the fetched pool; the search by item id keeps it from being
        // listed twice.
        if (isNew && !std::ranges::count(pool, card.ItemId, &UserCardItemData::ItemId)) pool.push_back(card);
    }
    return pool;
}
