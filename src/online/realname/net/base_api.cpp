/*
 * Looks up the servers' addresses and sends packets to them over HTTP. A packet call goes through
 * SvrRpc, which has Init find the address if none is stored and then hands the packet to the
 * agent. ReCallRpc wraps such a call, so each attempt makes the call anew and reads its reply. An
 * address found by Init serves later calls until SetSvrData or a direct assignment replaces it,
 * because a failed call leaves it in place. CallRpc and RelayToCenter put one operation inside
 * another, for a server that passes it on.
 */
#include "online/realname/net/base_api.h"

#include <fmt/format.h>

#include <array>
#include <cctype>
#include <cstdint>

#include "engine/base/scope.h"
#include "engine/text/numbers.h"
#include "engine/text/strings.h"
#include "online/platform/kit/common_agent.h"
#include "online/platform/kit/log/log_helper.h"

namespace {

std::string TextOfAddress(const BaseApi::Address& address) {
    const auto& [ip, port] = address.value_or(ServerAddress());
    return fmt::format("({}, {})", ip, port);
}

// Turns 0 and negative numbers into null. ReadNetTime relies on this, because it passes 0 when no
// server answered.
BaseApi::NetTime NetTimeOf(int64_t unixSeconds) {
    constexpr int64_t EndOfYear9999 = 253'402'300'799;
    if (unixSeconds < 1 || unixSeconds > EndOfYear9999) return std::nullopt;
    return DateTimeOffset::FromUnixSeconds(unixSeconds);
}

}  // namespace

BaseApi::BaseApi(Scope& app)
    : _agent(app.Get<AsyncRpcHttpAgent>()),
      _lookUps(app.Get<IPManager>()),
      _common(app.Get<CommonAgent>()),
      _mainThread(app.Need<MainThread>()),
      _log(app.Get<KitLog>()) {}

// Returns a reference to the public field itself, so SetSvrData can assign through it. The array
// must keep the order of the enum, and `at` throws for a value outside it.
BaseApi::Address& BaseApi::AddressOf(ServerType serverType) {
    const std::array addresses{&SdkSvr, &FileSvr, &LoginSvr, &GatewaySvr};  // In the order of ServerType.
    return *addresses.at(size_t(serverType));
}

void BaseApi::SetSvrData(ServerType serverType, Address ip_port) {
    _log.Log(fmt::format("SetSvrData {} {}", EnumName(serverType), TextOfAddress(ip_port)));
    // The event comes before the assignment, so a handler must take the new address from the event
    // and not from the field. The move must stay last, because it may leave `ip_port` without its
    // text.
    SetSvrCallBack.Raise({serverType, ip_port});
    AddressOf(serverType) = std::move(ip_port);
}

// Returns at once if an address is stored, so an outdated one is not looked up again. A failed
// lookup stores nothing, and the next call tries again.
Task<bool> BaseApi::Init(ServerType serverType, bool useDns) {
    _log.Log(fmt::format("BaseApi init serverType:{},useDns:{}", EnumName(serverType), useDns));
    if (AddressOf(serverType)) co_return true;
    // GetSvrIpFromLogin needs LoginSvr, so the login server is looked up first. The result can be
    // ignored, because GetSvrIpFromLogin returns null while LoginSvr is unset. The recursion is
    // one level deep, since the inner call is for the login server.
    if (!useDns && serverType != ServerType::login) co_await Init(ServerType::login, false);
    const Task<Address> lookUp = useDns ? GetDnsSvrIP(serverType) : GetSvrIpFromLogin(serverType);
    const Address found = co_await lookUp;
    _log.Log(
        fmt::format("BaseApi init {} {} {} {}", EnumName(serverType), useDns, TextOfAddress(found), found.has_value()));
    if (found) SetSvrData(serverType, found);
    co_return found.has_value();
}

Task<BaseApi::Address> BaseApi::GetSvrIpFromLogin(ServerType serverType, Failed failed) {
    _log.Log("GetSvrIpFromLogin " + EnumName(serverType));
    // The login server can't be asked for its own address, so this lookup goes to the game's own
    // server even if Init was called without `useDns`.
    if (serverType == ServerType::login) co_return co_await GetDnsSvrIP(serverType, std::move(failed));
    // `failed` is not called here, as no request was made.
    if (!LoginSvr) co_return std::nullopt;
    try {
        // The last argument makes IPManager ask the server even if it has a cached address.
        co_return co_await _lookUps.GetIP_Port(EnumName(serverType), *LoginSvr, AddressOf(serverType), true);
    } catch (...) {
        const std::exception_ptr error = std::current_exception();
        LogFailure("----", error);
        if (failed) failed(error);
        co_return std::nullopt;
    }
}

