#pragma once

#include <string>
#include <utility>
#include <vector>

#include "online/accounts/clients/user_auth_messages.h"

// A call that ends with this exception is refused, and its uncommitted changes are undone.
struct Refusal {
    using Details = std::vector<std::pair<std::string, std::string>>;

    template <typename Code>
    Refusal(Code code, std::string text, Details furtherDetails = {})
        : error(int(code)), message(std::move(text)), details(std::move(furtherDetails)) {}

    // Not CommonErrorCodes::INVALID_INPUT, because its number means "taken" in the reply to a registration.
    static constexpr int InvalidInput = int(UserAuthService::LoginErrorKind::InvalidArgument);
    static Refusal Invalid(std::string what) { return {InvalidInput, std::move(what)}; }

    static Refusal NotSignedIn() {
        Refusal refusal(UserAuthService::LoginErrorKind::Unauthenticated, "the session is unknown or has ended");
        refusal.status = 401;
        return refusal;
    }

    int status = 400;
    int error;
    std::string message;
    Details details;
};
