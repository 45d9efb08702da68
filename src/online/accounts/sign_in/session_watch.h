#pragma once

#include <optional>
#include <string>
#include <utility>

#include "online/accounts/session/user_auth_extensions.h"

// Notices when the server has ended the player's session: he was banned, has deleted his account, or changed his
// password on another device. Then it signs him out, whatever call was refused, and however many.
//
// A guest whose session was merely lost gets a new one, and the refused calls go again with that. He notices nothing.
class SessionWatch : public Owner {
public:
    explicit SessionWatch(Scope& app);

    // Why the player was signed out, for whoever tells him. Once; nullopt after a sign-out of his own.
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
    std::pair<std::string, int64_t> _replaced;  // The last lost token, and whose it was.
    std::optional<LoginFailure> _reason;
};
