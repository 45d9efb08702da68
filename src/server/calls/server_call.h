#pragma once

#include <atomic>
#include <cstdint>
#include <filesystem>
#include <string>
#include <string_view>

#include "engine/time/wall_clock.h"
#include "server/calls/server_content.h"
#include "server/http/exchange.h"
#include "server/http/quota.h"
#include "server/store/caller_turns.h"
#include "server/store/transaction.h"

inline constexpr int64_t SecondsInADay = 24 * 60 * 60;

// Limits guesses at a password or a code, as described at Guess.
struct GuessQuotas {
    Quota ofACaller, ofAllStrangers;
};

// Limits how often callers may do things that could be abused. See docs/server.md.
struct CallQuotas {
    Quota newAccounts{100, 60};                      // Per IPv4 address or IPv6 network.
    Quota letters{50, 60}, lettersToOne{5, 5 * 60};  // E-mails and texts per caller: in all, and to one recipient.
    // Wrong passwords per account, and wrong codes per recipient. The first quota is for each caller, the second for
    // all strangers together.
    GuessQuotas passwords{Quota(10, 15 * 60), Quota(100, 5 * 60)};
    GuessQuotas codes{Quota(10, 30 * 60), Quota(30, 30 * 60)};
    // Calls that wait to hash a password, per caller. Without a limit, they could use up all calls of his address.
    Quota hashes{64};
    Quota giftCodes{10, 10 * 60};                                        // Wrong codes, per player.
    Quota identities{5, 12 * 60}, identifiedDevices{20, SecondsInADay};  // Per account.
    Quota results{100, 60};                                              // Match results, per player.
};

// Shared by all calls of a server.
struct ServerSite {
    Database& database;
    const WallClock& clock;
    const ServerContent& content;
    std::string url;  // Scheme, host and port.
    std::filesystem::path outbox;
    bool isForFriends = false;  // See ServerSettings.
    bool cheapPasswords = false;
    mutable std::atomic<bool> isEnding = false;  // Ends waiting calls early, because the server waits for them.
    mutable CallerTurns hashing;                 // One password at a time, because a hash takes much memory.
    mutable CallQuotas quotas;
};

// A request and its database transaction, which is committed after the handler returns, before the answer is sent.
struct ServerCall {
    ServerCall(const ServerSite& site, const IncomingRequest& request);

    const std::string& Say(const Bilingual& text) const { return text[speaksChinese]; }
    const std::string& Text(const std::string& key) const { return Say(site.content.Text(key)); }
    // The content file "name.en.extension" or "name.zh.extension", depending on the caller's language.
    const std::string& Translation(std::string_view name, std::string_view extension) const;

    // The request's token, not verified.
    std::string_view SentToken() const;

    std::string CallersDevice() const;  // A hash of the device's id.
    std::string CallersGame() const;    // Tells running games apart, even on one device.

    // This server's URL, with the host and port from the caller's headers. Use it only in the answer to that caller.
    std::string Origin() const;

    const ServerSite& site;
    const IncomingRequest& request;
    Transaction db;
    const int64_t now;  // Unix seconds.
    const bool speaksChinese;
};

// A call that may come from a signed-in player. Authenticate fills in the player and the token.
struct PlayerCall : ServerCall {
    using ServerCall::ServerCall;

    int64_t player = 0;
    std::string token;
};
