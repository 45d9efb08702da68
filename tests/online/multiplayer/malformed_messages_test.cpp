#include <gmock/gmock.h>

#include <algorithm>
#include <array>
#include <cstdlib>

#include "engine/files/temporary_folder.h"
#include "engine/net/mangler.h"
#include "online/multiplayer/battle_save.h"
#include "online/multiplayer/messages.pb.h"
#include "online/multiplayer/paced_time.h"
#include "online/multiplayer/room_member.h"
#include "online/multiplayer/scripted_room_server.h"
#include "sim/commands/random_commands.h"
#include "sim/match/short_war.h"
#include "support/expected_log.h"

// Plays matches whose server sends damaged messages and random commands.

namespace malformed_messages_test {

using Bytes = Mangler::Bytes;

constexpr int64_t Player = 1;

class RogueServer : public Mangler {
public:
    RogueServer(int seed, const ScaledTime& time, std::vector<std::string> keys)
        : Mangler(seed), _time(time), _fields(seed, std::move(keys), ShortWar::Middle) {}

    std::string Address() const { return _server.Address(); }
    void Run() { _server.Run(uint32_t(1000 * _time.Seconds())); }

    // Sends random bytes, or a message of the protocol that may be damaged.
    void Attack() {
        const auto sendDatagram = [this](auto datagram) { _server.SendDatagram(datagram); };
        if (OneIn(200)) {  // Rare, because such a packet may break the session.
            DatagramCoder().Encode(AnyPacket(uint32_t(MemberNumber(Player))), sendDatagram);
        } else if (OneIn(4)) {
            sendDatagram(AnyBytes(Below(600)));
        } else {
            const Bytes message = WellFormed();
            Bytes damaged = Damaged(message);
            // The frame's index is not damaged, because an index far ahead would keep the match busy for long.
            constexpr size_t IndexEnd = 6;
            if (RoomProtocol::ReadKey(message) == MessageKey::FRAME_SYNC)
                std::copy_n(message.begin(), std::min(damaged.size(), IndexEnd), damaged.begin());
            Send(damaged);
        }
    }
    bool IsBusy() const { return !_server.Newest() || _server.Newest()->Unconfirmed() > 100; }

    int NextFrame() const { return _nextFrame; }
    void SendEmptyFrame() { Send(RoomProtocol::WriteFrame({_nextFrame++})); }

    // The server behaves well at first, and again after a restart.
    void BecomeRogue() { _isSound = false; }
    void BecomeSound() {
        _isSound = true;
        _server.Restart();
    }

private:
    void Send(const Bytes& message) { _server.Newest()->Send(message, uint32_t(1000 * _time.Seconds())); }

    void Answer(const Bytes& message) {
        const auto send = [this](const Bytes& answer) { Send(_isSound || !OneIn(3) ? answer : Damaged(answer)); };
        const auto [key, tag, body] = RoomProtocol::ReadTagged(message);
        if (key == MessageKey::GRAB_FRAME_SYNC_DATA_PARTS) {
            const int last = RoomProtocol::ReadFrameRequest(message).last;
            _nextFrame = std::max(_nextFrame, last + 1);
            send(RoomProtocol::WriteFrames(std::array{FrameData{last, Commands()}}));
        } else if (key != MessageKey::ADD_FRAME_SYNC_DATA && key != MessageKey::SEND_ROOM_MSG) {
            send(RoomProtocol::WriteTagged(key, tag, {}));
            if (key == MessageKey::LOADING_REPORT) send(RoomProtocol::WriteTagged(MessageKey::START_GAME, NoCall, {}));
        }
    }

