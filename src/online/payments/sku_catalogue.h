#pragma once

#include <optional>
#include <vector>

#include "engine/base/scope.h"
#include "engine/task/main_thread.h"
#include "online/payments/pay_client.h"
#include "online/payments/purchase_result.h"
#include "online/platform/agents/pay_records.h"

class BasePayAgent;
class ThrottleUtils;

namespace PaymentService {

ENUM(ListSkuErrorKind, UnknownError, PaymentModuleNotReady, ListSkutThrottled);
using ListSkuResult = Result<std::vector<SKU>, Failure<ListSkuErrorKind>>;

// What is on sale. The service lists it; the store that takes the money has to know of it, and tells the prices in the
// player's own currency.
class SkuCatalogue : public Owner {
public:
    SkuCatalogue(Scope& app, const PayClient& client);

    // With the store's prices. Callers share a listing that is under way, and too many in a row are refused.
    Task<ListSkuResult> ListSku();

    // As the service has it. The store hears nothing.
    Task<ListSkuResult> ListSkuInitPayment() const;

    // Whether the store knows what is on sale. It is told if that has not succeeded yet.
    Task<bool> EnsurePaymentModuleReady();

private:
    Task<ListSkuResult> ListWithPrices();
    Task<ProductPrices> InstallSkus(std::vector<SKU> skus);
    Task<ProductPrices> AskPrices(BasePayAgent* store) const;

    Scope& _app;
    const PayClient& _client;
    MainThread& _mainThread;
    ThrottleUtils& _throttles;
    std::optional<Task<ListSkuResult>> _listing;  // The last one.
    bool _isReady = false;
};

}  // namespace PaymentService
