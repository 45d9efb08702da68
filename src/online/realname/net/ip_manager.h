#pragma once

#include <map>
#include <optional>
#include <string>

#include "engine/base/owner.h"
#include "online/realname/net/async_rpc_http_agent.h"

// Asks the login server for the addresses of the other servers.
class IPManager : public Owner {
public:
    using Address = std::optional<ServerAddress>;

    explicit IPManager(Scope& app);

    // Null if the address is unknown or still `orginIP_Port`. Throws if the login server can't be reached.
    Task<Address> GetIP_Port(std::string serverType, ServerAddress loginSvr, Address orginIP_Port, bool foceNet);

private:
    Task<Address> GetIPData(std::string serverType, ServerAddress loginSvr);

    AsyncRpcHttpAgent& _agent;
    KitLog& _log;
    std::map<std::string, Address> _cache;  // By the type of server.
};