Task<BaseApi::Address> BaseApi::GetDnsSvrIP(ServerType serverType, Failed failed) {
    _log.Log(fmt::format("GetDnsSvrIP {} start", EnumName(serverType)));
    // The URL is built outside the try block, so an error here reaches the caller and not
    // `failed`.
    Url url = _agent.UrlOf(_agent.HomeServer(), "addr").SetParam("game", _common.Config().GameName);
    // A request without `svr` asks for the login server.
    if (serverType != ServerType::login) url.SetParam("svr", EnumName(serverType));
    try {
        const std::optional<std::string> answer = co_await _agent.GetAsync(url.ToString());
        _log.Log(url.ToString() + (answer ? ",Result:" + *answer : ",Result is null"));
        co_return IPUtil::ParseToIP_Port(answer.value_or(""));
    } catch (...) {
        const std::exception_ptr error = std::current_exception();
        LogFailure(fmt::format("GetDnsSvrIP {} fail ", EnumName(serverType)), error);
        if (failed) failed(error);
        co_return std::nullopt;
    }
}

// Takes the type as text, so it can also ask for servers that ServerType doesn't list. The result
// is not stored in any of the address fields.
Task<BaseApi::Address> BaseApi::FetchServerAddress(std::string serverType, Failed failed, int trySendCount) {
    const auto ask = [this, serverType] {
        return LoginSvrRpc(RpcEnum::Rpc_meta_list, [serverType](NetPack& packet) { packet.WriteString(serverType); });
    };
    const auto read = [](NetPack& reply) {
        // This number is not used but must be read, because the address starts after it.
        reply.ReadInt32();
        ServerAddress address{reply.ReadString()};
        address.port = reply.ReadUInt16();
        return address;
    };
    return ReCallRpc(ask, read, std::move(failed), trySendCount);
}

BaseApi::Reply BaseApi::SvrRpc(ServerType serverType, RpcEnum rpcId, Write write) {
    // Looks for a missing address through the game's own server, so a packet to the gateway
    // doesn't need LoginSvr. Under ReCall, each attempt repeats a failed lookup.
    const bool found = co_await Init(serverType, true);
    if (!found) throw std::runtime_error(fmt::format("no address of the {} server", EnumName(serverType)));
    // A copy, so replacing the stored address during the call doesn't change where this packet
    // goes.
    const ServerAddress server = *AddressOf(serverType);
    std::string caller = EnumName(serverType) + "SvrRpc";
    // Makes the log show the name of the public method: "loginSvrRpc" becomes "LoginSvrRpc".
    caller[0] = char(std::toupper(caller[0]));
    _log.Log(fmt::format("{}: {}-{} {} {}", caller, EnumName(rpcId), int(rpcId), server.ip, server.port));
    co_return co_await _agent.CallRpc(server, rpcId, std::move(write));
}

// Rethrows the error, because an exception_ptr gives no other access to its message. `error` must
// not be null. The callers pass the exception that they have just caught.
void BaseApi::LogFailure(std::string_view heading, const std::exception_ptr& error) const {
    try {
        std::rethrow_exception(error);
    } catch (const std::exception& known) {
        _log.LogWarning(fmt::format("{}{}", heading, known.what()));
    }
}

// Moves the read position past the code, so call it once per reply and before reading the values.
// For the ban and offline types the header alone decides, and nothing is read from the body.
Err BaseApi::GetErrCode(NetPack& recvBuf) {
    if (recvBuf.NetPackType() == NetPack::BANPACKETTYPE) return Err::Banned;
    if (recvBuf.NetPackType() == NetPack::OFFLINEPACKETTYPE) return Err::Offline;
    // A reply without a code gives 0 here and sets RanShort, so ReadReply throws afterwards.
    const auto code = Err(recvBuf.ReadUInt16());
    if (EnumName(code) == std::to_string(int(code))) {  // The code has no name.
        _log.LogWarning(fmt::format("Found UnKnown Err{}", int(code)));
        UnKnownErr.Raise(code);
    }
    return code;
}

