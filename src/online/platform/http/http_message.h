#pragma once

#include <chrono>
#include <cstddef>
#include <string>
#include <string_view>

#include "engine/base/result.h"
#include "online/platform/http/http_headers.h"

enum class HttpMethod { Get, Post, Put };

// "GET", "POST", "PUT".
std::string_view HttpMethodName(HttpMethod method);

// "OK", "NotFound"; the digits of a status that has no name.
std::string HttpStatusName(int status);

// Host and port at which a server was reached, where "Host" has a name that leads nowhere. It needs them for its links.
inline constexpr std::string_view ReachedAtHeader = "x-reached-at";

struct HttpRequest {
    HttpMethod method = HttpMethod::Get;
    std::string url;
    HttpHeaders headers;
    std::string body;

    // For all of it: looking up, connecting, redirects, and the response's last byte.
    std::chrono::milliseconds timeout = std::chrono::seconds(100);
    size_t maxResponseBytes = 1 << 20;  // When unpacked. An answer to a call has some KB.

    // It begins, renews or ends a session. A refusal is its answer then, and no sign that a session has ended.
    bool concernsSession = false;

    // Says of a POST or PUT that it changes nothing, so that it may go twice, as a GET may. Only such requests use a
    // connection that stood open, for they are sent again when it turns out to be dead.
    bool readsOnly = false;
};

struct HttpResponse {
    int status = 0;
    HttpHeaders headers;
    std::string body;  // Unpacked, if it came as gzip or deflate.
    std::string url;   // Where it came from, after all redirects.

    bool IsSuccess() const { return status >= 200 && status <= 299; }
};

// Why a request has no response.
struct HttpFailure {
    enum class Kind {
        BadAddress,  // Also plain HTTP beyond this machine, and all other schemes.
        NameResolution,
        Connect,
        Untrusted,
        Send,
        Receive,  // Also a connection that closed early.
        Malformed,
        TooLarge,
        Timeout,
        Cancelled,
    };

    Kind kind = Kind::Receive;
    std::string message;  // Fit for the log: it holds no path and no query.

    std::string ToString() const { return message; }
};

// Every status is a response, also 404 and 500.
using HttpOutcome = Result<HttpResponse, HttpFailure>;
