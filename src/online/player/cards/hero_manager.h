#pragma once

#include <string>
#include <vector>

#include "engine/base/scope.h"
#include "engine/task/task.h"
#include "online/player/assets/item_data.h"
#include "sim/data/rows/account_rows.h"

class AccountCalls;
class Analytics;
class GamePaymentManager;
class RoomLobby;
struct GameClientEvent;

// The leaders of matches: which the signed-in player has, and which of his cards belong to each. A hero without a row
// has none.
class HeroManager : public Owner {
public:
    explicit HeroManager(Scope& account);

    // Who leads the player's next match.
    int GetSelectedHero() const;
    bool SelectHero(int heroId);         // False for one that the player does not have.
    void SelectNeighbour(int distance);  // Among those that he has, in their order. The ends meet.

    bool IsHeroUnlocked(int heroId) const;
    Task<bool> UnlockHero(int heroId);
    int GetHeroUnlockCardCount(const HeroConfig& hero) const;  // Of its cards that he owns.

    // Each in the order of the hero's row. The second has a card with a count of 0 for one that he lacks.
    std::vector<UserCardItemData> GetHeroCardList(int heroId) const;
    std::vector<UserCardItemData> GetHeroCardListByHeroAndType(int heroId, ItemType type) const;
    std::vector<UserCardItemData> GetAvailableCardListByHeroAndType(int heroId, ItemType type) const;

    // The keys of the soldiers and towers that he can have with this hero.
    std::vector<std::string> GetHeroAvailableBattleUnitList(int heroId) const;

    float GetHeroAverageCardLevel(int heroId) const;

private:
    Scope& _account;
    const Configurator& _tables;
    AccountCalls& _calls;
    Analytics& _analytics;
    GameClientEvent& _events;
    GamePaymentManager& _assets;
    RoomLobby& _rooms;
};
