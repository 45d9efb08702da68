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

// The goods on sale and their prices.
class SkuCatalogue : public Owner {
public:
    SkuCatalogue(Scope& app, const PayClient& client);

    // Lists the goods on sale, with the store's own prices if it has any. Fails if it is called too often.
    Task<ListSkuResult> ListSku();

    // Lists the goods on sale with the service's prices.
    Task<ListSkuResult> ListSkuInitPayment() const;

    // Makes sure that the store knows the goods on sale. False if that fails.
    Task<bool> EnsurePaymentModuleReady();

private:
    Task<ListSkuResult> ListWithPrices();
    Task<ProductPrices> InstallSkus(std::vector<SKU> skus);
    Task<ProductPrices> AskPrices(BasePayAgent* store) const;

    Scope& _app;
    const PayClient& _client;
    MainThread& _mainThread;
    ThrottleUtils& _throttles;
    std::optional<Task<ListSkuResult>> _listing;  // The current or last listing.
    bool _isReady = false;
};

}  // namespace PaymentService
