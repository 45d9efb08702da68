#pragma once

#include <map>
#include <optional>
#include <string>

#include "engine/base/owner.h"
#include "online/realname/net/async_rpc_http_agent.h"

// Asks the login server where the other servers are.
class IPManager : public Owner {
public:
    using Address = std::optional<ServerAddress>;

    explicit IPManager(Scope& app);

    // Null when the login server knows none of that kind, and when the address is still `orginIP_Port`. Without
    // `foceNet` the last answer will do. Throws when the login server is not reached.
    Task<Address> GetIP_Port(std::string serverType, ServerAddress loginSvr, Address orginIP_Port, bool foceNet);

private:
    Task<Address> GetIPData(std::string serverType, ServerAddress loginSvr);

    AsyncRpcHttpAgent& _agent;
    KitLog& _log;
    std::map<std::string, Address> _cache;  // By the kind of server.
};
