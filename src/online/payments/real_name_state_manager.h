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
    std::string RawMessage, LocalizationMessage;  // The second is for the player.
};

using CheckCanPurchase = Result<CanPurchaseResult, CanPurchaseError>;

// The gate before each purchase that names its price. Real name sets it where the purchases of minors are limited. The
// app's scope has one.
class RealNameStateManager {
public:
    using CanPurchaseFunc = std::function<Task<CheckCanPurchase>(double price)>;

    void SetCanPurchaseFunc(CanPurchaseFunc function) { _canPurchaseFunc = std::move(function); }

    // Without a function everybody may.
    Task<CheckCanPurchase> CanPurchase(double price) const;

private:
    CanPurchaseFunc _canPurchaseFunc;
};

}  // namespace PaymentService
