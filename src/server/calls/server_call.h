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

// What is the same for all calls of one server.
struct ServerSite {
    Database& database;
    const WallClock& clock;
    const ServerContent& content;
    std::string url;  // Scheme, host and port.
    std::filesystem::path outbox;
    bool cheapPasswords = false;
    mutable HashingQueue hashing;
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

    // Scheme, host and port as the caller has written them: only for what goes back to him.
    std::string Origin() const;

    const ServerSite& site;
    const IncomingRequest& request;
    Transaction db;
    const int64_t now;  // Unix seconds.
    const bool speaksChinese;
};

// Of somebody who has shown the token of a session.
struct PlayerCall : ServerCall {
    using ServerCall::ServerCall;

    int64_t player = 0;
    std::string token;
};
