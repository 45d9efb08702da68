#pragma once

#include <functional>

#include "online/platform/kit/config/game_config.h"

// Changes the rules for password accounts in a GameConfig. Use it before AccountSdk::Bootstrap.
class AccountSdkConfigBuilder {
public:
    using Action = std::function<void(AccountSdkConfigBuilder&)>;

    static GameConfig& Build(GameConfig& config, const Action& adjust) {
        return AccountSdkConfigBuilder(config).Run(adjust).Config;
    }

    explicit AccountSdkConfigBuilder(GameConfig& config) : Config(config) {}

    AccountSdkConfigBuilder& Run(const Action& adjust);

    // Sets whether players log in and register with a phone number, an e-mail address or either.
    AccountSdkConfigBuilder& UsePasswordAuthAccountType(PasswordAuthAccountType type);
    AccountSdkConfigBuilder& DisableProfileFieldByPasswordAccountType(PasswordAuthAccountType type);
    AccountSdkConfigBuilder& UseComplexPasswordCheck(bool use);

    GameConfig& Config;

private:
    AccountSdkConfigBuilder& SetEditable(PasswordAuthAccountType field, EditableKind editable);
};
