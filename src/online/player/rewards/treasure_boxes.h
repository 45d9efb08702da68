#pragma once

#include <optional>
#include <set>
#include <string>
#include <vector>

#include "engine/base/scope.h"
#include "engine/task/task.h"
#include "online/backend/store_messages.h"
#include "online/player/assets/item_data.h"

class AccountCalls;
class Analytics;
class GamePaymentManager;
class NotificationHelper;
class Preferences;
class ServerTimeManager;

struct OpenedTreasureBox {
    std::vector<RewardItemData> rewards;

    // A box may look like a worse one at first. The player's taps then improve it.
    int startQuality = 0;                 // The quality before the first tap.
    std::vector<int> qualityUpgradeList;  // For each tap, the item id of the box that is shown after it.

    int itemId = -1;  // The item id of the box itself. -1 in the result of GetUnseenResult.
};

// The signed-in player's treasure boxes. Only one of them can unlock at a time.
class TreasureBoxes : public Owner {
public:
    explicit TreasureBoxes(Scope& account);

    std::vector<std::optional<TreasureBoxItemData>> GetAllSlotTreasureBoxes() const;
    bool IsTreasureBoxSlotFull() const;
    bool IsThereAnyUnlockingTreasureBox() const;

    int GetUnlockLeftTime(const TreasureBoxItemData& box) const;  // In seconds.
    int GetCostDiamond(const TreasureBoxItemData& box) const;     // The price of opening it now.

    Task<bool> UnlockTreasureBox(Guid id);

    // Opens a box, or returns nullopt. After a lost answer, call it again with the same id.
    Task<std::optional<OpenedTreasureBox>> OpenTreasureBox(Guid id, OpenTreasureBoxType openType);

    // The rewards of the last opened box until the player has seen them, even after a restart.
    std::optional<OpenedTreasureBox> GetUnseenResult();
    void OnResultSeen();

    // A box that the menu opens by itself. Nullopt if there is none or while the account is busy.
    std::optional<Guid> GetBoxToOpenUnasked() const;
    void OnMenuEntered() { _notOpened.clear(); }

private:
    void RefreshOpenBoxNotification();
    std::string ResultKey() const;
    std::string UnansweredKey() const;
    std::optional<TreasureBoxItemData> GetUnansweredBox() const;
    void KeepResult(const OpenedTreasureBox& opened);
    void AddQualitySteps(OpenedTreasureBox& opened, const TreasureBoxItemData& box) const;

    Scope& _account;
    const Configurator& _tables;
    const ServerTimeManager& _time;
    AccountCalls& _calls;
    Analytics& _analytics;
    NotificationHelper& _notifications;
    Preferences& _preferences;
    GamePaymentManager& _assets;
    std::set<Guid> _notOpened;
};
