/*
 * Awaits the privacy flow inside the try block, so an exception thrown after the flow has been
 * suspended also becomes a failed result.
 */
#include "online/services/agreement_client.h"

#include <exception>

#include "engine/base/guarded.h"
#include "online/services/service_call.h"  // Needed to compile its calls.

Task<PrivacyResult> AgreementClient::Setup() const {
    try {
        co_return co_await Flow().InitWithCommonHttpClient();
    } catch (const std::exception& error) {
        LogFailure("The privacy flow failed", std::current_exception());
        co_return PrivacyResult{false, error.what()};
    }
}
