#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "online/platform/http/http_message.h"
#include "server/calls/server_call.h"

// Gives each request to the handler of its method and path, and makes a call of it: one transaction, refusals as error
// bodies, a trace id. Handlers are added before the first request comes; then any thread may ask.
class Router {
public:
    using Handler = std::function<HttpAnswer(PlayerCall&)>;
    using Authenticator = std::function<void(PlayerCall&, std::string_view token)>;

    Router(const ServerSite& site, Authenticator authenticate) : _site(site), _authenticate(std::move(authenticate)) {}

    // A path like "/files/" stands for all below it.
    void Add(HttpMethod method, std::string_view path, Handler handler);

    HttpAnswer Answer(IncomingRequest& request) const;

    // For a handler that is there for players alone. It begins the transaction, so what was sent is read before.
    void Authenticate(PlayerCall& call) const;

private:
    using RouteTable = std::map<std::string, Handler>;  // By "METHOD /path".

    RouteTable::const_iterator Find(const IncomingRequest& request) const;
    HttpAnswer Run(const Handler& handler, IncomingRequest& request) const;

    const ServerSite& _site;
    const Authenticator _authenticate;
    RouteTable _routes;
};
