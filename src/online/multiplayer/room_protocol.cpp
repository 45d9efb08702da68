#include "online/multiplayer/room_protocol.h"

#include <fmt/format.h>

#include <array>
#include <cstdint>
#include <string>

namespace {

void WriteCommandList(NetworkWriter& writer, std::span<const SyncCommand> commands) {
    if (commands.size() > INT16_MAX) throw std::length_error("too many commands for one message");
    writer.Write(int16_t(commands.size()));
    for (const SyncCommand& command : commands) {
        const std::vector<uint8_t> bytes = ToWire(command);
        if (bytes.size() > INT16_MAX) throw std::length_error("the command is too long");
        writer.Write(int16_t(bytes.size())).WriteBytes(bytes);
    }
}

std::vector<SyncCommand> ReadCommandList(NetworkReader& reader) {
    const auto count = reader.Read<int16_t>();
    std::vector<SyncCommand> commands;
    for (int i = 0; i < count; ++i) {
        const auto length = reader.Read<int16_t>();
        if (length < 0) throw MalformedMessage("a command has a negative length");
        std::optional<SyncCommand> command = FromWire(reader.ReadBytes(size_t(length)));
        if (!command) throw MalformedMessage("a command has no number");
        commands.push_back(std::move(*command));
    }
    return commands;
}

FrameData ReadFrameBody(NetworkReader& reader) {
    FrameData frame{reader.Read<int32_t>()};
    frame.syncCommands = ReadCommandList(reader);
    return frame;
}

NetworkReader BodyOf(std::span<const uint8_t> message) {
    NetworkReader reader(message);
    reader.Read<int16_t>();
    return reader;
}

NetworkWriter Begin(MessageKey key) {
    NetworkWriter writer;
    writer.Write(int16_t(key));
    return writer;
}

}  // namespace

std::string EnumName(ErrorCode code) {
    constexpr std::array Names = {"SUCCESS",      "UNKNOWN",   "ARG_FORMAT_INCORRECT",           "INVALID_MESSAGE",
                                  "PASS_INVALID", "ROOM_FULL", "NOT_EVERY_ONE_SAME_MEMBER_COUNT"};
    return size_t(code) < Names.size() ? Names[size_t(code)] : std::to_string(int(code));
}

std::vector<uint8_t> RoomProtocol::WriteTagged(MessageKey key, int16_t tag, std::span<const uint8_t> body) {
    return Begin(key).Write(tag).WriteBytes(body).Take();
}

std::vector<uint8_t> RoomProtocol::WriteHeartBeat(int64_t unixMilliseconds) {
    return Begin(MessageKey::HEART_BEAT).Write(unixMilliseconds).Take();
}

std::vector<uint8_t> RoomProtocol::WriteUpload(int64_t roomId, std::span<const SyncCommand> commands) {
    NetworkWriter writer = Begin(MessageKey::ADD_FRAME_SYNC_DATA);
    writer.Write(roomId);
    WriteCommandList(writer, commands);
    return writer.Take();
}

std::vector<uint8_t> RoomProtocol::WriteFrameRequest(const FrameRequest& request) {
    return Begin(MessageKey::GRAB_FRAME_SYNC_DATA_PARTS)
        .Write(request.roomId)
        .Write(int32_t(request.first))
        .Write(int32_t(request.last))
        .Take();
}

std::vector<uint8_t> RoomProtocol::WriteFrame(const FrameData& frame) {
    NetworkWriter writer = Begin(MessageKey::FRAME_SYNC);
    writer.Write(int32_t(frame.frameIndex));
    WriteCommandList(writer, frame.syncCommands);
    return writer.Take();
}

std::vector<uint8_t> RoomProtocol::WriteFrames(std::span<const FrameData> frames) {
    NetworkWriter writer = Begin(MessageKey::GRAB_FRAME_SYNC_DATA_PARTS);
    writer.Write(int32_t(frames.size()));
    for (const FrameData& frame : frames) {
        writer.Write(int32_t(frame.frameIndex));
        WriteCommandList(writer, frame.syncCommands);
    }
    return writer.Take();
}

std::vector<uint8_t> RoomProtocol::JoinFrames(int count, std::span<const uint8_t> frames) {
    return Begin(MessageKey::GRAB_FRAME_SYNC_DATA_PARTS).Write(int32_t(count)).WriteBytes(frames).Take();
}

std::span<const uint8_t> RoomProtocol::FrameIn(std::span<const uint8_t> message) { return BodyOf(message).Rest(); }

MessageKey RoomProtocol::ReadKey(std::span<const uint8_t> message) {
    return MessageKey(NetworkReader(message).Read<int16_t>());
}

RoomProtocol::TaggedMessage RoomProtocol::ReadTagged(std::span<const uint8_t> message) {
    NetworkReader reader(message);
    const auto key = MessageKey(reader.Read<int16_t>());
    const auto tag = reader.Read<int16_t>();
    return {key, tag, reader.Rest()};
}

int64_t RoomProtocol::ReadHeartBeat(std::span<const uint8_t> message) { return BodyOf(message).Read<int64_t>(); }

RoomProtocol::CommandUpload RoomProtocol::ReadUpload(std::span<const uint8_t> message) {
    NetworkReader reader = BodyOf(message);
    CommandUpload upload{reader.Read<int64_t>()};
    upload.commands = ReadCommandList(reader);
    return upload;
}

RoomProtocol::FrameRequest RoomProtocol::ReadFrameRequest(std::span<const uint8_t> message) {
    NetworkReader reader = BodyOf(message);
    FrameRequest request{reader.Read<int64_t>()};
    request.first = reader.Read<int32_t>();
    request.last = reader.Read<int32_t>();
    return request;
}

FrameData RoomProtocol::ReadFrame(std::span<const uint8_t> message) {
    NetworkReader reader = BodyOf(message);
    return ReadFrameBody(reader);
}

int RoomProtocol::ReadFrameIndex(std::span<const uint8_t> message) { return BodyOf(message).Read<int32_t>(); }

std::vector<FrameData> RoomProtocol::ReadFrames(std::span<const uint8_t> message) {
    NetworkReader reader = BodyOf(message);
    const auto count = reader.Read<int32_t>();
    std::vector<FrameData> frames;
    for (int i = 0; i < count; ++i) frames.push_back(ReadFrameBody(reader));
    return frames;
}

size_t RoomProtocol::SizeOf(const SyncCommand& command) { return 4 + command.args.size(); }
