#pragma once

#include <optional>
#include <string>
#include <utility>

#include "online/accounts/session/user_auth_extensions.h"

// Signs the player out when the server has ended his session, for example because he was banned. A guest whose session
// was merely lost gets a new one without noticing.
class SessionWatch : public Owner {
public:
    explicit SessionWatch(Scope& app);

    // Why the player was signed out; returned only once. Nullopt if he signed out himself.
    std::optional<LoginFailure> TakeReason() { return std::exchange(_reason, std::nullopt); }

private:
    Task<bool> HasNewSession(std::string authorization, HttpResponse refusal);
    Task<bool> Check();
    Task<bool> LogInAgain(std::string token);
    void SignOut(LoginFailure reason);

    AccountStateManager& _state;
    UserAuthExtensions& _auth;
    const Accounts::Localization& _texts;
    std::optional<Task<bool>> _check;
    std::pair<std::string, int64_t> _replaced;  // The last lost token, and its user's id.
    std::optional<LoginFailure> _reason;
};
