#include "server/rooms/member_session.h"

#include <utility>

#include "online/multiplayer/messages.pb.h"

namespace {

constexpr size_t MostUnconfirmed = 2000;  // Segments, about a megabyte.

}  // namespace

MemberSession::MemberSession(RoomMatch& match, size_t member, MemberQuota& quota, const RoomServerSettings& settings,
                             KcpSession::SendDatagram send, int64_t now)
    : _match(match),
      _member(member),
      _quota(quota),
      _settings(settings),
      _line{{uint32_t(MemberNumber(PlayerId())), std::move(send)}, now} {
    _match.Connect(_member, quota);
}

MemberSession::~MemberSession() { _match.Disconnect(_member, _line); }

void MemberSession::Receive(std::span<const uint8_t> datagram, int64_t now) {
    if (!_quota.TakeDatagram(now)) return;
    if (_line.kcp.Receive(datagram, uint32_t(now)) && _state == State::Entered) _line.lastHeard = now;
    AnswerAll(now);
}

void MemberSession::Update(int64_t now) {
    _line.kcp.Update(uint32_t(now));
    AnswerAll(now);
}

bool MemberSession::IsOver(int64_t now) const {
    return _line.isClosed || !_match.StillPlays(_member) || now - _line.lastHeard >= 1000 * _settings.sessionTimeout ||
           _line.kcp.Unconfirmed() > MostUnconfirmed;
}

// Answers messages while the player's quota has time. The rest wait in the KCP session.
void MemberSession::AnswerAll(int64_t now) {
    while (!IsOver(now)) {
        const std::optional<size_t> size = _line.kcp.NextSize();
        if (!size || !_quota.HasThreadTime(*size, now)) return;
        const ThreadStopwatch stopwatch;
        try {
            Answer(*_line.kcp.NextMessage(), now);
        } catch (const MalformedMessage&) {  // Ignored, because an answer would need the message's tag.
        }
        _quota.SpendThreadTime(stopwatch.Microseconds(), now);
    }
}

void MemberSession::Answer(std::span<const uint8_t> message, int64_t now) {
    switch (RoomProtocol::ReadKey(message)) {
        case MessageKey::HEART_BEAT:
            return _line.Send(RoomProtocol::WriteHeartBeat(RoomProtocol::ReadHeartBeat(message)), now);
        case MessageKey::ADD_FRAME_SYNC_DATA:
            if (_state == State::Entered) _match.AddCommands(_member, RoomProtocol::ReadUpload(message));
            return;
        case MessageKey::GRAB_FRAME_SYNC_DATA_PARTS:
            if (_state == State::Entered) _match.SendMissed(_member, RoomProtocol::ReadFrameRequest(message), now);
            return;
        default:
            const RoomProtocol::TaggedMessage call = RoomProtocol::ReadTagged(message);
            try {
                AnswerCall(call, now);
            } catch (const MalformedMessage&) {
                Refuse(call, ErrorCode::ARG_FORMAT_INCORRECT, now);
            }
    }
}

void MemberSession::AnswerCall(const RoomProtocol::TaggedMessage& call, int64_t now) {
    if (call.key == MessageKey::VERIFY_TOKEN) {
        room_protocol::VerifyPassRet reply;
        reply.set_errorcode(int(Verify(RoomProtocol::FromBody<room_protocol::VerifyPass>(call.body).token())));
        Reply(call, reply, now);
    } else if (call.key == MessageKey::ENTER_ROOM && _state != State::New) {
        const auto wanted = RoomProtocol::FromBody<room_protocol::EnterRoom>(call.body);
        const ErrorCode code = _match.Enter(_member, _line, wanted.roomid(), wanted.roommembercount());
        if (code == ErrorCode::SUCCESS) _state = State::Entered;
        room_protocol::EnterRoomRet reply;
        reply.set_errorcode(int(code));
        Reply(call, reply, now);
    } else if (call.key == MessageKey::LOADING_REPORT && _state == State::Entered) {
        const auto report = RoomProtocol::FromBody<room_protocol::LoadingReport>(call.body);
        room_protocol::LoadingReportRet reply;
        for (const int progress : _match.ReportLoading(_member, report.progress(), now))
            reply.add_progresslist(progress);
        for (const PlayerInfo& player : _match.Room().PlayerList) reply.add_userlist(MemberNumber(player.PlayerId));
        Reply(call, reply, now);
    } else if (call.key == MessageKey::SEND_ROOM_MSG && _state == State::Entered) {
        const auto told = RoomProtocol::FromBody<room_protocol::RoomMessageArg>(call.body);
        const auto* bytes = reinterpret_cast<const uint8_t*>(told.msg().data());
        _match.Tell(_member, told.toplayerid(), {bytes, told.msg().size()}, now);
    } else {
        Refuse(call, ErrorCode::INVALID_MESSAGE, now);
    }
}

ErrorCode MemberSession::Verify(std::string_view token) {
    if (token != _settings.token) return ErrorCode::PASS_INVALID;
    if (_state == State::New) _state = State::Verified;
    return ErrorCode::SUCCESS;
}

template <typename Message>
void MemberSession::Reply(const RoomProtocol::TaggedMessage& call, const Message& reply, int64_t now) {
    _line.Send(RoomProtocol::WriteTagged(call.key, call.tag, RoomProtocol::ToBody(reply)), now);
}

void MemberSession::Refuse(const RoomProtocol::TaggedMessage& call, ErrorCode code, int64_t now) {
    room_protocol::WrongCallRet reply;
    reply.set_errorcode(int(code));
    _line.Send(RoomProtocol::WriteTagged(MessageKey::RPC_ERROR_CALL, call.tag, RoomProtocol::ToBody(reply)), now);
}
