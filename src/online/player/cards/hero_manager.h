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

// The signed-in player's heroes, and which of his cards belong to each.
class HeroManager : public Owner {
public:
    explicit HeroManager(Scope& account);

    int GetSelectedHero() const;
    bool SelectHero(int heroId);         // False if the player does not have the hero.
    void SelectNeighbour(int distance);  // Selects another of the player's heroes; the list wraps around.

    bool IsHeroUnlocked(int heroId) const;
    Task<bool> UnlockHero(int heroId);
    int GetHeroUnlockCardCount(const HeroConfig& hero) const;  // How many of the hero's cards the player owns.

    // The hero's cards that the player owns.
    std::vector<UserCardItemData> GetHeroCardList(int heroId) const;
    // Also returns cards that the player lacks, with a count of 0.
    std::vector<UserCardItemData> GetHeroCardListByHeroAndType(int heroId, ItemType type) const;
    // Only cards that the player owns.
    std::vector<UserCardItemData> GetAvailableCardListByHeroAndType(int heroId, ItemType type) const;

    // The keys of the soldier groups and towers on the hero's cards that the player owns.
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
