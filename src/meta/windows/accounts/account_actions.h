#pragma once

class AccountStateManager;

// What the player may do with the account that is signed in.
struct AccountActions {
    bool changeEmail = false, changePhone = false, bindPhone = false;
    bool bindApple = false, bindGoogle = false;
    bool resetPassword = false, logOut = false;

    bool operator==(const AccountActions&) const = default;

    // Applies the distribution's rules, which differ for the accounts of a platform's channel (`isOfChannel`).
    static AccountActions Of(const AccountStateManager& accounts, bool isOfChannel);
};
