// Measures the delays and the traffic of matches over real sockets.

#include <benchmark/benchmark.h>
#include <sys/resource.h>

#include <algorithm>
#include <thread>

#include "engine/files/temporary_folder.h"
#include "engine/net/kcp_session.h"
#include "engine/net/udp_socket.h"
#include "engine/time/frame_clock.h"
#include "online/multiplayer/messages.pb.h"
#include "online/multiplayer/room_protocol.h"
#include "server/rooms/room_server.h"
#include "sim/commands/command_message.h"
#include "sim/commands/player_commands.h"

namespace room_bench {

constexpr uint32_t Loopback = 0x7F000001;
constexpr int Members = 4;
constexpr double MeasuredSeconds = 5;
constexpr int HeaderSize = 28;  // The headers of IP and UDP.

const SteadyTime Time;

// A device in a cooperative match. It sends as much as the device of a busy player.
struct Device {
    Device(int64_t playerId, const RoomInfo& room, int port)
        : playerId(playerId),
          roomId(room.RoomId),
          server{Loopback, uint16_t(port)},
          session(uint32_t(MemberNumber(playerId)), [this](auto datagram) { Send(datagram); }) {
        room_protocol::VerifyPass pass;
        pass.set_token("123");
        Call(MessageKey::VERIFY_TOKEN, pass);
        room_protocol::EnterRoom enter;
        enter.set_roomid(roomId);
        enter.set_roommembercount(Members);
        Call(MessageKey::ENTER_ROOM, enter);
        room_protocol::LoadingReport loaded;
        loaded.set_progress(100);
        Call(MessageKey::LOADING_REPORT, loaded);
    }

    static uint32_t Now() { return uint32_t(int64_t(Time.Seconds() * 1000)); }

    void Send(std::span<const uint8_t> datagram) {
        socket.Send(server, datagram);
        bytes += datagram.size() + HeaderSize;
    }
    template <typename Message>
    void Call(MessageKey key, const Message& arguments) {
        session.Send(RoomProtocol::WriteTagged(key, 0, RoomProtocol::ToBody(arguments)), Now());
    }

    void Run() {
        std::array<uint8_t, 1024> buffer;
        while (const auto received = socket.Receive(buffer)) {
            bytes += received->datagram.size() + HeaderSize;
            session.Receive(received->datagram, Now());
            while (const auto message = session.NextMessage()) Take(*message);
        }
        if (Now() - lastUpdate < KcpSession::UpdateInterval) return;
        lastUpdate = Now();
        session.Update(lastUpdate);
        if (const double now = Time.Seconds(); now >= nextCommand && newestFrame >= 0) {
            nextCommand = now + 0.5;
            commandSentAt = now;
            session.Send(RoomProtocol::WriteHeartBeat(int64_t(now)), lastUpdate);
            const HeartBeat heartBeat{.playerId = playerId, .frameIndex = newestFrame, .resourceScore = 5000};
            const RecordAddResource gains{.playerId = playerId, .resourceList = {{1, 20}, {2, 30}, {3, 40}}};
            const std::array commands = {SyncCommand{HeartBeat::Id, CommandMessage::ToBytes(heartBeat)},
                                         SyncCommand{RecordAddResource::Id, CommandMessage::ToBytes(gains)}};
            session.Send(RoomProtocol::WriteUpload(roomId, commands), lastUpdate);
        }
    }

    void Take(const std::vector<uint8_t>& message) {
        if (RoomProtocol::ReadKey(message) != MessageKey::FRAME_SYNC) return;
        const double now = Time.Seconds();
        const FrameData frame = RoomProtocol::ReadFrame(message);
        newestFrame = frame.frameIndex;
        arrivals.push_back(now - 0.1 * newestFrame);
        for (const SyncCommand& command : frame.syncCommands) {
            if (command.message != SyncMessage::HeartBeat) continue;
            if (CommandMessage::FromBytes<HeartBeat>(command.args)->playerId == playerId)
                commandTimes.push_back(now - commandSentAt);
        }
    }

    const int64_t playerId, roomId;
    const UdpAddress server;
    const UdpSocket socket{{Loopback}};
    KcpSession session;
    uint32_t lastUpdate = 0;
    int newestFrame = -1;
    double nextCommand = 0, commandSentAt = 0;

