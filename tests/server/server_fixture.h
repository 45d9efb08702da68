/*
 * Gives each test its own running server and a client for it, plus shortcuts for common account
 * steps. Requests go through RawClient, while verification codes and table rows are read from the
 * TestServer directly. Registration ties these together: it requests a code, reads it back from
 * the server and keeps the resulting login in the shared client.
 */
#pragma once

#include <gmock/gmock.h>

#include <string>

#include "online/accounts/clients/user_profile_messages.h"
#include "server/raw_client.h"
#include "server/test_server.h"

// A server, and a client that is not signed in yet.
class ServerFixture : public testing::Test {
protected:
    static constexpr int Accepted = RawAnswer::Accepted;
    static inline const std::string Phone = "13800000000", Email = "ann@example.org", FirstPassword = "correct4horse";

    RawClient NewClient() const { return {server.Port()}; }

    // Returns a client that is not signed in. Each number stands for a different address.
    RawClient NewStranger(unsigned number = 1) const {
        return {.port = server.Port(), .host = INADDR_LOOPBACK + number};
    }

    RawClient NewGuest() const {
        RawClient guest = NewClient();
        guest.Keep(guest.CallAsGuest(""));
        return guest;
    }

    std::string SentCode(const std::string& recipient) const {
        using namespace UserAuthService;
        // An "@" makes the recipient an email address; without one it counts as a phone number.
        const auto kind = recipient.find('@') == recipient.npos ? VerificationKind::Phone : VerificationKind::Email;
        EXPECT_EQ(client.Call(SendVerificationCode, {kind, recipient}).Error(), Accepted);
        return server.CodeFor(recipient);
    }

    UserAuthService::LoginReply RegisterPhone(const std::string& phone = Phone) {
        return client.Keep(client.Call(UserAuthService::RegisterByPhone, {phone, FirstPassword, SentCode(phone)}));
    }

    TypedAnswer<UserAuthService::LoginReply> LogIn(const std::string& account, const std::string& password) const {
        return client.Call(UserAuthService::Login, {UniversalSdkType::Phone, account, password});
    }

    RawAnswer OpenLink(const std::string& link, const std::string& password) const {
        // The password is not escaped, so it must hold no character with a meaning in form data,
        // such as "&" or "%".
        return client.Post(link, "password=" + password);
    }

    static bool IsSignedIn(const RawClient& somebody) {
        return somebody.Call(UserAuthService::GetUserProfile).status == 200;
    }

    std::string AllRows() const {
        // The inner query builds one SELECT for each table, such as "SELECT * FROM users;" for a
        // table `users`, and the outer call runs them all.
        return server.Sql(server.Sql("SELECT 'SELECT * FROM ' || name || ';' FROM sqlite_schema WHERE type = 'table'"));
    }

    // Must stay above `client`, whose initializer asks the server for its port.
    TestServer server;
    RawClient client = NewClient();
};
