#include <algorithm>
#include <map>

#include "server/accounts/grants.h"
#include "server/backend/backend_routes.h"
#include "server/backend/iap_goods.h"
#include "server/backend/treasure_box_contents.h"
#include "sim/data/lookups/card_lookups.h"

namespace {

PayType PayTypeOf(std::optional<int> number) {
    if (number != 0 && number != 1) throw Refusal(ErrorKind::WRONG_PAYMENT_OPTION, "there is no such money");
    return PayType(*number);
}

// Returns the cards of this quality that are not on offer yet. If the player needs copies of some of them, returns only
// those.
std::vector<int> CardsToOffer(const Player& player, ItemQuality quality) {
    std::vector<int> cards, useful;
    for (const ItemConfig& item : player.tables.Get<ItemConfig>()) {
        const bool isOffered = std::ranges::find(player.state.dailyOffers, item.id, &UserDailyStoreItem::ItemId) !=
                               player.state.dailyOffers.end();
        if (!item.IsCard() || item.quality != quality || isOffered) continue;
        cards.push_back(item.id);
        if (player.assets.NeedsCopies(item.id)) useful.push_back(item.id);
    }
    return useful.empty() ? cards : useful;
}

void RefreshDailyStore(Player& player, std::optional<int> zoneOffset) {
    const int64_t today = player.Today(zoneOffset);
    if (player.state.storeDay >= today) return;
    player.state.storeDay = today;
    player.state.dailyOffers.clear();
    for (const DailyStoreConfig& offer : player.tables.Get<DailyStoreConfig>()) {
        const std::vector<int> cards = CardsToOffer(player, offer.quality);
        if (cards.empty()) continue;
        const int card = cards[size_t(player.random.Int(0, int(cards.size())))];
        player.state.dailyOffers.push_back(
            {player.call.player, card, offer.item_count, offer.price, offer.price_type, player.now});
    }
}

// Refuses a purchase if the player has too many unopened boxes, because most of his calls read them all.
void RefuseIfBoxesPileUp(const Player& player) {
    constexpr size_t MostBoxes = 500;
    if (player.state.assets.UserTreasureBoxes.size() >= MostBoxes)
        throw Refusal(ErrorKind::TREASURE_BOX_NOT_UNLOCK, "open the others first");
}

FetchCommodityListReply FetchCommodityList(Player& player, const TimeZoneQuery& zone) {
    RefreshDailyStore(player, zone.timeZoneOffset);
    return {player.tables.Get<CommodityConfig>().Rows(), player.state.bought, player.state.dailyOffers};
}

BuyCommodityReply BuyCommodity(Player& player, const BuyCommodityQuery& order) {
    const auto* commodity = player.tables.Get<CommodityConfig>().At(order.commodityId.value_or(-1));
    if (!commodity) throw Refusal(ErrorKind::NO_COMMODITY_CONFIG, "there is no such offer");
    const PayType money = PayTypeOf(order.payType);
    const int price = money == PayType::Coin ? commodity->coin_price : commodity->diamond_price;
    if (price <= 0) throw Refusal(ErrorKind::WRONG_PAYMENT_OPTION, "it is not sold for this money");

    std::vector<UserCommodityBoughtRecord>& bought = player.state.bought;
    auto record = std::ranges::find(bought, commodity->id, &UserCommodityBoughtRecord::CommodityId);
    if (record == bought.end()) record = bought.insert(record, {player.call.player, commodity->id});
    if (commodity->buy_max >= 0 && record->Count >= commodity->buy_max)
        throw Refusal(ErrorKind::COMMODITY_BUYING_TOO_MUCH, "it is sold out");
    ++record->Count;

    player.assets.Pay(money, price);
    player.assets.Grant(int(MoneyType::Coin), commodity->coin);
    player.assets.Grant(int(MoneyType::Diamond), commodity->diamond);
    if (!commodity->item_list.empty()) {
        RefuseIfBoxesPileUp(player);
        const size_t drawn = DrawByWeight(commodity->weight_list, player.random);
        player.assets.Grant(commodity->item_list.at(drawn), commodity->count_list.at(drawn));
    }
    return {player.assets.Change()};
}

// Sells one of the daily offers that the player saw last, even if their day is over.
BuyCommodityReply BuyDailyStoreItem(Player& player, const BuyDailyStoreItemQuery& order) {
    std::vector<UserDailyStoreItem>& offers = player.state.dailyOffers;
    const auto offer = std::ranges::find(offers, order.itemId.value_or(-1), &UserDailyStoreItem::ItemId);
    if (offer == offers.end()) throw Refusal(ErrorKind::NO_COMMODITY_CONFIG, "there is no such offer");
    if (offer->Bought) throw Refusal(ErrorKind::REPEAT_BUYING, "it is bought already");
    offer->Bought = true;
    player.assets.Pay(offer->PriceType, offer->Price);
    player.assets.Grant(offer->ItemId, offer->ItemCount);
    return {player.assets.Change()};
}

ItemChange UseItems(Player& player, const std::vector<ItemUseData>& uses) {
    std::map<int, int64_t> counts;
    for (const ItemUseData& use : uses) {
        if (use.Count <= 0) throw Refusal(ErrorKind::INVALID_ARGUMENT, "a count must be above 0");
        counts[use.Id] += use.Count;
    }
    for (const auto& [item, count] : counts) player.assets.TakeItem(item, count);
    return player.assets.Change().ItemChange.value_or(ItemChange());
}

UnlockHeroReply UnlockHero(Player& player, const UnlockHeroQuery& which) {
    const auto* hero = player.tables.Get<HeroConfig>().At(which.heroId.value_or(-1));
    if (!hero) throw Refusal(ErrorKind::INVALID_ARGUMENT, "there is no such hero");
    UserAssets& owned = player.state.assets;
    if (std::ranges::count(owned.Heroes, hero->id)) throw Refusal(ErrorKind::HERO_ALREADY_EXIST, "he is here already");
    const auto isOwned = [&](int card) {
        return std::ranges::find(owned.UserCards, card, &UserCard::CardId) != owned.UserCards.end();
    };
    if (std::ranges::count_if(hero->card_list, isOwned) < hero->unlock_min_count)
        throw Refusal(ErrorKind::HERO_CARD_NOT_ENOUGH, "too few of his friends are here");
    player.assets.Pay(PayType::Coin, hero->unlock_coin);
    owned.Heroes.push_back(hero->id);
    return {owned.Heroes, owned.CoinCount};
}

bool FakePurchase(Player& player, const FakePurchaseQuery& order) {
    const auto* offer = player.tables.Get<IapConfig>().Find(order.iapId.value_or(""));
    if (!offer || !offer->open) throw Refusal(ErrorKind::INVALID_IAP_KEY, "there is no such offer");
    if (HasBought(player, *offer)) throw Refusal(ErrorKind::IAP_ALREADY_PURCHASED, "it is bought already");
    GrantGoods(player, *offer);
    return true;
}

UpgradeCardReply UpgradeCard(Player& player, const UpgradeCardQuery& which) {
    std::vector<UserCard>& cards = player.state.assets.UserCards;
    const auto card = std::ranges::find(cards, which.cardId.value_or(-1), &UserCard::CardId);
    if (card == cards.end()) throw Refusal(ErrorKind::INVALID_ARGUMENT, "there is no such card");
    const CardItemData state{card->CardId, card->CardLevel, card->CardExp};
    const CardUpgradeNeed need = GetUpgradeNeedExpAndCoin(player.tables, state);
    if (need.exp < 0) throw Refusal(ErrorKind::CARD_ALREADY_MAX_LEVEL, "the card is at its last level");
    if (card->CardExp < need.exp) throw Refusal(ErrorKind::EXP_NOT_ENOUGH, "too few copies");
    if (player.state.assets.CoinCount < need.coin) throw Refusal(ErrorKind::COIN_NOT_ENOUGH, "too few coins");

    const OneKeyUpgrade upgrade = which.oneKey.value_or(false)
                                      ? GetOneKeyUpgrade(player.tables, state, player.state.assets.CoinCount)
                                      : OneKeyUpgrade{1, need.exp, need.coin};
    player.assets.Pay(PayType::Coin, upgrade.coin);
    card->CardLevel += upgrade.levels;
    card->CardExp -= upgrade.exp;
    player.assets.ChangeCard(*card);
    return {player.assets.Change().CardChange, player.state.assets.CoinCount};
}

// Up to four random fight cards, the same all day. Leaves out cards found today, because the game adds them itself.
std::vector<int> GetDailyCardPool(Player& player, const TimeZoneQuery& zone) {
    constexpr size_t PoolSize = 4;
    const int64_t today = player.Today(zone.timeZoneOffset);
    std::vector<std::pair<uint64_t, int>> cards;
    for (const UserCard& card : player.state.assets.UserCards) {
        const ItemConfig* item = player.tables.Get<ItemConfig>().At(card.CardId);
        if (!item || !item->IsFightCard() || DayNumber(card.Timestamp, player.state.zoneOffset) >= today) continue;
        const uint64_t lot =
            (uint64_t(player.call.player) * 1'000'003 + uint64_t(today) * 8191 + uint64_t(card.CardId)) *
            0x9E3779B97F4A7C15;
        cards.emplace_back(lot, card.CardId);
    }
    std::ranges::sort(cards);
    std::vector<int> pool;
    for (size_t place = 0; place < std::min(PoolSize, cards.size()); ++place) pool.push_back(cards[place].second);
    return pool;
}

ClaimAttachmentReply ClaimAttachments(Player& player, GrantSource source, ErrorKind none) {
    GeneralReward reward;
    for (const auto& [item, count] : TakeGrants(player.call.db, player.call.player, source)) {
        player.assets.Grant(item, count);
        reward.ItemList.push_back(item);
        reward.CountList.push_back(int(count));
    }
    if (reward.ItemList.empty()) throw Refusal(none, "there is nothing to claim");
    return {TakeRewardResult{player.assets.Change(), reward}};
}

}  // namespace

