#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "engine/net/network_bytes.h"
#include "sim/commands/sync_command.h"

// The messages between a device and the room server, over KCP. Each message begins with its key. A reply has the tag of
// its call. Calls, replies and pushes are messages of messages.proto.

enum class MessageKey : int {
    VERIFY_TOKEN = 0,                // A call: VerifyPass -> VerifyPassRet.
    ENTER_ROOM = 1,                  // A call: EnterRoom -> EnterRoomRet.
    START_GAME = 2,                  // A push: StartGame.
    HEART_BEAT = 3,                  // The device's time, which the server sends back.
    LOADING_REPORT = 4,              // A call: LoadingReport -> LoadingReportRet.
    FRAME_SYNC = 5,                  // A frame, from the server.
    ADD_FRAME_SYNC_DATA = 6,         // Commands, for the next frames.
    GRAB_FRAME_SYNC_DATA_PARTS = 7,  // Requests missing frames. The answer has the same key.
    SEND_ROOM_MSG = 8,               // A call without a reply: RoomMessageArg.
    ON_PLAYER_MSG = 9,               // A push: OnPlayerMsgArg.
    RPC_ERROR_CALL = 10,             // Refuses a call, in place of a reply: WrongCallRet.
};

enum class ErrorCode : int {
    SUCCESS,
    UNKNOWN,
    ARG_FORMAT_INCORRECT,
    INVALID_MESSAGE,
    PASS_INVALID,
    ROOM_FULL,
    NOT_EVERY_ONE_SAME_MEMBER_COUNT,
};
std::string EnumName(ErrorCode code);  // The number, if the code has no name.

constexpr int32_t MemberNumber(int64_t playerId) { return int32_t(playerId + 1); }
constexpr int64_t PlayerOfMember(int32_t memberNumber) { return int64_t(memberNumber) - 1; }
inline constexpr int32_t AllMembers = -1;

// The tag of pushes, which answer no call.
inline constexpr int16_t NoCall = -1;

namespace RoomProtocol {

struct TaggedMessage {
    MessageKey key{};
    int16_t tag = NoCall;
    std::span<const uint8_t> body;  // Points into the message that was read.
};
struct CommandUpload {
    int64_t roomId = 0;
    std::vector<SyncCommand> commands;
};
struct FrameRequest {
    int64_t roomId = 0;
    int first = 0, last = 0;  // Both included.
};

std::vector<uint8_t> WriteTagged(MessageKey key, int16_t tag, std::span<const uint8_t> body);
std::vector<uint8_t> WriteHeartBeat(int64_t unixMilliseconds);
std::vector<uint8_t> WriteUpload(int64_t roomId, std::span<const SyncCommand> commands);
std::vector<uint8_t> WriteFrameRequest(const FrameRequest& request);
std::vector<uint8_t> WriteFrame(const FrameData& frame);
std::vector<uint8_t> WriteFrames(std::span<const FrameData> frames);

std::vector<uint8_t> JoinFrames(int count, std::span<const uint8_t> frames);  // Takes `count` results of FrameIn.
std::span<const uint8_t> FrameIn(std::span<const uint8_t> message);           // Returns the frame without the key.

// All readers throw MalformedMessage. ReadKey tells which one to use.
MessageKey ReadKey(std::span<const uint8_t> message);
TaggedMessage ReadTagged(std::span<const uint8_t> message);
int64_t ReadHeartBeat(std::span<const uint8_t> message);
CommandUpload ReadUpload(std::span<const uint8_t> message);
FrameRequest ReadFrameRequest(std::span<const uint8_t> message);
FrameData ReadFrame(std::span<const uint8_t> message);
int ReadFrameIndex(std::span<const uint8_t> message);  // Like ReadFrame, but skips the commands.
std::vector<FrameData> ReadFrames(std::span<const uint8_t> message);

// The size of the command in a written frame, in bytes.
size_t SizeOf(const SyncCommand& command);

// Converts the body of a tagged message to and from a class of messages.proto.
template <typename Message>
std::vector<uint8_t> ToBody(const Message& message) {
    std::vector<uint8_t> bytes(message.ByteSizeLong());
    message.SerializeToArray(bytes.data(), int(bytes.size()));
    return bytes;
}
template <typename Message>
Message FromBody(std::span<const uint8_t> body) {
    Message message;
    if (!message.ParseFromArray(body.data(), int(body.size()))) throw MalformedMessage("the body is no such message");
    return message;
}

}  // namespace RoomProtocol
