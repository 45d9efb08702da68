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

// Speaks HTTP on a socket, with a certificate HTTPS, and has each whole request answered. Every connection has a
// thread, which sleeps while nothing comes: so a handler that waits for the disk, or hashes a password, holds up no
// other call.
class HttpListener {
public:
    static constexpr size_t LongestTarget = 64 * 1024;  // A match's result travels in the query.
    static constexpr size_t LargestBody = 1024 * 1024;

    // Anybody can begin to send a body and then wait. So all bodies above the usual size that come from one address
    // may take only so much memory together, and so may those of all callers. To read one can keep a processor busy for
    // long, so they are answered one after another.
    static constexpr size_t UsualBody = 16 * 1024;
    static constexpr size_t BodiesOfACaller = 32 * LargestBody, BodiesOfAll = 8 * BodiesOfACaller;

    // So fast one address may open connections: so many at once, then one in so many milliseconds. More are refused
    // before they cost a thread. The programs of this machine itself are not counted.
    static constexpr int64_t ConnectionsAtOnce = 500, MillisecondsForOneMore = 10;

    // The same for requests, but those beyond it wait. As many as a game sends on a connection never do, so that one
    // who floods does not keep the others behind his address from the server.
    static constexpr int64_t RequestsAtOnce = 2000, MillisecondsForAnotherRequest = 3;
    static constexpr int64_t UsualRequestsAtOnce = 5, MillisecondsForAnotherUsualOne = 1000;

    using Handler = std::function<HttpAnswer(IncomingRequest&)>;

    HttpListener(ListeningSocket& socket, const std::optional<ServerCertificate>& certificate, size_t mostConnections,
                 Handler handler);
    ~HttpListener();  // Waits for the handlers that are running.

private:
    struct Callbacks;

    bool TakesConnection(const std::string& network);
    void WaitForTurn(const std::string& network, int port);  // Of a request that comes from there.

    const Handler _handler;
    const SteadyTime _time;
    Quota _newConnections{ConnectionsAtOnce, MillisecondsForOneMore};
    Quota _requests{RequestsAtOnce, MillisecondsForAnotherRequest, 60'000};
    Quota _usualRequests{UsualRequestsAtOnce, MillisecondsForAnotherUsualOne, 60'000};  // By connection.
    OpenConnections _connections;
    FairShares _calls;  // Until they are answered. Their threads stay for that long, though the connection be closed.
    Quota _bodies{BodiesOfACaller}, _allBodies{BodiesOfAll};
    CallerTurns _largeRequests;
    MHD_Daemon* _daemon;
};
