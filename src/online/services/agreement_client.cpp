#include "online/services/agreement_client.h"

#include <exception>

#include "engine/base/guarded.h"

Task<ApiResult<AgreementInfo>> AgreementClient::AgreementsGetAsync(std::stop_token stop) const {
    return Call(AgreementApi::AgreementsGet, stop);
}

Task<ApiResult<AgreementInfo>> AgreementClient::AgreementsPostAsync(std::stop_token stop) const {
    return Call(AgreementApi::AgreementsPost, stop);
}

Task<PrivacyResult> AgreementClient::Setup() const {
    try {
        co_return co_await Flow().InitWithCommonHttpClient();
    } catch (const std::exception& error) {
        LogFailure("The privacy flow failed", std::current_exception());
        co_return PrivacyResult{false, error.what()};
    }
}
