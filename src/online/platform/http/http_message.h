#pragma once

#include <chrono>
#include <cstddef>
#include <string>
#include <string_view>

#include "engine/base/result.h"
#include "online/platform/http/http_headers.h"

enum class HttpMethod { Get, Post, Put };

std::string_view HttpMethodName(HttpMethod method);

// For example "OK" or "NotFound". The number itself if the status has no name.
std::string HttpStatusName(int status);

// Contains the host and port at which the client reached the server. Only sent if the Host header has been replaced.
inline constexpr std::string_view ReachedAtHeader = "x-reached-at";

struct HttpRequest {
    HttpMethod method = HttpMethod::Get;
    std::string url;
    HttpHeaders headers;
    std::string body;

    // The limit for the whole request, including all redirects.
    std::chrono::milliseconds timeout = std::chrono::seconds(100);
    size_t maxResponseBytes = 1 << 20;  // After decompression.

    // If true, HttpClient does not repeat the request after a refusal.
    bool concernsSession = false;

    // Whether a POST or PUT changes nothing, and may therefore be sent twice.
    bool readsOnly = false;
};

struct HttpResponse {
    int status = 0;
    HttpHeaders headers;
    std::string body;  // Decompressed, if it came as gzip or deflate.
    std::string url;   // The final address, after all redirects.

    bool IsSuccess() const { return status >= 200 && status <= 299; }
};

struct HttpFailure {
    enum class Kind {
        BadAddress,  // Also plain HTTP to another machine, or an unknown scheme.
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
    std::string message;  // Safe to log: contains no path and no query.

    std::string ToString() const { return message; }
};

// A response with any status is a success here, even 404 and 500.
using HttpOutcome = Result<HttpResponse, HttpFailure>;
