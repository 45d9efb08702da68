#pragma once

class AccountStateManager;

// What the player may do with the account that is signed in.
struct AccountActions {
    bool changeEmail = false, changePhone = false, bindPhone = false;
    bool bindApple = false, bindGoogle = false;
    bool resetPassword = false, logOut = false;

    bool operator==(const AccountActions&) const = default;

    // `isOfChannel` is true if the player has signed in with another platform's account.
    static AccountActions Of(const AccountStateManager& accounts, bool isOfChannel);
};
