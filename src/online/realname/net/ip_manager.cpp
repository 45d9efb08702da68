/*
 * Looks up a server's address at the login server and remembers the last result for each type.
 * GetIP_Port decides whether to ask or to use the cache, and GetIPData makes the call and checks
 * the reply.
 */
#include "online/realname/net/ip_manager.h"

#include <fmt/format.h>

#include "engine/base/scope.h"
#include "online/platform/kit/log/log_helper.h"

IPManager::IPManager(Scope& app) : _agent(app.Get<AsyncRpcHttpAgent>()), _log(app.Get<KitLog>()) {}

Task<IPManager::Address> IPManager::GetIP_Port(std::string serverType, ServerAddress loginSvr, Address orginIP_Port,
                                               bool foceNet) {
    if (foceNet || !_cache.contains(serverType)) {
        const Address found = co_await GetIPData(serverType, std::move(loginSvr));
        // Null is stored too, so later calls without `foceNet` return null and don't ask again. If
        // the call throws, the old entry stays.
        _cache[serverType] = found;
    }
    const Address known = _cache[serverType];
    co_return known == orginIP_Port ? std::nullopt : known;
}

Task<IPManager::Address> IPManager::GetIPData(std::string serverType, ServerAddress loginSvr) {
    const auto write = [serverType](NetPack& packet) { packet.WriteString(serverType); };
    std::optional<NetPack> reply = co_await _agent.CallRpc(loginSvr, RpcEnum::Rpc_get_meta, write);
    ServerAddress address;
    if (reply) {
        const int serverId = reply->ReadInt32();
        address.ip = reply->ReadString();
        address.port = reply->ReadUInt16();
        _log.Log(fmt::format("CommonSvrIPModule GetIPData pack data {},{},{}", serverId, address.ip, address.port));
    }
    // A reply that ends early leaves zeros or empty text in the address, so RanShort must be
    // checked as well.
    if (reply && !reply->RanShort() && address != ServerAddress()) co_return address;
    _log.LogWarning(fmt::format("cannot get {} svr from {}", serverType, loginSvr.ToString()));
    co_return std::nullopt;
}
