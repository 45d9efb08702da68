#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "engine/base/scope.h"
#include "engine/task/task.h"
#include "online/player/assets/item_data.h"
#include "sim/data/lookups/card_lookups.h"

class AccountCalls;
class Analytics;
class GamePaymentManager;
class ServerTimeManager;
enum class Hints;
struct GameClientEvent;

// The signed-in player's cards.
class UserCardManager : public Owner {
public:
    explicit UserCardManager(Scope& account);

    std::vector<UserCardItemData> GetAllSoldierCards() const;
    std::vector<UserCardItemData> GetAllFightCards() const;  // The cards of soldiers and towers.
    std::vector<UserCardItemData> GetAllBuildingCards() const;

    // Returns the row for the level of the player's card. Null if he has no card of this unit.
    const FightCardConfig* GetCurrentFightCardConfigByKey(std::string_view key) const;

    bool CanUpgrade(const UserCardItemData& card) const;
    int GetOneKeyUpgradeCostCoin(const UserCardItemData& card) const;

    // Upgrades the card by one level, or with `oneKey` by all levels that the player can pay for.
    // Returns the card as it was before, or nullopt on failure.
    Task<std::optional<UserCardItemData>> UpgradeCard(int itemId, bool oneKey);

    // Fetches the cards that any hero can use today.
    Task<bool> FetchDailyCardPoolFromServer(Hints hints);
    // Includes the fight cards that the player first received in the last 24 hours.
    std::vector<UserCardItemData> GetDailyCardPool() const;

private:
    template <typename Condition>
    std::vector<UserCardItemData> CardsWhose(Condition fits) const;

    const Configurator& _tables;
    const ServerTimeManager& _time;
    AccountCalls& _calls;
    Analytics& _analytics;
    GameClientEvent& _events;
    GamePaymentManager& _assets;
    std::vector<int> _dailyCardPool;  // Item ids.
};
