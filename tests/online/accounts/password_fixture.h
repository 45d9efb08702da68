/*
 * Gives password tests short ways to run the account flows of the game and to play the user's part
 * outside it, such as confirming the dialog, reading a code or opening a mailed link. The flows
 * come from the current app, while codes and links come from the server, and the two have separate
 * clocks that must move together. Several helpers end by emptying the list of seen events, so a
 * test that wants to compare events has to call the flow itself.
 */
#pragma once

#include <chrono>
#include <ostream>
#include <string>
#include <utility>
#include <vector>

#include "online/accounts/account_fixture.h"
#include "online/accounts/password/account_sdk_controller.h"
#include "online/platform/http/http_stack.h"

class PasswordFixture : public AccountFixture {
protected:
    using Lines = std::vector<std::string>;

    static inline const std::string Address = "ann@gmail.com", NewPassword = "battery5staple";

    // Meant to be passed to Start as a change of the configuration. GrantTypes must be set and not
    // empty, as its first entry is changed.
    static void AllowBothKinds(GameConfig& config) {
        config.Distro.GrantTypes->front().Password.AllowLogin = PasswordAuthAccountType::PhoneAndEmail;
    }
    static AccountOutcome Done(std::string text) { return {true, std::move(text)}; }
    static AccountOutcome Refused(std::string text) { return {false, std::move(text)}; }

    AccountSdkController& Flows() { return app->Get<AccountSdkController>(); }
    PasswordAuthService& Service() { return app->Get<PasswordAuthService>(); }
    AccountOutcome Await(const AccountFlow& flow) { return app->Await(flow); }

    // The game and the server each measure time with their own clock. Moving just one would leave
    // the other side still refusing or counting down.
    void Pass(std::chrono::seconds time) {
        app->Need<ManualWallClock>().Advance(time);
        server.clock.Advance(time);
    }
    // One second more than the countdown of 60 that the game announces after sending a code.
    void OutwaitThrottles() { Pass(std::chrono::seconds(61)); }

    // The flow is returned unfinished. The dialog has to be confirmed before anyone awaits it,
    // since the code is sent after the confirmation.
    AccountFlow SendSmsAndConfirm(const std::string& number) {
        const AccountFlow sending = Flows().SendSmsCode(number);
        app->dialog.onConfirm();
        return sending;
    }

    // Requests a code and returns it. Also empties the list that app->Seen() returns.
    std::string FetchCode(const std::string& recipient) {
        OutwaitThrottles();
        const bool isAddress = recipient.find('@') != recipient.npos;
        EXPECT_TRUE(Await(isAddress ? Flows().SendEmailCode(recipient) : SendSmsAndConfirm(recipient)).ok);
        app->Seen();
        return server.CodeFor(recipient);
    }

    // Sends the password to the newest link for the address.
    int OpenLinkFor(const std::string& address, const std::string& password) {
        // The password goes into the form as it is, so it must not contain characters with a
        // meaning there, such as & or %.
        const HttpRequest form{
            .method = HttpMethod::Post, .url = server.LinkFor(address), .body = "password=" + password};
        return app->Await(app->Get<HttpStack>().Send(form)).Unwrap().status;
    }

    // Needs an address without an account and a game that allows email. The account exists once
    // the link is opened. Unlike LogsIn and FetchCode, this does not move the clocks.
    void RegisterAddress(const std::string& address = Address) {
        EXPECT_TRUE(Await(Flows().EmailRegiste(address, "", Password, Password)).ok);
        EXPECT_EQ(OpenLinkFor(address, Password), 200);
        app->Seen();
    }

    bool LogsIn(const std::string& account, const std::string& password) {
        OutwaitThrottles();
        const bool ok = Await(Flows().EmailOrPhoneLogin(account, password)).ok;
        app->Seen();
        return ok;
    }
};

// GoogleTest finds this by the type of the argument, so a failed comparison prints the text of the
// outcome. It is inline because several sources may include the header.
inline void PrintTo(const AccountOutcome& outcome, std::ostream* out) { *out << outcome.ToString(); }
