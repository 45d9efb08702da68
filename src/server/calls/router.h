#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "online/platform/http/http_message.h"
#include "server/calls/server_call.h"

// Passes each request to its handler. Thread-safe once all handlers are added.
class Router {
public:
    using Handler = std::function<HttpAnswer(PlayerCall&)>;
    using Authenticator = std::function<void(PlayerCall&, std::string_view token)>;

    Router(const ServerSite& site, Authenticator authenticate) : _site(site), _authenticate(std::move(authenticate)) {}

    // A path of one folder, such as "/files/", matches everything below it.
    void Add(HttpMethod method, std::string_view path, Handler handler);

    HttpAnswer Answer(IncomingRequest& request) const;

    // Refuses a caller who is not signed in. Begins the transaction, which blocks other calls: parse the request first.
    void Authenticate(PlayerCall& call) const;

private:
    using RouteTable = std::map<std::string, Handler>;  // The key is "METHOD /path".

    RouteTable::const_iterator Find(const IncomingRequest& request) const;
    HttpAnswer Run(const Handler& handler, IncomingRequest& request) const;

    const ServerSite& _site;
    const Authenticator _authenticate;
    RouteTable _routes;
};
