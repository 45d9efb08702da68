#pragma once

#include <functional>

#include "online/platform/kit/config/game_config.h"

// Changes a distribution's rules for password accounts, in place and before the bootstrap.
class AccountSdkConfigBuilder {
public:
    using Action = std::function<void(AccountSdkConfigBuilder&)>;

    static GameConfig& Build(GameConfig& config, const Action& adjust) {
        return AccountSdkConfigBuilder(config).Run(adjust).Config;
    }

    explicit AccountSdkConfigBuilder(GameConfig& config) : Config(config) {}

    AccountSdkConfigBuilder& Run(const Action& adjust);

    // Sets the type for logins and registrations. Does nothing if the distribution has no password accounts.
    AccountSdkConfigBuilder& UsePasswordAuthAccountType(PasswordAuthAccountType type);
    AccountSdkConfigBuilder& DisableProfileFieldByPasswordAccountType(PasswordAuthAccountType type);
    AccountSdkConfigBuilder& UseComplexPasswordCheck(bool use);

    GameConfig& Config;

private:
    AccountSdkConfigBuilder& SetEditable(PasswordAuthAccountType field, EditableKind editable);
};
