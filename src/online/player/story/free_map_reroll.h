#pragma once

#include <optional>

#include "engine/base/scope.h"
#include "engine/task/task.h"

class AccountCalls;
class GamePaymentManager;
class LoadingManager;
class Preferences;

// Draws another random map for a match that has not begun. The player may have to pay for it.
class FreeMapReroll : public Owner {
public:
    explicit FreeMapReroll(Scope& account);

    int NextCost(int difficulty, int difficultyLevel) const;

    // Returns whether the player may change the map. A payment stays valid until Use.
    Task<bool> Pay(int difficulty, int difficultyLevel);

    // Gives the next match another map. False if that isn't paid for.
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
    std::optional<Task<>> _payment;  // The latest payment. All callers wait for the same one.
};
