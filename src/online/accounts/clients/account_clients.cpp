#include "online/accounts/clients/account_clients.h"

#include <utility>

#include "online/services/service_call.h"  // Instantiates the calls.

namespace UserAuthService {
namespace {

CallPolicy UserProfilePolicy() {
    CallPolicy policy{.package = "Pandrel.Services.UserAuthService",
                      .responseLog = "[UserAuthClient] received response: "};
    policy.dialect.longsAsText = true;
    return policy;
}

CallPolicy UserAuthPolicy() {
    CallPolicy policy = UserProfilePolicy();
    policy.offlineError = int(LoginErrorKind::NetworkUnavailable);
    policy.offlineMessage = "Network unavailable";
    return policy;
}

}  // namespace

UserAuthClient::UserAuthClient(std::string baseUrl, HttpClient& http)
    : ServiceClient(std::move(baseUrl), http, UserAuthPolicy()) {}

UserProfileClient::UserProfileClient(std::string baseUrl, HttpClient& http)
    : ServiceClient(std::move(baseUrl), http, UserProfilePolicy()) {}

}  // namespace UserAuthService
