#pragma once

class AccountStateManager;

// What the player may do with the account that is signed in.
struct AccountActions {
    bool changeEmail = false, changePhone = false, bindPhone = false;
    bool bindApple = false, bindGoogle = false;
    bool resetPassword = false, logOut = false;

    bool operator==(const AccountActions&) const = default;

    // By the rules of the distribution. An account of a platform's channel (`isOfChannel`) has other rules.
    static AccountActions Of(const AccountStateManager& accounts, bool isOfChannel);
};
