#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/base/owner.h"
#include "engine/task/task.h"
#include "online/platform/http/http_message.h"
#include "online/platform/kit/url.h"
#include "online/realname/net/net_pack.h"
#include "online/realname/net/rpc_enum.h"
#include "online/realname/net/server_address.h"

class KitLog;
class Scope;

// Sends packets to the game-service servers. Calls throw if there is no answer. They return null if the server refuses.
class AsyncRpcHttpAgent : public Owner {
public:
    using Write = std::function<void(NetPack&)>;

    explicit AsyncRpcHttpAgent(Scope& app);

    Task<std::optional<NetPack>> CallRpc(ServerAddress server, RpcEnum rpcId, Write write = {});

    // These take a full URL.
    Task<std::optional<NetPack>> RpcPostAsync(std::string url, std::string data);
    Task<std::optional<NetPack>> RpcGetAsync(std::string url);
    Task<std::optional<std::string>> PostAsync(std::string url, std::string data);
    Task<std::optional<std::string>> GetAsync(std::string url);

    // Uses HTTPS if the game's own server does.
    Url UrlOf(const ServerAddress& server, std::string path) const;

    // The game's own server, which knows the addresses of the others.
    ServerAddress HomeServer() const;

    int TimeOutMilliseconds = 10'000;
    int _308RedirctiveCount = 20;  // The most redirects that Exchange itself follows for one call.

private:
    Task<std::optional<std::string>> Exchange(const char* caller, HttpRequest request);
    std::optional<NetPack> Open(std::optional<std::string> reply) const;

    Scope& _app;
    KitLog& _log;
};
