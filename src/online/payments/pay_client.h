/*
 * Offers the payment operations as typed methods. Each passes its operation constant, the body if
 * there is one, and the stop token to ServiceClient's Call. No payment state is kept here, and the
 * methods are const, so Payment can share one const client with its catalogue and order book.
 */
#pragma once

#include <stop_token>
#include <string>

#include "online/payments/payment_messages.h"
#include "online/services/service_client.h"

namespace PaymentService {

struct PayClient : ServiceClient {
    PayClient(std::string baseUrl, HttpClient& http);

    auto ListSKUAsync(const ListSKURequest& body = {}, std::stop_token stop = {}) const {
        return Call(ListSKU, body, stop);
    }
    auto ListOrderAsync(const ListOrderRequest& body = {}, std::stop_token stop = {}) const {
        return Call(ListOrder, body, stop);
    }
    auto ListUnshippedOrdersAsync(std::stop_token stop = {}) const { return Call(ListUnshippedOrders, stop); }
    auto ClaimUnshippedOrdersAsync(std::stop_token stop = {}) const { return Call(ClaimUnshippedOrders, stop); }
    // The body has no default here, because a purchase needs a SKU.
    auto PurchaseAsync(const PurchaseRequest& body, std::stop_token stop = {}) const {
        return Call(Purchase, body, stop);
    }
    auto QueryOrderAsync(const QueryOrderRequest& body, std::stop_token stop = {}) const {
        return Call(QueryOrder, body, stop);
    }
    auto ClaimAsync(const ClaimRequest& body, std::stop_token stop = {}) const { return Call(Claim, body, stop); }
};

}  // namespace PaymentService
