#pragma once

#include <functional>

#include "online/platform/kit/config/game_config.h"

// Changes in place what a distribution says about password accounts, before the bootstrap.
class AccountSdkConfigBuilder {
public:
    using Action = std::function<void(AccountSdkConfigBuilder&)>;

    static GameConfig& Build(GameConfig& config, const Action& adjust) {
        return AccountSdkConfigBuilder(config).Run(adjust).Config;
    }

    explicit AccountSdkConfigBuilder(GameConfig& config) : Config(config) {}

    AccountSdkConfigBuilder& Run(const Action& adjust);

    // For logins and registrations, where the distribution has passwords at all.
    AccountSdkConfigBuilder& UsePasswordAuthAccountType(PasswordAuthAccountType type);
    AccountSdkConfigBuilder& DisableProfileFieldByPasswordAccountType(PasswordAuthAccountType type);
    AccountSdkConfigBuilder& UseComplexPasswordCheck(bool use);

    GameConfig& Config;

private:
    AccountSdkConfigBuilder& SetEditable(PasswordAuthAccountType field, EditableKind editable);
};
