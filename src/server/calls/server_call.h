#pragma once

#include <cstdint>
#include <filesystem>
#include <string>
#include <string_view>

#include "engine/time/wall_clock.h"
#include "server/calls/hashing_queue.h"
#include "server/calls/server_content.h"
#include "server/http/exchange.h"
#include "server/store/transaction.h"

inline constexpr int64_t SecondsInADay = 24 * 60 * 60;

// Tries to guess a password or a code: for each caller's address, and in total for all addresses from which the player
// has not signed in lately.
struct GuessQuotas {
    Quota ofACaller, ofAllStrangers;
};

// What one address may use up, so that no caller can fill the disk, take over an account or keep other players out. A
// whole family or school may share an address. docs/server.md explains the numbers.
struct CallQuotas {
    Quota newAccounts{100, 10 * 60};                                     // By address.
    Quota letters{50, 60}, lettersToOne{5, 5 * 60};                      // By address, and by address and recipient.
    GuessQuotas passwords{Quota(10, 15 * 60), Quota(100, 5 * 60)};       // Of one account.
    GuessQuotas codes{Quota(10, 2 * 60 * 60), Quota(30, 30 * 60)};       // For one number: at most 100 in a day.
    Quota giftCodes{20, 3 * 60};                                         // Unknown ones, by address.
    Quota identities{5, 12 * 60}, identifiedDevices{20, SecondsInADay};  // Of one account.
    Quota results{100, 60};                                              // Of one player's matches.
};

// What is the same for all calls of one server.
struct ServerSite {
    Database& database;
    const WallClock& clock;
    const ServerContent& content;
    std::string url;  // Scheme, host and port.
    std::filesystem::path outbox;
    bool isForFriends = false;  // Else there are neither announcements nor questionnaires.
    bool cheapPasswords = false;
    mutable HashingQueue hashing;
    mutable CallQuotas quotas;
};

// What a handler works with. The transaction is committed after it has returned, and before the answer leaves.
struct ServerCall {
    ServerCall(const ServerSite& site, const IncomingRequest& request);

    // In the caller's language.
    const std::string& Say(const Bilingual& text) const { return text[speaksChinese]; }
    const std::string& Text(const std::string& key) const { return Say(site.content.Text(key)); }
    const std::string& Translation(std::string_view name, std::string_view extension) const;  // "name.zh.extension"

    // The token that came with the request, good or not.
    std::string_view SentToken() const;

    std::string CallersDevice() const;  // Tells the devices of a player apart.
    std::string CallersGame() const;    // Tells the games apart that he has started, also those on one device.

    // Scheme, host and port as the caller has written them: only for what goes back to it.
    std::string Origin() const;

    const ServerSite& site;
    const IncomingRequest& request;
    Transaction db;
    const int64_t now;  // Unix seconds.
    const bool speaksChinese;
};

// The call of a player who has shown the token of a session.
struct PlayerCall : ServerCall {
    using ServerCall::ServerCall;

    int64_t player = 0;
    std::string token;
};
