#include "server/rooms/signaling_rooms.h"

#include <stdexcept>
#include <utility>

#include "engine/record/json.h"
#include "online/multiplayer/signaling/signaling_messages.h"

namespace {

template <typename Message>
Message Read(std::string_view text) {
    try {
        Message message;
        ReadJson(text, message, SignalingJson);
        return message;
    } catch (const JsonError&) {
        throw std::invalid_argument("unreadable");
    }
}

std::string Change(const char* type, const std::string& clientId) {
    return WriteJson(MemberChangeMessage{type, clientId}, SignalingJson);
}

}  // namespace

std::vector<SignalingRooms::Answer> SignalingRooms::Receive(int connection, std::string_view text) {
    if (text.size() > LongestMessage) throw std::invalid_argument("too long");
    const auto member = _members.find(connection);
    return member == _members.end() ? Register(connection, text) : HandOn(member->second, text);
}

std::vector<SignalingRooms::Answer> SignalingRooms::Register(int connection, std::string_view text) {
    auto message = Read<RegisterMessage>(text);
    if (message.Type != "register" || message.RoomId.empty() || message.ClientId.empty())
        throw std::invalid_argument("not registered");

    // The host is told of the clients that are there, and then of each that joins.
    std::vector<Answer> answers;
    size_t members = 0;
    ForEachIn(message.RoomId, [&](int other, const Member& member) {
        if (member.clientId == message.ClientId) throw std::invalid_argument("the name is taken");
        if (member.isHost && message.IsHost) throw std::invalid_argument("the room has a host");
        if (++members == MostMembers) throw std::invalid_argument("the room is full");
        if (member.isHost) answers.push_back({other, Change("join", message.ClientId)});
        if (message.IsHost) answers.push_back({connection, Change("join", member.clientId)});
    });
    _members[connection] = {std::move(message.RoomId), std::move(message.ClientId), message.IsHost};
    return answers;
}

std::vector<SignalingRooms::Answer> SignalingRooms::HandOn(const Member& sender, std::string_view text) const {
    auto message = Read<SDPMessage>(text);
    if (message.Type != "msg") throw std::invalid_argument("not a message");
    const std::string target = std::exchange(message.ClientId, sender.clientId);
    std::vector<Answer> answers;
    ForEachIn(sender.room, [&](int connection, const Member& member) {
        const bool mayTalk = member.isHost != sender.isHost;
        if (member.clientId == target && mayTalk) answers.push_back({connection, WriteJson(message, SignalingJson)});
    });
    return answers;
}

std::vector<SignalingRooms::Answer> SignalingRooms::Leave(int connection) {
    const auto found = _members.find(connection);
    if (found == _members.end()) return {};
    const Member left = std::move(found->second);
    _members.erase(found);
    std::vector<Answer> answers;
    ForEachIn(left.room, [&](int other, const Member& member) {
        if (member.isHost != left.isHost) answers.push_back({other, Change("leave", left.clientId)});
    });
    return answers;
}
