#pragma once

#include <cstddef>
#include <functional>
#include <optional>

#include "engine/time/frame_clock.h"
#include "server/http/certificate.h"
#include "server/http/exchange.h"
#include "server/http/fair_shares.h"
#include "server/http/listening_socket.h"
#include "server/http/open_connections.h"
#include "server/http/quota.h"
#include "server/store/caller_turns.h"

struct MHD_Daemon;

// An HTTP server on a socket; HTTPS with a certificate. Each connection has its own thread.
class HttpListener {
public:
    static constexpr size_t LongestTarget = 64 * 1024;  // A match's result travels in the query.
    static constexpr size_t LargestBody = 1024 * 1024;

    // The memory for bodies above UsualBody is limited, for each address and in total.
    static constexpr size_t UsualBody = 16 * 1024;
    static constexpr size_t BodiesOfACaller = 32 * LargestBody, BodiesOfAll = 8 * BodiesOfACaller;

    // One remote address can open this many connections at once, then one more in each interval. Any more are refused.
    static constexpr int64_t ConnectionsAtOnce = 500, MillisecondsForOneMore = 10;

    // One remote address can send this many requests at once, then one more in each interval. Any more have to wait.
    static constexpr int64_t RequestsAtOnce = 2000, MillisecondsForAnotherRequest = 3;
    // Once an address has used up its requests, each of its connections can still send this many at once, then one more
    // in each interval.
    static constexpr int64_t UsualRequestsAtOnce = 5, MillisecondsForAnotherUsualOne = 1000;

    using Handler = std::function<HttpAnswer(IncomingRequest&)>;

    HttpListener(ListeningSocket& socket, const std::optional<ServerCertificate>& certificate, size_t mostConnections,
                 Handler handler);
    ~HttpListener();  // Waits for the handlers that are running.

private:
    struct Callbacks;

    bool TakesConnection(const std::string& network);
    void WaitForTurn(const std::string& network, int port);

    const Handler _handler;
    const SteadyTime _time;
    Quota _newConnections{ConnectionsAtOnce, MillisecondsForOneMore};
    Quota _requests{RequestsAtOnce, MillisecondsForAnotherRequest, 60'000};
    Quota _usualRequests{UsualRequestsAtOnce, MillisecondsForAnotherUsualOne, 60'000};  // Per connection.
    OpenConnections _connections;
    FairShares _calls;  // Limits the handlers that run at once. A handler goes on after its connection is closed.
    Quota _bodies{BodiesOfACaller}, _allBodies{BodiesOfAll};
    CallerTurns _largeRequests;
    MHD_Daemon* _daemon;
};