    Bytes WellFormed() {
        switch (Below(12)) {
            case 0:
                return RoomProtocol::WriteTagged(MessageKey(Below(5)), int16_t(Below(10)), AnyBytes(Below(30)));
            case 1:
                return RoomProtocol::WriteFrames(
                    std::array{FrameData{_nextFrame - 1, Commands()}, FrameData{_nextFrame + 3, Commands()}});
            case 2:
                _nextFrame += int(Below(20));
                return RoomProtocol::WriteFrame({_nextFrame++, Commands()});
            case 3:
            case 4: {
                const Bytes told = ToWire(RandomCommand(_fields), 4);
                room_protocol::OnPlayerMsgArg push;
                push.set_msg(told.data(), told.size());
                return RoomProtocol::WriteTagged(MessageKey::ON_PLAYER_MSG, NoCall, RoomProtocol::ToBody(push));
            }
            case 5:
                return RoomProtocol::WriteFrame({Pick<int>({INT32_MIN, 0, INT32_MAX}), Commands()});
            default:
                return RoomProtocol::WriteFrame({_nextFrame++, Commands()});
        }
    }

    std::vector<SyncCommand> Commands() {
        std::vector<SyncCommand> commands(_isSound ? 0 : Below(5));
        for (SyncCommand& command : commands) command = RandomCommand(_fields);
        return commands;
    }

    const ScaledTime& _time;
    RandomFields _fields;
    ScriptedRoomServer _server{[this](KcpSession&, const Bytes& message) { Answer(message); }};
    int _nextFrame = 0;
    bool _isSound = true;
};

struct MalformedMessages : testing::TestWithParam<GameMode> {
    MalformedMessages() {
        if (GetParam() == GameMode::Battle)
            tables.Change<EnemyGenerateConfig>([](EnemyGenerateConfig& wave) { wave.mode = "battle"; });
    }

    std::vector<std::string> RealKeys() const {
        std::vector<std::string> keys;
        for (const BuildingConfig& building : tables.Get<BuildingConfig>()) keys.push_back(building.key);
        for (const ResourceConfig& resource : tables.Get<ResourceConfig>()) keys.push_back(resource.key);
        return keys;
    }

    // Returns the number of ticks that the match has run.
    int Play(int messages, int seed) {
        RogueServer server(seed, time, RealKeys());
        MatchSetup setup = ShortWar::SetupFor(tables, 3);
        setup.mode = GetParam();
        const TemporaryFolder folder;
        RoomMember member(time, tables, {.RoomId = 1, .TurnUrl = server.Address()}, setup, folder.Path());
        while (!member.HasLoaded()) time.GoOn(), server.Run();
        member.match.emplace(member.app, member.setup, *member.room);
        OpenBattleHistory(*member.match);
        ShortWar::Begin(*member.match);

        server.BecomeRogue();
        while (messages > 0) {
            time.GoOn();
            server.Run();
            for (int i = 0; i < 20 && !server.IsBusy(); ++i, --messages) server.Attack();
            for (int i = 0; i < 20 && member.RunTick(); ++i) ShortWar::Play(*member.match, member.Tick());
        }
        server.BecomeSound();
        const int next = server.NextFrame();
        for (const double end = time.Seconds() + 60; member.Tick() < next && time.Seconds() < end;) {
            time.GoOn();
            server.Run();
            if (member.room->IsInRoom() && !server.IsBusy()) server.SendEmptyFrame();
            for (int i = 0; i < 20; ++i) member.RunTick();
        }
        EXPECT_GE(member.Tick(), next) << "he does not play on";
        return member.Tick() + 1;
    }

    PacedTime time{4};
    Configurator tables = ShortWar::Tables();
};

// Set MALFORMED_MESSAGES=1000000 for a long run.
TEST_P(MalformedMessages, StopNoGame) {
    constexpr int MessagesOfAMatch = 2000;
    const char* wanted = std::getenv("MALFORMED_MESSAGES");
    const int count = wanted ? std::stoi(wanted) / 2 : MessagesOfAMatch;
    const ExpectedLog malformed("malformed"), stranger("its sender does not play"), unknown("No handle method for"),
        misplaced("local frame index error!");
    int ticks = 0;
    for (int sent = 0; sent < count; sent += MessagesOfAMatch) ticks += Play(MessagesOfAMatch, sent / MessagesOfAMatch);
    EXPECT_GT(ticks, count / 10);
}

INSTANTIATE_TEST_SUITE_P(InBothModes, MalformedMessages, testing::Values(GameMode::Cooperation, GameMode::Battle));

}  // namespace malformed_messages_test
