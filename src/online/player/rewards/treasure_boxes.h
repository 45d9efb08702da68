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

    // A box may arrive as a worse one that gets better: its quality at first, and the box that it is after each tap.
    // Qualities rise, and the last one is the box itself.
    int startQuality = 0;
    std::vector<int> qualityUpgradeList;

    int itemId = -1;  // Of the box; not known any more once its opening was interrupted.
};

// The signed-in player's treasure boxes. Most wait in slots, where one at a time unlocks.
class TreasureBoxes : public Owner {
public:
    explicit TreasureBoxes(Scope& account);

    std::vector<std::optional<TreasureBoxItemData>> GetAllSlotTreasureBoxes() const;
    bool IsTreasureBoxSlotFull() const;
    bool IsThereAnyUnlockingTreasureBox() const;

    int GetUnlockLeftTime(const TreasureBoxItemData& box) const;  // In seconds.
    int GetCostDiamond(const TreasureBoxItemData& box) const;     // To open it now.

    Task<bool> UnlockTreasureBox(Guid id);

    // Nullopt when it could not be opened. A box that is gone, though the answer never came, can be asked for again.
    Task<std::optional<OpenedTreasureBox>> OpenTreasureBox(Guid id, OpenTreasureBoxType openType);

    // What the last opened box has brought, until the player has seen it: also after the game has ended meanwhile.
    std::optional<OpenedTreasureBox> GetUnseenResult();
    void OnResultSeen();

    // A box that lies in no slot, or one that is gone without an answer, for the menu opens these by itself; nullopt
    // while the account is busy. It does not get one again that it could not open, until it is entered anew.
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
