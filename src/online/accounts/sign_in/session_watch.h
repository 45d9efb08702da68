#pragma once

#include <optional>
#include <string>
#include <utility>

#include "online/accounts/session/user_auth_extensions.h"

// Signs the player out when the server has ended his session. A guest is signed in again if possible.
class SessionWatch : public Owner {
public:
    explicit SessionWatch(Scope& app);

    // Returns why the server has ended the player's session. Nullopt if it has not done so since the last call.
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
    std::pair<std::string, int64_t> _replaced;  // The last replaced session: its token and its user's id.
    std::optional<LoginFailure> _reason;
};