    size_t bytes = 0;
    std::vector<double> arrivals;  // The delay of each frame in seconds, plus an unknown constant.
    std::vector<double> commandTimes;
};

// Opens the rooms a millisecond apart, because real matches do not all start at once.
std::vector<std::unique_ptr<Device>> OpenRooms(RoomServer& server, int count,
                                               std::vector<std::shared_ptr<RunningMatch>>& matches) {
    std::vector<std::unique_ptr<Device>> devices;
    for (int number = 0; number < count; ++number) {
        RoomInfo room{.RoomId = 1 + number * Members};
        for (int member = 0; member < Members; ++member) room.PlayerList.push_back({.PlayerId = room.RoomId + member});
        matches.push_back(server.Begin({room}));
        for (const PlayerInfo& player : room.PlayerList) {
            server.NoteHost(player.PlayerId, Loopback);
            devices.push_back(std::make_unique<Device>(player.PlayerId, room, server.Port()));
        }
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return devices;
}

double ProcessorSeconds(clockid_t clock) {
    timespec time{};
    clock_gettime(clock, &time);
    return double(time.tv_sec) + 1e-9 * double(time.tv_nsec);
}

// Runs the devices for `seconds` in threads of their own. Returns the processor time of all other threads.
double Play(std::vector<std::unique_ptr<Device>>& devices, double seconds) {
    const double before = ProcessorSeconds(CLOCK_PROCESS_CPUTIME_ID);
    std::atomic<double> own = 0;
    const int threadCount = devices.size() > 100 ? 4 : 1;
    std::vector<std::thread> threads;
    for (int thread = 0; thread < threadCount; ++thread) {
        threads.emplace_back([&, thread, end = Time.Seconds() + seconds] {
            while (Time.Seconds() < end) {
                for (size_t i = size_t(thread); i < devices.size(); i += size_t(threadCount)) devices[i]->Run();
                std::this_thread::sleep_for(std::chrono::microseconds(500));
            }
            own += ProcessorSeconds(CLOCK_THREAD_CPUTIME_ID);
        });
    }
    for (std::thread& thread : threads) thread.join();
    return ProcessorSeconds(CLOCK_PROCESS_CPUTIME_ID) - before - own;
}

double AtShare(std::vector<double>& values, double share) {
    if (values.empty()) return 0;
    const auto place = values.begin() + std::ptrdiff_t(share * double(values.size() - 1));
    std::ranges::nth_element(values, place);
    return *place;
}

// A player who floods the server with datagrams.
class Flood {
public:
    Flood(int64_t playerId, int port) {
        KcpSession(uint32_t(MemberNumber(playerId)), [this](auto bytes) {
            datagram.assign(bytes.begin(), bytes.end());
        }).Send(RoomProtocol::WriteHeartBeat(0), 0);
        _thread = std::thread([this, to = UdpAddress{Loopback, uint16_t(port)}] {
            for (const UdpSocket socket({Loopback}); !_ends; ++count) socket.Send(to, datagram);
        });
    }
    ~Flood() {
        _ends = true;
        _thread.join();
    }

    std::vector<uint8_t> datagram;
    std::atomic<int64_t> count = 0;

private:
    std::atomic<bool> _ends = false;
    std::thread _thread;
};

void Rooms(benchmark::State& state) {
    rlimit files{};
    getrlimit(RLIMIT_NOFILE, &files);
    files.rlim_cur = files.rlim_max;
    setrlimit(RLIMIT_NOFILE, &files);
    for (auto _ : state) {
        const TemporaryFolder folder;
        RoomServer server({.journals = folder.Path()});
        std::vector<std::shared_ptr<RunningMatch>> matches;
        auto devices = OpenRooms(server, int(state.range(0)), matches);
        std::optional<Flood> flood;
        if (state.range(1)) flood.emplace(1, server.Port());
        Play(devices, 1);
        for (const auto& device : devices) device->bytes = 0, device->arrivals.clear(), device->commandTimes.clear();
        const double serverSeconds = Play(devices, MeasuredSeconds);

        std::vector<double> delays, commandTimes;
        size_t bytes = 0;
        for (const auto& device : devices) {
            if (double(device->arrivals.size()) < 9 * MeasuredSeconds) state.SkipWithError("frames are missing");
            const double onTime = device->arrivals.empty() ? 0 : std::ranges::min(device->arrivals);
            for (const double arrival : device->arrivals) delays.push_back(1000 * (arrival - onTime));
            commandTimes.insert(commandTimes.end(), device->commandTimes.begin(), device->commandTimes.end());
            bytes += device->bytes;
        }
        state.counters["under_20ms_%"] =
            100 * double(std::ranges::count_if(delays, [](double delay) { return delay < 20; })) /
            double(delays.size());
        state.counters["delay99_ms"] = AtShare(delays, 0.99);
        state.counters["command99_ms"] = 1000 * AtShare(commandTimes, 0.99);
        // Includes the processor time of the thread that sends the flood.
        state.counters["server_cores"] = serverSeconds / MeasuredSeconds;
        if (flood) state.counters["flood_per_s"] = double(flood->count) / (MeasuredSeconds + 1);
        state.counters["player_B/s"] = double(bytes) / double(devices.size()) / MeasuredSeconds;
    }
}
BENCHMARK(Rooms)
    ->ArgNames({"rooms", "flood"})
    ->Args({1, 0})
    ->Args({500, 0})
    ->Args({20, 1})
    ->Iterations(1)
    ->Unit(benchmark::kSecond)
    ->UseRealTime();

}  // namespace room_bench
