/*
 * Sends packets to the servers over HTTP and unpacks the replies. A call runs from CallRpc through
 * RpcPostAsync and PostAsync to Exchange, and Open turns the returned body into a NetPack.
 * Failures come in two forms, and callers must handle both: a request that gets no response
 * throws, while an unsuccessful status, an empty body or a demand to log in again gives an empty
 * optional.
 */
#include "online/realname/net/async_rpc_http_agent.h"

#include <fmt/format.h>

#include <chrono>
#include <cstring>
#include <stdexcept>
#include <utility>

#include "engine/base/scope.h"
#include "engine/text/bytes.h"
#include "online/platform/http/web_origin.h"
#include "online/platform/kit/common_agent.h"
#include "online/platform/kit/log/log_helper.h"
#include "online/services/service_core.h"
#include "online/services/service_settings.h"

namespace {

// A reply can begin with one of these values instead of a packet's header.
constexpr uint32_t Compress_Flag = 0x80000000, ReLogin_Flag = 0xFFFFFFFF;

// The limit given to Gunzip, 1048576 bytes. Replies that are not compressed do not pass through
// it.
constexpr size_t LargestRpcReply = 1 << 20;

// Returns an empty origin if there is no server, as in developer tools. Calls to an empty origin fail.
WebOrigin OriginOfGameServer(Scope& app) {
    return WebOrigin::Of(app.Need<ServiceSettings>().endpoint).value_or(WebOrigin());
}

std::string ListHeaders(HttpHeaders headers) {
    // The headers are a copy, so the response itself keeps this one.
    headers.Remove("Set-Cookie");  // It may contain a session.
    std::string list;
    for (const auto& [name, value] : headers) list += fmt::format("{}: {}\n", name, value);
    return list;
}

}  // namespace

AsyncRpcHttpAgent::AsyncRpcHttpAgent(Scope& app) : _app(app), _log(app.Get<KitLog>()) {}

Task<std::optional<NetPack>> AsyncRpcHttpAgent::CallRpc(ServerAddress server, RpcEnum rpcId, Write write) {
    NetPack packet(rpcId);
    // `write` may be empty, for calls without arguments.
    if (write) write(packet);
    const std::string url = UrlOf(server, "client_rpc").ToString();
    _log.Log(fmt::format("callrpc: {} {},{} ", EnumName(rpcId), int(rpcId), url));
    // RpcPostAsync takes both strings by value. It has to, because `url` and `packet` are gone
    // once this function returns, while the request is still running.
    return RpcPostAsync(url, packet.Buffer());
}

Task<std::optional<NetPack>> AsyncRpcHttpAgent::RpcPostAsync(std::string url, std::string data) {
    std::optional<std::string> reply = co_await PostAsync(std::move(url), std::move(data));
    _log.Log(reply ? fmt::format("RpcPostAsync result: get data length {}", reply->size())
                   : "RpcPostAsync result: data is null");
    co_return Open(std::move(reply));
}

Task<std::optional<NetPack>> AsyncRpcHttpAgent::RpcGetAsync(std::string url) {
    co_return Open(co_await GetAsync(std::move(url)));
}

Task<std::optional<std::string>> AsyncRpcHttpAgent::PostAsync(std::string url, std::string data) {
    _log.Log("PostAsync: " + url);
    HttpRequest request{.method = HttpMethod::Post, .url = std::move(url), .body = std::move(data)};
    request.headers.Add("Content-Type", "application/octet-stream");
    return Exchange("PostAsync", std::move(request));
}

Task<std::optional<std::string>> AsyncRpcHttpAgent::GetAsync(std::string url) {
    _log.Log(url);
    return Exchange("GetAsync", {.url = std::move(url)});
}

// Unlike HttpClient, follows a 308 redirect to another origin even if the request has a body.
Task<std::optional<std::string>> AsyncRpcHttpAgent::Exchange(const char* caller, HttpRequest request) {
    // Kept for the log, because each redirect overwrites request.url.
    const std::string origin = request.url;
    request.timeout = std::chrono::milliseconds(TimeOutMilliseconds);
    // With _308RedirctiveCount at 2, up to three requests are sent: the first two 308 replies are
    // followed, and a third is logged and gives an empty result.
    for (int redirects = 0;; ++redirects) {
        // The request is not moved, because a redirect sends it again with the same body.
        HttpOutcome outcome = co_await _app.Need<PandrelServiceCore>().Http().Send(request);
        if (!outcome.IsOk()) {
            const bool late = outcome.Error().kind == HttpFailure::Kind::Timeout;
            throw std::runtime_error(fmt::format("{}到{} {}报错:{}", caller, request.url,
                                                 late ? fmt::format("超时{}ms", TimeOutMilliseconds) : "",
                                                 outcome.Error().message));
        }
        HttpResponse& response = outcome.Data();
        if (response.IsSuccess()) co_return std::move(response.body);

        const std::string location = response.headers.First("Location").value_or("");
        if (response.status == 308 && !location.empty()) {
            if (redirects < _308RedirctiveCount) {
                // Location may be relative, so it is resolved against the URL that answered.
                request.url = ResolveUrl(response.url, location).value_or("");
                continue;
            }
            _log.LogWarning(fmt::format("{}: origin:{} ,now:{} ,308 redirctive max count {}", caller, origin,
                                        request.url, _308RedirctiveCount));
        }
        _log.LogWarning(fmt::format("{}: {},response :{} {},\nHeaders:\n{}", caller, request.url, response.status,
                                    HttpStatusName(response.status), ListHeaders(response.headers)));
        co_return std::nullopt;
    }
}

std::optional<NetPack> AsyncRpcHttpAgent::Open(std::optional<std::string> reply) const {
    if (!reply || reply->empty()) return std::nullopt;
    uint32_t flag = 0;
    // Copied with memcpy because the body need not be aligned for a uint32_t. A reply shorter than
    // four bytes leaves the flag at 0 and is taken as a plain packet. On a little-endian machine,
    // the bytes 00 00 00 80 mark a compressed one.
    if (reply->size() >= sizeof flag) std::memcpy(&flag, reply->data(), sizeof flag);
    if (flag == ReLogin_Flag) {
        _log.LogWarning("...ReLogin...");
        return std::nullopt;
    }
    // The flag is not part of the compressed data, so its four bytes are cut off first.
    if (flag == Compress_Flag) reply = Miscs::Gunzip(reply->substr(sizeof flag), LargestRpcReply);
    return NetPack(std::move(*reply));
}

// If UseHttps is set, Url::ToString changes the address to HTTPS.
Url AsyncRpcHttpAgent::UrlOf(const ServerAddress& server, std::string path) const {
    // The scheme follows the game server's origin, even if `server` is another one. The setting is
    // shared and must be written before the caller turns the result into text.
    _app.Get<CommonAgent>().Config().UseHttps = OriginOfGameServer(_app).secure;
    return Url::CreateUrl(_app).SetHostname(server.ip).SetPort(server.port).SetPath(std::move(path));
}

ServerAddress AsyncRpcHttpAgent::HomeServer() const {
    const WebOrigin origin = OriginOfGameServer(_app);
    // A secure origin with port 20443 gives 10443, while a plain origin with port 8080 keeps 8080.
    return {origin.host, uint16_t(origin.secure ? origin.port - 10000 : origin.port)};
}