void AddStoreRoutes(BackendRoutes& backend) {
    const auto assets = [](Player& player) { return player.state.assets; };
    backend.Add(UserPaymentApi::GetUserAssets, assets);
    backend.Add(UserPaymentApi::GetUserAssetsSimple, assets);
    backend.Add(UserPaymentApi::GetUserItems, [](Player& player) { return player.state.assets.UserItems; });
    backend.Add(UserPaymentApi::GetUserCards, [](Player& player) { return player.state.assets.UserCards; });
    backend.Add(UserPaymentApi::FetchCommodityList, FetchCommodityList);
    backend.Add(UserPaymentApi::BuyCommodity, BuyCommodity);
    backend.Add(UserPaymentApi::BuyDailyStoreItem, BuyDailyStoreItem);
    backend.Add(UserPaymentApi::UseItems, UseItems);
    backend.Add(UserPaymentApi::UnlockHero, UnlockHero);
    backend.Add(UserPaymentApi::FakePurchase, FakePurchase);
    backend.Add(UserCardApi::UpgradeCard, UpgradeCard);
    backend.Add(UserCardApi::GetDailyCardPool, GetDailyCardPool);
    backend.Add(MailBoxApi::ClaimAttachments, [](Player& player) {
        return ClaimAttachments(player, GrantSource::Mail, ErrorKind::NO_UNCLAIMED_MAIL_ATTACHMENT);
    });
    backend.Add(GiftCodeApi::ClaimAttachments, [](Player& player) {
        return ClaimAttachments(player, GrantSource::GiftCode, ErrorKind::NO_UNCLAIMED_GIFT_CODE_ATTACHMENT);
    });
}
