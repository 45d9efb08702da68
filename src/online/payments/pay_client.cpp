/*
 * Gives ServiceClient the payment package and the JSON dialect that writes 64-bit integers as
 * text.
 */
#include "online/payments/pay_client.h"

#include <utility>

#include "online/services/service_call.h"  // Instantiates the calls.

namespace PaymentService {

PayClient::PayClient(std::string baseUrl, HttpClient& http)
    : ServiceClient(std::move(baseUrl), http, {.package = "Pandrel.Payment.V1", .dialect = PaymentJson}) {}

}  // namespace PaymentService
