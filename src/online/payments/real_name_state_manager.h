#pragma once

#include <functional>
#include <string>
#include <utility>

#include "engine/base/result.h"
#include "engine/task/task.h"

namespace PaymentService {

struct CanPurchaseResult {
    int StatusCode = 0;
    double RemainingAmount = 0;
};

struct CanPurchaseError {
    int StatusCode = 0;
    std::string RawMessage, LocalizationMessage;  // LocalizationMessage is for the player.
};

using CheckCanPurchase = Result<CanPurchaseResult, CanPurchaseError>;

// Holds the function that allows or refuses purchases.
class RealNameStateManager {
public:
    using CanPurchaseFunc = std::function<Task<CheckCanPurchase>(double price)>;

    void SetCanPurchaseFunc(CanPurchaseFunc function) { _canPurchaseFunc = std::move(function); }

    // Allows every purchase if no function is set.
    Task<CheckCanPurchase> CanPurchase(double price) const;

private:
    CanPurchaseFunc _canPurchaseFunc;
};

}  // namespace PaymentService