// The gateway's packet carries the inner operation (2 bytes) and the account (4 bytes) before the
// values. With the 7-byte header, the values start at byte 13. The account is copied now, so a
// later SetAccountID doesn't affect this call.
BaseApi::Reply BaseApi::CallRpc(RpcEnum rid, Write write) {
    _log.Log(fmt::format("CallGateWayToSvr start {} {} {}", EnumName(rid), int(rid), _accountId));
    return GatewaySvrRpc(RpcEnum::Rpc_gateway_relay, [rid, accountId = _accountId, write](NetPack& packet) {
        packet.WriteUInt16(uint16_t(rid));
        packet.WriteUInt32(accountId);
        if (write) write(packet);
    });
}

// Like CallRpc but without an account, so the values start at byte 9.
BaseApi::Reply BaseApi::RelayToCenter(RpcEnum rid, const Write& write) {
    return LoginSvrRpc(RpcEnum::Rpc_login_relay_to_center, [rid, write](NetPack& packet) {
        packet.WriteUInt16(uint16_t(rid));
        if (write) write(packet);
    });
}

// Uses the given account and doesn't store it. CallRpc still needs SetAccountID.
BaseApi::Reply BaseApi::CallGateWayCheckIdentity(uint32_t accountId, uint32_t token) {
    return GatewaySvrRpc(RpcEnum::Rpc_check_identity, [accountId, token](NetPack& packet) {
        packet.WriteUInt32(accountId);
        packet.WriteUInt32(token);
    });
}

Task<BaseApi::NetTime> BaseApi::GetNetTimeByLoginSvr(Failed failed, int trySendCount) {
    // This lookup is outside ReCall, so it is tried once, and its failure throws without calling
    // `failed`.
    const bool found = co_await Init(ServerType::login, true);
    if (!found) throw std::runtime_error("no address of the login server");
    const std::string url = _agent.UrlOf(*LoginSvr, "timestamp").ToString();
    _log.Log("GetNetTimeByLoginSvr:" + url);
    // The type is spelled out because ReCall can't deduce T from a lambda.
    const std::function<Task<std::optional<std::string>>()> ask = [this, url] { return LoginSvrGet(url); };
    const std::optional<std::string> answer = co_await ReCall(ask, std::move(failed), trySendCount);
    if (!answer) co_return std::nullopt;

    int64_t seconds = 0;
    // Runs after ReCall has accepted the answer, so text that is not a number is neither requested
    // again nor reported to `failed`.
    if (!TypeParse::TryParse(Miscs::Trim(*answer), seconds)) throw std::runtime_error("the server tells no time");
    _log.Log(fmt::format("GetNetTimeByLoginSvr result:{}", seconds));
    co_return NetTimeOf(seconds);
}

Task<BaseApi::NetTime> BaseApi::GetNetTimeByGatewaySvr(Failed failed, int trySendCount) {
    _log.Log("GetNetTimeByGatewaySvr start");
    return ReadNetTime([this] { return GatewaySvrRpc(RpcEnum::Rpc_timestamp); }, std::move(failed), trySendCount);
}

Task<BaseApi::NetTime> BaseApi::GetNetTimeBySvr(ServerAddress server, Failed failed, int trySendCount) {
    return ReadNetTime([this, server] { return _agent.CallRpc(server, RpcEnum::Rpc_timestamp); }, std::move(failed),
                       trySendCount);
}

// The reply holds only the seconds, without a result code. A time outside the range still counts
// as an answer, so it gives null without another attempt.
Task<BaseApi::NetTime> BaseApi::ReadNetTime(std::function<Reply()> netPackTask, Failed failed, int trySendCount) {
    const auto read = [](NetPack& reply) { return reply.ReadInt64(); };
    const std::optional<int64_t> seconds =
        co_await ReCallRpc(std::move(netPackTask), read, std::move(failed), trySendCount);
    co_return NetTimeOf(seconds.value_or(0));
}

Task<> BaseApi::SendLog(ServerType serverType, std::string mac, std::string gameVersion, std::string channelName,
                        std::string data, Failed failed, int trySendCount) {
    if (serverType != ServerType::login || !LoginSvr) co_return;
    const auto write = [data, mac, gameVersion, channelName](NetPack& packet) {
        // The data goes first, unlike in the parameter list. The order is part of the format.
        for (const std::string& text : {data, mac, gameVersion, channelName}) packet.WriteString(text);
    };
    const std::function<Reply()> send = [this, write] { return GatewaySvrRpc(RpcEnum::Rpc_log, write); };
    // Any reply ends the attempts, and its content is not read. If only the reply was lost, the
    // next attempt sends the same log again.
    co_await ReCall(send, std::move(failed), trySendCount);
}
