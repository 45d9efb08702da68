#include <functional>
#include <optional>
#include <string>
#include <utility>

#include "online/platform/http/web_origin.h"
#include "online/platform/kit/err.h"
#include "online/realname/net/net_pack.h"
#include "online/realname/net/server_address.h"
#include "server/calls/html_page.h"
#include "server/calls/refusal.h"
#include "server/realname/identity_records.h"
#include "server/realname/real_name_routes.h"

namespace {

// This server's address as the game expects it. For HTTPS, the game adds 10000 to the port.
ServerAddress OwnAddress(const ServerCall& call) {
    const std::optional<WebOrigin> origin = WebOrigin::Of(call.Origin());
    if (!origin) throw Refusal::Invalid("no host");
    return {origin->host, uint16_t(origin->secure ? origin->port - 10000 : origin->port)};
}

void WriteCode(NetPack& reply, Err code) { reply.WriteUInt16(uint16_t(code)); }

// A parsed packet. If it is for players, the caller needs a valid token.
struct PacketCall {
    bool isForPlayers = false;
    std::function<void(PlayerCall&, NetPack& reply)> answer;
};

PacketCall AnswerWith(Err code) {
    return {false, [code](PlayerCall&, NetPack& reply) { WriteCode(reply, code); }};
}

template <typename Answer>
PacketCall ForHolderOf(std::string accountIdOrDeviceId, Answer answer) {
    return {true, [id = std::move(accountIdOrDeviceId), answer](PlayerCall& call, NetPack& reply) {
                const std::optional<IdentityHolder> holder = HolderOf(call, id);
                holder ? answer(call, *holder, reply) : WriteCode(reply, Err::Is_forbidden);
            }};
}

// The server stores neither the person's name nor its hash, so it sends "***" and 0.
void WriteIdentity(NetPack& reply, RpcEnum operation, const IdentityOutcome& outcome) {
    WriteCode(reply, outcome.err);
    if (outcome.err == Err::Change_times_max) reply.WriteUInt8(0);
    if (outcome.err != Err::Success) return;
    reply.WriteInt64(outcome.identity.birth);
    reply.WriteUInt8(uint8_t(outcome.identity.changesLeft));
    if (operation != RpcEnum::Rpc_nric_copy_to) reply.WriteUInt32(0);
    reply.WriteString("***");
    if (operation == RpcEnum::Rpc_center_nric_birthday) reply.WriteBool(false);
}

PacketCall ReadRegistration(NetPack& request) {
    const std::string number = request.ReadString(), name = request.ReadString(), id = request.ReadString();
    request.ReadBool();
    request.ReadString();
    return ForHolderOf(id, [name, number](PlayerCall& call, const IdentityHolder& holder, NetPack& reply) {
        WriteIdentity(reply, RpcEnum::Rpc_center_nric_set, RegisterIdentity(call, holder, name, number));
    });
}

PacketCall ReadCopy(NetPack& request) {
    const std::string from = request.ReadString(), to = request.ReadString();
    request.ReadString();
    return ForHolderOf(from, [to](PlayerCall& call, const IdentityHolder& source, NetPack& reply) {
        const std::optional<IdentityHolder> target = HolderOf(call, to);
        if (!target) return WriteCode(reply, Err::Is_forbidden);
        WriteIdentity(reply, RpcEnum::Rpc_nric_copy_to, CopyIdentity(call, source, *target));
    });
}

PacketCall ReadQuestionForIdentity(NetPack& request) {
    const std::string id = request.ReadString();
    request.ReadString();
    return ForHolderOf(id, [](PlayerCall& call, const IdentityHolder& holder, NetPack& reply) {
        const std::optional<KnownIdentity> known = FindIdentity(call, holder);
        const IdentityOutcome outcome{known ? Err::Success : Err::Not_found, known.value_or(KnownIdentity())};
        WriteIdentity(reply, RpcEnum::Rpc_center_nric_birthday, outcome);
    });
}

PacketCall ReadPlayReport(NetPack& request) {
    const std::string id = request.ReadString();
    PlayedDay report{request.ReadInt32()};
    report.seconds = request.ReadInt32();
    request.ReadString();
    if (!request.LeftBuf().empty()) report.amount = request.ReadFloat();
    return ForHolderOf(id, [report](PlayerCall& call, const IdentityHolder& holder, NetPack& reply) {
        WriteCode(reply, ReportPlay(call, holder, report));
    });
}

PacketCall ReadQuestionForPlay(NetPack& request) {
    const std::string id = request.ReadString();
    request.ReadString();
    return ForHolderOf(id, [](PlayerCall& call, const IdentityHolder& holder, NetPack& reply) {
        const std::optional<PlayedDay> played = FindPlay(call, holder);
        WriteCode(reply, played ? Err::Success : Err::Not_found);
        if (!played) return;
        reply.WriteInt32(played->day);
        reply.WriteInt32(int(played->seconds));
        reply.WriteFloat(float(played->amount));
    });
}

PacketCall ReadHeartBeat(NetPack& request) {
    const std::string id = request.ReadString();
    request.ReadString();
    return ForHolderOf(id, [](PlayerCall&, const IdentityHolder&, NetPack& reply) { WriteCode(reply, Err::Success); });
}

PacketCall ReadQuestionForServer(NetPack& request) {
    const bool isKnown = ParseEnum<ServerType>(request.ReadString()).has_value();
    return {false, [isKnown](PlayerCall& call, NetPack& reply) {
                const ServerAddress server = isKnown ? OwnAddress(call) : ServerAddress();
                reply.WriteInt32(0);
                reply.WriteString(server.ip);
                reply.WriteUInt16(server.port);
            }};
}

// Logs are not stored.
PacketCall ReadLog(NetPack& request) {
    for (int text = 0; text < 4; ++text) request.ReadString();
    return AnswerWith(Err::Success);
}

// Always fails: the operation checks a token, and this server issues no tokens of that kind.
PacketCall ReadIdentityCheck(NetPack& request) {
    request.ReadUInt64();
    return AnswerWith(Err::Token_verify_err);
}

PacketCall ReadRequest(RpcEnum operation, NetPack& request) {
    switch (operation) {
        case RpcEnum::Rpc_center_nric_set:
            return ReadRegistration(request);
        case RpcEnum::Rpc_center_nric_birthday:
            return ReadQuestionForIdentity(request);
        case RpcEnum::Rpc_nric_copy_to:
            return ReadCopy(request);
        case RpcEnum::Rpc_nric_online_time_set:
            return ReadPlayReport(request);
        case RpcEnum::Rpc_nric_online_time_get:
            return ReadQuestionForPlay(request);
        case RpcEnum::Rpc_game_heart_beat:
            return ReadHeartBeat(request);
        case RpcEnum::Rpc_meta_list:
        case RpcEnum::Rpc_get_meta:
            return ReadQuestionForServer(request);
        case RpcEnum::Rpc_timestamp:
            return {false, [](PlayerCall& call, NetPack& reply) { reply.WriteInt64(call.now); }};
        case RpcEnum::Rpc_log:
            return ReadLog(request);
        case RpcEnum::Rpc_check_identity:
            return ReadIdentityCheck(request);
        default:
            request.ReadBytes(request.LeftBuf().size());
            return AnswerWith(Err::Unknow_error);
    }
}

// A relay packet contains another operation, and gets that operation's answer.
PacketCall ReadPacket(NetPack& request) {
    RpcEnum operation = request.OpCode();
    const bool isByGateway = operation == RpcEnum::Rpc_gateway_relay;
    if (isByGateway || operation == RpcEnum::Rpc_login_relay_to_center) operation = RpcEnum(request.ReadUInt16());
    if (isByGateway) request.ReadUInt32();  // Ignores the account's number, because the token identifies the player.
    PacketCall packet = ReadRequest(operation, request);
    return request.RanShort() || !request.LeftBuf().empty() ? AnswerWith(Err::Invalid) : packet;
}

HttpAnswer AnswerBytes(std::string bytes) { return {200, "application/octet-stream", std::move(bytes)}; }

HttpAnswer AnswerPacket(const Router& router, PlayerCall& call) {
    NetPack request(call.request.body), reply(request.OpCode());
    reply.SetReqIdx(request.ReqIdx());
    const PacketCall packet = ReadPacket(request);
    try {
        if (packet.isForPlayers) router.Authenticate(call);
    } catch (const Refusal& refusal) {
        if (refusal.error != int(UserAuthService::LoginErrorKind::PlayerHasBeenBanned))
            return AnswerBytes("\xFF\xFF\xFF\xFF");  // Asks for a new login.
        reply.SetNetPackType(NetPack::BANPACKETTYPE);
        return AnswerBytes(reply.Buffer());
    }
    packet.answer(call, reply);
    return AnswerBytes(reply.Buffer());
}

HttpAnswer SupportPage(ServerCall& call) {
    return HtmlPage(call, call.Text("support")).Paragraph(call.Text("support_by_whom")).Answer();
}

}  // namespace

void AddRealNameRoutes(Router& router, Routes& routes) {
    routes.Plain(HttpMethod::Get, "/addr",
                 [](ServerCall& call) { return HttpAnswer::Text(OwnAddress(call).ToString()); });
    routes.Plain(HttpMethod::Get, "/timestamp",
                 [](ServerCall& call) { return HttpAnswer::Text(std::to_string(call.now)); });
    routes.Plain(HttpMethod::Post, "/client_rpc", [&router](PlayerCall& call) { return AnswerPacket(router, call); });
    routes.Plain(HttpMethod::Get, "/zh/brass-moor/support", SupportPage);
}
