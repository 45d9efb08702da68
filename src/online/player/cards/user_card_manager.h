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

// The signed-in player's cards. What a card does and what its levels cost stands in card_lookups.h and card_stats.h.
class UserCardManager : public Owner {
public:
    explicit UserCardManager(Scope& account);

    std::vector<UserCardItemData> GetAllSoldierCards() const;
    std::vector<UserCardItemData> GetAllFightCards() const;  // Of soldiers and towers.
    std::vector<UserCardItemData> GetAllBuildingCards() const;

    // The row of the player's own card for a unit, or null.
    const FightCardConfig* GetCurrentFightCardConfigByKey(std::string_view key) const;

    bool CanUpgrade(const UserCardItemData& card) const;
    int GetOneKeyUpgradeCostCoin(const UserCardItemData& card) const;

    // By one level, or by as many as he can pay for. Gives the card as it was; nullopt when nothing has changed.
    Task<std::optional<UserCardItemData>> UpgradeCard(int itemId, bool oneKey);

    // The day's cards join those of his hero in every match: what the backend has drawn, and what he got within a day.
    Task<bool> FetchDailyCardPoolFromServer(Hints hints);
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
    std::vector<int> _dailyCardPool;  // Items.
};
