#include "server/http/http_listener.h"

#include <fmt/format.h>
#include <microhttpd.h>

#include <algorithm>
#include <chrono>
#include <memory>
#include <stdexcept>
#include <thread>
#include <vector>

#include "engine/base/guarded.h"
#include "engine/text/numbers.h"
#include "engine/text/strings.h"
#include "server/http/socket_hosts.h"

namespace {

constexpr int SilentSecondsAllowed = 60;
constexpr size_t MemoryOfAConnection = HttpListener::LongestTarget + 16 * 1024;  // Includes the headers.
constexpr size_t StackOfAConnection = 512 * 1024;  // Small, so that the C library keeps many stacks for reuse.

// A request from its first line until it is answered.
struct Arrival {
    int refusal = 0;  // The status of a refusal; 0 if a handler may answer.
    bool hasHeaders = false;
    std::string body;
    std::string callersNetwork;
    size_t reserved = 0;  // Bytes taken from the quotas for bodies.
};

int SocketOf(MHD_Connection* connection) {
    return MHD_get_connection_info(connection, MHD_CONNECTION_INFO_CONNECTION_FD)->connect_fd;
}

const sockaddr& CallerOf(MHD_Connection* connection) {
    return *MHD_get_connection_info(connection, MHD_CONNECTION_INFO_CLIENT_ADDRESS)->client_addr;
}

// The largest size that the body can have according to the headers, even after it is unpacked.
size_t AnnouncedBody(MHD_Connection* connection) {
    const auto header = [&](const char* name) {
        return MHD_lookup_connection_value(connection, MHD_HEADER_KIND, name);
    };
    size_t size = 0;
    if (const char* length = header("Content-Length"); length && !TypeParse::TryParse(length, size)) return 0;
    const bool canGrow = header("Transfer-Encoding") || header("Content-Encoding");
    return canGrow ? std::max(size, HttpListener::LargestBody) : size;
}

NamedValues ValuesOf(MHD_Connection* connection, MHD_ValueKind wanted) {
    const auto add = [](void* values, MHD_ValueKind kind, const char* key, size_t keySize, const char* value,
                        size_t valueSize) {
        const std::string name(key, keySize);
        static_cast<NamedValues*>(values)->Add(kind == MHD_HEADER_KIND ? Miscs::ToLower(name) : name,
                                               value ? std::string(value, valueSize) : "");
        return MHD_YES;
    };
    NamedValues values;
    MHD_get_connection_values_n(connection, wanted, add, &values);
    return values;
}

MHD_Result SendAnswer(MHD_Connection* connection, HttpAnswer answer) {
    MHD_Response* response =
        MHD_create_response_from_buffer(answer.body.size(), answer.body.data(), MHD_RESPMEM_MUST_COPY);
    if (!response) return MHD_NO;
    if (!answer.contentType.empty()) answer.headers.emplace_back("Content-Type", answer.contentType);
    for (const auto& [name, value] : answer.headers) MHD_add_response_header(response, name.c_str(), value.c_str());
    const MHD_Result queued = MHD_queue_response(connection, unsigned(answer.status), response);
    MHD_destroy_response(response);
    return queued;
}

}  // namespace

// Callbacks for libmicrohttpd, in the order of a connection's life.
struct HttpListener::Callbacks {
    static MHD_Result MayConnect(void* listener, const sockaddr* address, socklen_t) {
        HttpListener& self = *static_cast<HttpListener*>(listener);
        return self.TakesConnection(NetworkOf(*address)) ? MHD_YES : MHD_NO;
    }

    static void ConnectionChanged(void* listener, MHD_Connection* connection, void**,
                                  MHD_ConnectionNotificationCode change) {
        OpenConnections& connections = static_cast<HttpListener*>(listener)->_connections;
        if (change == MHD_CONNECTION_NOTIFY_STARTED) {
            connections.Opened(SocketOf(connection), NetworkOf(CallerOf(connection)));
        } else {
            connections.Closing(SocketOf(connection));
        }
    }

    static void* RequestBegan(void*, const char* rawTarget, MHD_Connection*) {
        const std::string_view target = rawTarget ? rawTarget : "";
        auto* arrival = new Arrival;
        if (target.substr(0, target.find('?')).find("%00") != target.npos) arrival->refusal = MHD_HTTP_NOT_FOUND;
        if (target.size() > LongestTarget) arrival->refusal = MHD_HTTP_URI_TOO_LONG;
        return arrival;
    }

