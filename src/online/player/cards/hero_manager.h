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

// The signed-in player's heroes, and which of his cards belong to each. A hero without a row in the table has no cards.
class HeroManager : public Owner {
public:
    explicit HeroManager(Scope& account);

    // The hero of the player's next match.
    int GetSelectedHero() const;
    bool SelectHero(int heroId);         // False if the player does not have the hero.
    void SelectNeighbour(int distance);  // Selects another of the player's heroes; the list wraps around.

    bool IsHeroUnlocked(int heroId) const;
    Task<bool> UnlockHero(int heroId);
    int GetHeroUnlockCardCount(const HeroConfig& hero) const;  // How many of the hero's cards the player owns.

    // The hero's cards, in the order of the table. GetHeroCardListByHeroAndType also returns cards that the player
    // lacks, with a count of 0.
    std::vector<UserCardItemData> GetHeroCardList(int heroId) const;
    std::vector<UserCardItemData> GetHeroCardListByHeroAndType(int heroId, ItemType type) const;
    std::vector<UserCardItemData> GetAvailableCardListByHeroAndType(int heroId, ItemType type) const;

    // The keys of the soldiers and towers that the player can use with this hero.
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
