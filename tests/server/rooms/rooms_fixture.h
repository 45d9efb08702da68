#pragma once

#include <map>
#include <memory>
#include <vector>

#include "engine/net/simulated_line.h"
#include "online/multiplayer/messages.pb.h"
#include "server/rooms/room_sessions.h"
#include "sim/commands/command_message.h"
#include "sim/commands/player_commands.h"

// A member's device: its end of the session, and the messages that it has received.
struct MemberDevice {
    using Bytes = std::vector<uint8_t>;
    struct Reply {
        MessageKey key;
        Bytes body;
    };

    MemberDevice(int64_t playerId, UdpAddress address, const int64_t& now, SimulatedLine::Faults faults)
        : playerId(playerId), address(address), now(now), there(faults, address.port), back(faults, -address.port) {}

    void Send(const Bytes& message) { kcp.Send(message, uint32_t(now)); }
    template <typename Message>
    void Call(MessageKey key, const Message& arguments) {
        Send(RoomProtocol::WriteTagged(key, ++lastTag, RoomProtocol::ToBody(arguments)));
    }
    void Verify(const char* token = "123") {
        room_protocol::VerifyPass pass;
        pass.set_token(token);
        Call(MessageKey::VERIFY_TOKEN, pass);
    }
    void Enter(int64_t roomId, int memberCount) {
        room_protocol::EnterRoom enter;
        enter.set_roomid(roomId);
        enter.set_roommembercount(memberCount);
        Call(MessageKey::ENTER_ROOM, enter);
    }
    void ReportLoading(int progress) {
        room_protocol::LoadingReport report;
        report.set_progress(progress);
        Call(MessageKey::LOADING_REPORT, report);
    }
    template <typename Command>
    void Upload(int64_t roomId, const Command& command) {
        Send(RoomProtocol::WriteUpload(roomId, std::array{SyncCommand{Command::Id, CommandMessage::ToBytes(command)}}));
    }
    template <typename Command>
    void Tell(int32_t toMember, const Command& command) {
        const Bytes bytes = ToWire({Command::Id, CommandMessage::ToBytes(command)}, 4);
        room_protocol::RoomMessageArg told;
        told.set_toplayerid(toMember);
        told.set_msg(bytes.data(), bytes.size());
        Call(MessageKey::SEND_ROOM_MSG, told);
    }

    // The error of the last call's reply. Empty if there is no reply yet.
    std::optional<ErrorCode> Error() const {
        const auto reply = replies.find(lastTag);
        if (reply == replies.end()) return std::nullopt;
        return ErrorCode(RoomProtocol::FromBody<room_protocol::WrongCallRet>(reply->second.body).errorcode());
    }

    void TakeAll() {
        while (const auto datagram = back.Receive(uint32_t(now))) kcp.Receive(*datagram, uint32_t(now));
        while (const auto message = kcp.NextMessage()) Take(*message);
        kcp.Update(uint32_t(now));
    }
    void Take(const Bytes& message);

    const int64_t playerId;
    const UdpAddress address;
    const int64_t& now;
    SimulatedLine there, back;
    KcpSession kcp{uint32_t(MemberNumber(playerId)), [this](auto datagram) { there.Send(datagram, uint32_t(now)); }};
    int16_t lastTag = 0;

    std::map<int16_t, Reply> replies;  // By the tag of the call.
    std::vector<FrameData> frames, missedFrames;
    std::vector<int64_t> frameTimes;
    std::vector<SyncCommand> told;
    int echoes = 0, starts = 0;
};

inline void MemberDevice::Take(const Bytes& message) {
    const MessageKey key = RoomProtocol::ReadKey(message);
    if (key == MessageKey::HEART_BEAT) {
        ++echoes;
    } else if (key == MessageKey::FRAME_SYNC) {
        frames.push_back(RoomProtocol::ReadFrame(message));
        frameTimes.push_back(now);
    } else if (key == MessageKey::GRAB_FRAME_SYNC_DATA_PARTS) {
        missedFrames = RoomProtocol::ReadFrames(message);
    } else if (key == MessageKey::START_GAME) {
        ++starts;
    } else if (const RoomProtocol::TaggedMessage tagged = RoomProtocol::ReadTagged(message);
               key == MessageKey::ON_PLAYER_MSG) {
        const auto push = RoomProtocol::FromBody<room_protocol::OnPlayerMsgArg>(tagged.body);
        told.push_back(FromWire({reinterpret_cast<const uint8_t*>(push.msg().data()), push.msg().size()}, 4).value());
    } else {
        replies[tagged.tag] = {key, {tagged.body.begin(), tagged.body.end()}};
    }
}

// The room server without a socket, and devices on connections of any quality.
struct RoomsFixture {
    static constexpr uint32_t Home = 0x0A000001;  // The address from which all players sign in.

    std::shared_ptr<RoomMatch> Begin(std::vector<int64_t> players, GameMode gamingMode = GameMode::Cooperation,
                                     const std::filesystem::path& journal = {}) {
        RoomInfo room{.RoomId = players.front(), .GamingMode = gamingMode};
        for (const int64_t player : players) room.PlayerList.push_back({.PlayerId = player});
        auto match = std::make_shared<RoomMatch>(MatchBeginning{.room = room, .rules = rules}, settings, now, journal);
        server.Begin(match);
        return match;
    }

    MemberDevice& Connect(int64_t playerId, SimulatedLine::Faults faults = {}, uint32_t host = Home) {
        const UdpAddress address{host, ++_lastPort};
        return *devices.emplace(address, std::make_unique<MemberDevice>(playerId, address, now, faults)).first->second;
    }
    MemberDevice& EnterAs(int64_t playerId, const RunningMatch& match, SimulatedLine::Faults faults = {}) {
        MemberDevice& device = Connect(playerId, faults);
        device.Verify();
        device.Enter(match.Room().RoomId, int(match.Room().PlayerList.size()));
        return device;
    }
    // Connects all players and waits until the match runs.
    std::vector<MemberDevice*> Play(const RunningMatch& match, SimulatedLine::Faults faults = {}) {
        std::vector<MemberDevice*> members;
        for (const PlayerInfo& player : match.Room().PlayerList) {
            members.push_back(&EnterAs(player.PlayerId, match, faults));
            members.back()->ReportLoading(100);
        }
        while (members.back()->starts == 0) Run(10);
        return members;
    }

    void Run(int milliseconds) {
        for (const int64_t end = now + milliseconds; now < end; now += 5) {
            for (const auto& [address, device] : devices) {
                if (now % 1000 == 0) device->Send(RoomProtocol::WriteHeartBeat(now));
                while (const auto datagram = device->there.Receive(uint32_t(now)))
                    server.Receive(address, *datagram, now);
            }
            server.Step(now);
            for (const auto& [address, device] : devices) device->TakeAll();
        }
    }

    int64_t now = 1000;
    RoomServerSettings settings;
    std::string rules = "the game's";  // Empty for other clients.
    std::map<UdpAddress, std::unique_ptr<MemberDevice>> devices;
    RoomSessions server{settings,
                        [this](UdpAddress to, auto datagram) {
                            const auto device = devices.find(to);
                            if (device != devices.end()) device->second->back.Send(datagram, uint32_t(now));
                        },
                        [](int64_t, uint32_t host) { return host == Home; }};

private:
    uint16_t _lastPort = 1000;
};
