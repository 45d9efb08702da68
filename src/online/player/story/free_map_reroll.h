#pragma once

#include <optional>

#include "engine/base/scope.h"
#include "engine/task/task.h"

class AccountCalls;
class GamePaymentManager;
class LoadingManager;
class Preferences;

// Another map for a free match that has not begun yet: at first for nothing, then for ever more coins.
class FreeMapReroll : public Owner {
public:
    explicit FreeMapReroll(Scope& account);

    int NextCost(int difficulty, int difficultyLevel) const;

    // Whether the player may have it now. Until somebody uses it, the next one costs nothing.
    Task<bool> Pay(int difficulty, int difficultyLevel);

    // The next match there gets another map. False when it is not paid for, or no longer.
    bool Use(int difficulty, int difficultyLevel);

private:
    int Price(int difficulty, int difficultyLevel) const;
    Task<> AskForPayment(int difficulty, int difficultyLevel);
    bool IsPaid() const;
    void SetPaid(bool paid) const;
    std::string PaidKey() const;

    Scope& _account;
    Preferences& _preferences;
    AccountCalls& _calls;
    GamePaymentManager& _assets;
    LoadingManager& _loading;
    std::optional<Task<>> _payment;  // The last one. All who ask meanwhile share it.
};
