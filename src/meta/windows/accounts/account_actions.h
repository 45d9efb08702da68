#pragma once

class AccountStateManager;

// What the player may do with the account that is signed in.
struct AccountActions {
    bool changeEmail = false, changePhone = false, bindPhone = false;
    bool bindApple = false, bindGoogle = false;
    bool resetPassword = false, logOut = false;

    bool operator==(const AccountActions&) const = default;

    // As the distribution allows it, which has rules of its own for accounts of a platform's channel.
    static AccountActions Of(const AccountStateManager& accounts, bool isOfChannel);
};
