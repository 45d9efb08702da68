#pragma once

#include <exception>
#include <functional>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

#include "engine/base/owner.h"
#include "engine/task/event.h"
#include "engine/task/main_thread.h"
#include "engine/task/task.h"
#include "engine/time/date_time.h"
#include "online/platform/kit/err.h"
#include "online/realname/net/async_rpc_http_agent.h"
#include "online/realname/net/ip_manager.h"
#include "online/realname/net/net_pack.h"
#include "online/realname/net/rpc_enum.h"
#include "online/realname/net/server_address.h"

class KitLog;
class CommonAgent;
class Scope;

// Finds and calls the sdk, file, login and gateway servers. The identity check uses the sdk server.
class BaseApi : public Owner {
public:
    using Address = std::optional<ServerAddress>;
    using Reply = Task<std::optional<NetPack>>;  // Null if the server refuses.
    using Write = AsyncRpcHttpAgent::Write;
    // Called with the error of the last attempt, or with null if the server refused it. GetSvrIpFromLogin and
    // GetDnsSvrIP do not report a refusal.
    using Failed = std::function<void(const std::exception_ptr&)>;
    struct SetSvr {
        ServerType serverType{};
        Address ip_port;
    };

    static constexpr double ReCallDelay = 0.5;  // In seconds.

    explicit BaseApi(Scope& app);

    // The servers' addresses. Setting an address directly raises no event.
    Address SdkSvr, FileSvr, LoginSvr, GatewaySvr;
    std::string LoginIP() const { return LoginSvr ? LoginSvr->ip : ""; }
    uint16_t LoginPort() const { return LoginSvr ? LoginSvr->port : 0; }

    void SetSvrData(ServerType serverType, Address ip_port);
    Event<SetSvr> SetSvrCallBack;

    // Finds the address of a server if it is unknown. False if no address is found.
    // `useDns` asks the game's own server instead of the login server.
    Task<bool> Init(ServerType serverType, bool useDns);

    // These return an address without storing it. Null if the lookup fails.
    // GetSvrIpFromLogin also returns null if the address equals the stored one, except for ServerType::login.
    Task<Address> GetSvrIpFromLogin(ServerType serverType, Failed failed = {});
    Task<Address> GetDnsSvrIP(ServerType serverType, Failed failed = {});
    Task<Address> FetchServerAddress(std::string serverType, Failed failed, int trySendCount);

    // These functions don't repeat a failed call.
    Reply SdkSvrRpc(RpcEnum rpcId, Write write = {}) { return SvrRpc(ServerType::sdk, rpcId, std::move(write)); }
    Reply FileSvrRpc(RpcEnum rpcId, Write write = {}) { return SvrRpc(ServerType::file, rpcId, std::move(write)); }
    Reply LoginSvrRpc(RpcEnum rpcId, Write write = {}) { return SvrRpc(ServerType::login, rpcId, std::move(write)); }
    Reply GatewaySvrRpc(RpcEnum rpcId, Write write = {}) {
        return SvrRpc(ServerType::gateway, rpcId, std::move(write));
    }
    Task<std::optional<std::string>> LoginSvrGet(std::string url) { return _agent.GetAsync(std::move(url)); }
    Task<std::optional<std::string>> LoginSvrPost(std::string url, std::string data) {
        return _agent.PostAsync(std::move(url), std::move(data));
    }

    // Repeats a call until it is answered, at most `trySendCount` times. Null if all attempts fail.
    template <typename T>
    Task<std::optional<T>> ReCall(std::function<Task<std::optional<T>>()> dataTask, Failed failed, int trySendCount);

    // Like ReCall, but returns the result of `read`.
    template <typename Read>
    auto ReCallRpc(std::function<Reply()> netPackTask, Read read, Failed failed, int trySendCount) {
        using Answer = std::invoke_result_t<Read&, NetPack&>;
        const auto attempt = [this, netPackTask, read] { return ReadReply<Answer>(netPackTask(), read); };
        return ReCall<Answer>(attempt, std::move(failed), trySendCount);
    }

    // Reads the result code at the start of a reply. Also returns codes that the game doesn't know.
    Err GetErrCode(NetPack& recvBuf);
    Event<Err> UnKnownErr;

    void SetAccountID(uint32_t accountId) { _accountId = accountId; }
    // Calls a game server through the gateway, for the account that SetAccountID has set.
    Reply CallRpc(RpcEnum rid, Write write);
    // Calls the central server through the login server.
    template <typename Read>
    auto CallCenterRpc(RpcEnum rid, Write write, Read read, Failed failed, int trySendCount) {
        const auto relay = [this, rid, write] { return RelayToCenter(rid, write); };
        return ReCallRpc(relay, std::move(read), std::move(failed), trySendCount);
    }
    Reply CallGateWayCheckIdentity(uint32_t accountId, uint32_t token);

    // The time of a server. Null if the server does not answer or tells an impossible time.
    using NetTime = std::optional<DateTimeOffset>;
    // GetNetTimeByLoginSvr throws if the server's address is unknown or its answer is not a number.
    Task<NetTime> GetNetTimeByLoginSvr(Failed failed, int trySendCount);
    Task<NetTime> GetNetTimeByGatewaySvr(Failed failed, int trySendCount);
    Task<NetTime> GetNetTimeBySvr(ServerAddress server, Failed failed, int trySendCount);

    // Sends a log to the gateway. Does nothing unless `serverType` is login and LoginSvr is set.
    Task<> SendLog(ServerType serverType, std::string mac, std::string gameVersion, std::string channelName,
                   std::string data, Failed failed, int trySendCount);

private:
    Address& AddressOf(ServerType serverType);
    Reply SvrRpc(ServerType serverType, RpcEnum rpcId, Write write);
    Reply RelayToCenter(RpcEnum rid, const Write& write);
    Task<NetTime> ReadNetTime(std::function<Reply()> netPackTask, Failed failed, int trySendCount);
    void LogFailure(std::string_view heading, const std::exception_ptr& error) const;

    template <typename Answer>
    Task<std::optional<Answer>> ReadReply(Reply call, std::function<Answer(NetPack&)> read);

    AsyncRpcHttpAgent& _agent;
    IPManager& _lookUps;
    CommonAgent& _common;
    MainThread& _mainThread;
    KitLog& _log;
    uint32_t _accountId = 0;
};

template <typename T>
Task<std::optional<T>> BaseApi::ReCall(std::function<Task<std::optional<T>>()> dataTask, Failed failed,
                                       int trySendCount) {
    for (;;) {
        std::exception_ptr error;
        try {
            std::optional<T> answer = co_await dataTask();
            if (answer) co_return answer;
        } catch (...) {
            error = std::current_exception();
            LogFailure("ReCall fail ", error);
        }
        if (--trySendCount < 1) {
            if (failed) failed(error);
            co_return std::nullopt;
        }
        co_await _mainThread.Delay(ReCallDelay);
    }
}

template <typename Answer>
Task<std::optional<Answer>> BaseApi::ReadReply(Reply call, std::function<Answer(NetPack&)> read) {
    std::optional<NetPack> reply = co_await std::move(call);
    if (!reply) co_return std::nullopt;
    Answer answer = read(*reply);
    if (reply->RanShort()) throw std::runtime_error("the reply ends too early");
    co_return answer;
}
