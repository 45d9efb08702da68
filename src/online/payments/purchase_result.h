#pragma once

#include <exception>

#include "engine/base/result.h"
#include "engine/base/scope.h"
#include "engine/text/named_enum.h"
#include "online/payments/payment_messages.h"

namespace PaymentService {

ENUM(PurchaseErrorKind, UnKnowError, OrderAlreadyClaimed, SkuNotFound, InvalidArguments, OrderNotFound,
     OrderHasBeenExpired, Cancelled, NativePayFailure, PaymentModuleNotReady, InternalError, AntiaddictionLimit);

using PurchaseResult = Result<Order, Failure<PurchaseErrorKind>>;

// Tells the player if the purchase failed because he already owns the item.
void ShowUINotification(Scope& app, const PurchaseResult& result);

template <typename Kind, typename Exception>
Failure<Kind> FailureBy(Kind kind, const Exception& cause) {
    return {.Error = kind, .Exception = std::make_exception_ptr(cause)};
}

}  // namespace PaymentService
