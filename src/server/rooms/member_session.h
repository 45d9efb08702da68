#pragma once

#include "server/rooms/room_match.h"

// The server's end of a session with a member's device. Times are in milliseconds.
class MemberSession {
public:
    MemberSession(RoomMatch& match, size_t member, MemberQuota& quota, const RoomServerSettings& settings,
                  KcpSession::SendDatagram send, int64_t now);
    ~MemberSession();
    MemberSession(const MemberSession&) = delete;
    MemberSession& operator=(const MemberSession&) = delete;

    int64_t PlayerId() const { return _match.Room().PlayerList[_member].PlayerId; }

    void Receive(std::span<const uint8_t> datagram, int64_t now);
    void Update(int64_t now);  // Call it every KcpSession::UpdateInterval.

    // True when the server should drop this session.
    bool IsOver(int64_t now) const;

private:
    enum class State { New, Verified, Entered };

    void AnswerAll(int64_t now);
    void Answer(std::span<const uint8_t> message, int64_t now);
    void AnswerCall(const RoomProtocol::TaggedMessage& call, int64_t now);
    ErrorCode Verify(std::string_view token);
    template <typename Message>
    void Reply(const RoomProtocol::TaggedMessage& call, const Message& reply, int64_t now);
    void Refuse(const RoomProtocol::TaggedMessage& call, ErrorCode code, int64_t now);

    RoomMatch& _match;
    const size_t _member;
    MemberQuota& _quota;
    const RoomServerSettings& _settings;
    MemberLine _line;
    State _state = State::New;
};