    // Called after the headers, after each piece of the body, and once more at the end.
    static MHD_Result RequestWentOn(void* listener, MHD_Connection* connection, const char* path, const char* method,
                                    const char*, const char* piece, size_t* pieceSize, void** state) {
        Arrival& arrival = *static_cast<Arrival*>(*state);
        HttpListener& self = *static_cast<HttpListener*>(listener);
        if (!std::exchange(arrival.hasHeaders, true)) {
            arrival.callersNetwork = NetworkOf(CallerOf(connection));
            self.WaitForTurn(arrival.callersNetwork, PortOf(CallerOf(connection)));
            if (!arrival.refusal) arrival.refusal = ReserveBody(self, arrival, AnnouncedBody(connection));
            return arrival.refusal ? SendAnswer(connection, {arrival.refusal}) : MHD_YES;
        }
        if (*pieceSize > 0) {
            arrival.body.append(piece, std::exchange(*pieceSize, 0));
            return arrival.body.size() <= LargestBody ? MHD_YES : MHD_NO;
        }

        self._connections.Heard(SocketOf(connection));
        if (!self._calls.Take(arrival.callersNetwork)) return SendAnswer(connection, {MHD_HTTP_TOO_MANY_REQUESTS});
        HttpAnswer answer{MHD_HTTP_INTERNAL_SERVER_ERROR};
        if (arrival.reserved) self._largeRequests.Begin(arrival.callersNetwork);
        Guarded("A request could not be answered", [&] {
            IncomingRequest request{.method = method,
                                    .path = path,
                                    .query = ValuesOf(connection, MHD_GET_ARGUMENT_KIND),
                                    .cookies = ValuesOf(connection, MHD_COOKIE_KIND),
                                    .headers = ValuesOf(connection, MHD_HEADER_KIND),
                                    .body = std::move(arrival.body),
                                    .callersHost = HostOf(CallerOf(connection)),
                                    .reachedHost = OwnHost(SocketOf(connection)),
                                    .callersNetwork = arrival.callersNetwork};
            answer = self._handler(request);
        });
        if (arrival.reserved) self._largeRequests.End();
        self._calls.GiveBack(arrival.callersNetwork);
        return SendAnswer(connection, std::move(answer));
    }

    static void RequestEnded(void* listener, MHD_Connection*, void** state, MHD_RequestTerminationCode) {
        const std::unique_ptr<Arrival> arrival(static_cast<Arrival*>(std::exchange(*state, nullptr)));
        if (!arrival || !arrival->reserved) return;
        HttpListener& self = *static_cast<HttpListener*>(listener);
        self._bodies.GiveBack(arrival->callersNetwork, int64_t(arrival->reserved));
        self._allBodies.GiveBack("", int64_t(arrival->reserved));
    }

    // Reserves memory for a large body. Returns the status of a refusal, or 0.
    static int ReserveBody(HttpListener& self, Arrival& arrival, size_t size) {
        if (size > LargestBody) return MHD_HTTP_CONTENT_TOO_LARGE;
        if (size <= UsualBody) return 0;
        if (self._bodies.Take(arrival.callersNetwork, 0, int64_t(size)) > 0) return MHD_HTTP_TOO_MANY_REQUESTS;
        if (self._allBodies.Take("", 0, int64_t(size)) > 0) {
            self._bodies.GiveBack(arrival.callersNetwork, int64_t(size));
            return MHD_HTTP_TOO_MANY_REQUESTS;
        }
        arrival.reserved = size;
        return 0;
    }
};

HttpListener::HttpListener(ListeningSocket& socket, const std::optional<ServerCertificate>& certificate,
                           size_t mostConnections, Handler handler)
    : _handler(std::move(handler)), _connections(mostConnections), _calls(mostConnections) {
    std::vector<MHD_OptionItem> options = {
        {MHD_OPTION_LISTEN_SOCKET, socket.Release()},
        {MHD_OPTION_CONNECTION_LIMIT, intptr_t(2 * mostConnections)},
        {MHD_OPTION_CONNECTION_TIMEOUT, SilentSecondsAllowed},
        {MHD_OPTION_CONNECTION_MEMORY_LIMIT, MemoryOfAConnection},
        {MHD_OPTION_THREAD_STACK_SIZE, StackOfAConnection},
        {MHD_OPTION_NOTIFY_CONNECTION, intptr_t(Callbacks::ConnectionChanged), this},
        {MHD_OPTION_URI_LOG_CALLBACK, intptr_t(Callbacks::RequestBegan)},
        {MHD_OPTION_NOTIFY_COMPLETED, intptr_t(Callbacks::RequestEnded), this},
    };
    if (certificate) {
        const auto text = [](const char* constant) { return const_cast<char*>(constant); };
        options.push_back({MHD_OPTION_HTTPS_MEM_KEY, 0, text(certificate->key.c_str())});
        options.push_back({MHD_OPTION_HTTPS_MEM_CERT, 0, text(certificate->chain.c_str())});
        options.push_back({MHD_OPTION_HTTPS_PRIORITIES, 0, text("NORMAL:-VERS-ALL:+VERS-TLS1.3:+VERS-TLS1.2")});
    }
    options.push_back({MHD_OPTION_END});

    const unsigned flags =
        MHD_USE_THREAD_PER_CONNECTION | MHD_USE_POLL_INTERNAL_THREAD | MHD_USE_ITC | (certificate ? MHD_USE_TLS : 0);
    _daemon = MHD_start_daemon(flags, 0, Callbacks::MayConnect, this, Callbacks::RequestWentOn, this, MHD_OPTION_ARRAY,
                               options.data(), MHD_OPTION_END);
    if (!_daemon) throw std::runtime_error("cannot start the HTTP server");
}

bool HttpListener::TakesConnection(const std::string& network) {
    return network == OwnNetwork || _newConnections.Take(network, int64_t(1000 * _time.Seconds())) == 0;
}

// Makes a request wait if both its address and its connection have used up their quotas.
void HttpListener::WaitForTurn(const std::string& network, int port) {
    if (network == OwnNetwork) return;
    const auto now = int64_t(1000 * _time.Seconds());
    if (_requests.Take(network, now) == 0 || _usualRequests.Take(fmt::format("{} {}", network, port), now) == 0) return;
    std::this_thread::sleep_for(std::chrono::milliseconds(_requests.TakeAhead(network, now)));
}

HttpListener::~HttpListener() { MHD_stop_daemon(_daemon); }
