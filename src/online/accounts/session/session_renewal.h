#pragma once

#include <stdexcept>

#include "online/accounts/session/account_state_manager.h"

class SessionRenewal : public Owner {
public:
    explicit SessionRenewal(Scope& app);

    bool HasSession() const;

    // Tries up to three times. Fails with Cancelled if the player signs in or out meanwhile.
    Task<LoginGenericResult> Renew(UniversalSdkType kind);

private:
    struct AutoRenewRetryError : std::runtime_error {
        AutoRenewRetryError() : std::runtime_error("AutoRenewRetryError") {}
    };

    Task<LoginGenericResult> Attempt(Accounts::Session session, UniversalSdkType kind);
    LoginFailure Refused(const Accounts::Session& session, const Errors::ApiException& error);
    template <typename Exception>
    LoginFailure GiveUp(const Accounts::Session& session, const Exception& cause);

    AccountStateManager& _state;
    const Accounts::Localization& _texts;
    MainThread& _mainThread;
    LogHelper& _log;
};
