/*
 * Answers questions about the player's heroes by joining two sources: the tables, which say what
 * cards a hero has, and the asset manager, which says what the player owns. The selected hero is
 * not held in a member; it lives in the remote user data and is read anew at each call. Selections
 * go through SelectHero, which writes that value first and then informs the event's listeners and
 * the room. Unlocking goes to the backend, whose reply replaces the local heroes and coins.
 */
#include "online/player/cards/hero_manager.h"

#include <algorithm>

#include "online/backend/game_client_event.h"
#include "online/backend/user_payment_client.h"
#include "online/multiplayer/room_lobby.h"
#include "online/player/assets/asset_analytics.h"
#include "online/player/assets/game_payment_manager.h"
#include "online/player/calls/account_calls.h"
#include "online/player/calls/user_remote_data_utils.h"

HeroManager::HeroManager(Scope& account)
    : _account(account),
      _tables(account.Need<Configurator>()),
      _calls(account.Get<AccountCalls>()),
      _analytics(account.Need<Analytics>()),
      _events(account.Get<GameClientEvent>()),
      _assets(account.Get<GamePaymentManager>()),
      _rooms(account.Get<RoomLobby>()) {
    // Sends the stored selection again at each change of the room, because SelectHero tells the
    // room only when the selection changes.
    _rooms.OnChanged.Listen(*this, [this] { _rooms.ChangeHero(GetSelectedHero()); });
}

int HeroManager::GetSelectedHero() const {
    return _account.Need<UserRemoteDataUtils>().GetInt(UserRemoteDataUtils::Key::LAST_SELECT_HERO_ID);
}

bool HeroManager::SelectHero(int heroId) {
    if (!IsHeroUnlocked(heroId)) return false;
    // Selecting the current hero again succeeds without a write, an event or a message to the
    // room.
    if (heroId == GetSelectedHero()) return true;
    _account.Need<UserRemoteDataUtils>().SetInt(UserRemoteDataUtils::Key::LAST_SELECT_HERO_ID, heroId);
    _events.OnSelectedHeroChanged.Raise();
    _rooms.ChangeHero(heroId);
    return true;
}

void HeroManager::SelectNeighbour(int distance) {
    const std::vector<int>& heroes = _assets.HeroList();
    if (heroes.empty()) return;
    const auto selected = std::ranges::find(heroes, GetSelectedHero());
    // Both values are signed, because `distance` may be negative. A selected hero who is not in
    // the list gets place -1, so a distance of 1 leads to the first hero.
    const auto place = selected == heroes.end() ? -1 : selected - heroes.begin(), count = std::ssize(heroes);
    // The remainder of a negative number is negative in C++, so `count` is added and the remainder
    // taken again. With 4 heroes, place 0 and distance -1: -1 % 4 = -1, then (-1 + 4) % 4 = 3, the
    // last hero.
    SelectHero(heroes[size_t(((place + distance) % count + count) % count)]);
}

bool HeroManager::IsHeroUnlocked(int heroId) const { return std::ranges::count(_assets.HeroList(), heroId) > 0; }

Task<bool> HeroManager::UnlockHero(int heroId) {
    const auto unlocked = co_await _calls.Change(Hints::Shown, &UserPaymentClient::UnlockHeroAsync, heroId);
    if (!unlocked.Succeeded()) co_return false;
    // An empty list cannot be right after an unlock. Storing it would make IsHeroUnlocked false
    // for all heroes.
    if (unlocked.reply.HeroList.empty()) {
        _calls.Doubt();
        co_return false;
    }
    _assets.SetHeroes(unlocked.reply.HeroList);
    // Must be read before the new count is passed on. 500 coins before and 300 after are tracked
    // as -200.
    const int oldCoin = _assets.Coin();
    _assets.OnCoinChanged(unlocked.reply.CoinCount);
    _events.OnHeroUnlocked.Raise();
    TrackAssetChange(_analytics, {"unlock_hero", "coin", unlocked.reply.CoinCount - oldCoin});
    co_return true;
}

int HeroManager::GetHeroUnlockCardCount(const HeroConfig& hero) const {
    return int(std::ranges::count_if(hero.card_list,
                                     [this](int itemId) { return _assets.GetUserCardById(itemId).has_value(); }));
}

std::vector<UserCardItemData> HeroManager::GetHeroCardList(int heroId) const {
    std::vector<UserCardItemData> cards;
    const HeroConfig* hero = _tables.Get<HeroConfig>().At(heroId);
    for (int itemId : hero ? hero->card_list : std::vector<int>()) {
        if (const auto card = _assets.GetUserCardById(itemId)) cards.push_back(*card);
    }
    return cards;
}

std::vector<UserCardItemData> HeroManager::GetHeroCardListByHeroAndType(int heroId, ItemType type) const {
    std::vector<UserCardItemData> cards;
    const HeroConfig* hero = _tables.Get<HeroConfig>().At(heroId);
    for (int itemId : hero ? hero->card_list : std::vector<int>()) {
        const ItemConfig* item = _tables.Get<ItemConfig>().At(itemId);
        // A card that the player lacks gets a count of 0, by which
        // GetAvailableCardListByHeroAndType drops it again.
        if (item && item->type == type)
            cards.push_back(_assets.GetUserCardById(itemId).value_or(UserCardItemData{{itemId}, 0}));
    }
    return cards;
}

std::vector<UserCardItemData> HeroManager::GetAvailableCardListByHeroAndType(int heroId, ItemType type) const {
    std::vector<UserCardItemData> cards = GetHeroCardListByHeroAndType(heroId, type);
    std::erase_if(cards, [](const UserCardItemData& card) { return card.ItemCount == 0; });
    return cards;
}

std::vector<std::string> HeroManager::GetHeroAvailableBattleUnitList(int heroId) const {
    std::vector<std::string> units;
    for (const UserCardItemData& card : GetHeroCardList(heroId)) {
        const ItemConfig* item = _tables.Get<ItemConfig>().At(card.ItemId);
        if (item && item->IsFightCard()) units.push_back(item->detailed_key);
    }
    return units;
}

float HeroManager::GetHeroAverageCardLevel(int heroId) const {
    const std::vector<UserCardItemData> cards = GetHeroCardList(heroId);
    int sum = 0;
    for (const UserCardItemData& card : cards) sum += GetShowingLevel(_tables, card);
    // Divides as floats, so levels 2 and 3 give 2.5. Without owned cards the result is 0, which
    // avoids a division by zero.
    return cards.empty() ? 0 : float(sum) / float(cards.size());
}
