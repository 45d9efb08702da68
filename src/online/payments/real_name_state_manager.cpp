/*
 * Passes a price to the installed check; without one it answers with a success whose StatusCode is
 * -1, so a caller testing just IsOk goes on.
 */
#include "online/payments/real_name_state_manager.h"

#include "engine/base/log.h"

Task<PaymentService::CheckCanPurchase> PaymentService::RealNameStateManager::CanPurchase(double price) const {
    if (_canPurchaseFunc) co_return co_await _canPurchaseFunc(price);
    LogInfo(
        "This channel has not found any anti-addiction library implementation. If you confirm that this channel wants "
        "to completely remove the anti-addiction logic, please ignore this log.");
    co_return CanPurchaseResult{.StatusCode = -1};
}
