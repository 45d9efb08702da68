#pragma once

#include "engine/base/scope.h"
#include "engine/task/task.h"

class AccountCalls;
class GamePaymentManager;
class LoadingManager;
class MainThread;

// Another map for a free match that has not begun yet: at first for nothing, then for ever more coins.
class FreeMapReroll : public Owner {
public:
    explicit FreeMapReroll(Scope& account);

    int NextCost(int difficulty, int difficultyLevel) const;

    // Whether he may have it. Whoever asked then starts the match anew.
    Task<bool> Pay(int difficulty, int difficultyLevel);

private:
    Task<> NoticePayment(int coinsBefore, int cost);

    Scope& _account;
    MainThread& _mainThread;
    AccountCalls& _calls;
    GamePaymentManager& _assets;
    LoadingManager& _loading;
    bool _isPaid = false;  // Without an answer in time: the next one costs nothing.
};
