#pragma once

#include <optional>
#include <vector>

#include "engine/base/scope.h"
#include "engine/task/task.h"
#include "online/backend/error_kind.h"
#include "online/backend/progress_messages.h"

class AccountCalls;
class Analytics;
class Configurator;
class GamePaymentManager;
class IapManager;
struct BattlePassConfig;
struct GameClientEvent;

// The experience gained towards a level, and the amount that the level needs.
struct BattlePassProgress {
    int exp = 0, span = 1;
};

// Nullopt once all levels are reached.
std::optional<BattlePassProgress> GetBattlePassProgress(const std::vector<const BattlePassConfig*>& pass, int exp);

// The signed-in player's two passes: the first pass and the season's pass.
class UserBattlePassManager : public Owner {
public:
    explicit UserBattlePassManager(Scope& account);

    // Nullopt until it is fetched.
    const std::optional<FetchBattlePassInfoResult>& BattlePassInfo() const { return _info; }
    Task<bool> FetchUserBattlePassInfo();
    void SetBattlePassInfo(FetchBattlePassInfoResult info);

    // The player can unlock the season's pass once the first pass is complete.
    bool IsFirstPassComplete() const;
    bool IsSeasonPassUnlocked() const;
    void UnlockSeasonPass();

    // Claims a level's reward on the free track (0) or the bought one (1). Nullopt if that fails.
    Task<std::optional<GeneralReward>> ClaimReward(BattlePassConfig level, int track);

    // The first level with a reward that can be claimed, or -1.
    int GetFirstFirstPassNotClaimedLevel() const;
    int GetFirstBattlePassNotClaimedLevel() const;

    // Buys the second track of one of the passes.
    Task<bool> BuySuperPass(bool firstPass);

    // The number of levels reached in the pass that the player is using.
    int GetCurrentBattlePassLevel() const;

    // The progress towards the next level. Once both passes are complete, the last level is shown as full.
    BattlePassProgress GetCurrentProgress() const;

    // Both send events to the analytics.
    void ReportLevel();  // Does nothing if the level has not changed.
    void ReportVisit() const;

private:
    Task<> ExplainRefusal(ErrorKind error, int passId);
    void ReplacePass(bool firstPass, UserBattlePassInfo info);

    Scope& _account;
    const Configurator& _tables;
    AccountCalls& _calls;
    Analytics& _analytics;
    GameClientEvent& _events;
    GamePaymentManager& _assets;
    IapManager& _purchases;
    std::optional<FetchBattlePassInfoResult> _info;
};
