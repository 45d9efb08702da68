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

// Experience towards a level, and how much it takes.
struct BattlePassProgress {
    int exp = 0, span = 1;
};

// Nullopt when all levels are reached.
std::optional<BattlePassProgress> GetBattlePassProgress(const std::vector<const BattlePassConfig*>& pass, int exp);

// The signed-in player's two passes: the first that everybody has, and the season's.
class UserBattlePassManager : public Owner {
public:
    explicit UserBattlePassManager(Scope& account);

    // Absent until it was fetched.
    const std::optional<FetchBattlePassInfoResult>& BattlePassInfo() const { return _info; }
    Task<bool> FetchUserBattlePassInfo();
    void SetBattlePassInfo(FetchBattlePassInfoResult info);

    // The season's pass counts for the player once he has completed the first one and opened it.
    bool IsFirstPassComplete() const;
    bool IsSeasonPassUnlocked() const;
    void UnlockSeasonPass();

    // A level's reward on the free track (0) or the bought one (1). Nullopt when it could not be claimed.
    Task<std::optional<GeneralReward>> ClaimReward(BattlePassConfig level, int track);

    // The first level with a reward that can be claimed now, or -1.
    int GetFirstFirstPassNotClaimedLevel() const;
    int GetFirstBattlePassNotClaimedLevel() const;

    // Opens the second track of one of them.
    Task<bool> BuySuperPass(bool firstPass);

    // How many levels he has reached of the pass that counts for him now.
    int GetCurrentBattlePassLevel() const;

    // Towards its next level. At the end of the pass it stands at the whole of the last one.
    BattlePassProgress GetCurrentProgress() const;

    // To the analytics: once for each change of his level, and whenever he looks at his passes.
    void ReportLevel();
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
