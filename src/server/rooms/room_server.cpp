#include "server/rooms/room_server.h"

#include <algorithm>
#include <array>
#include <atomic>
#include <mutex>
#include <thread>
#include <unordered_map>

#include "engine/base/guarded.h"
#include "engine/time/frame_clock.h"
#include "server/rooms/room_sessions.h"

namespace {

constexpr int BufferSize = 4 << 20;
constexpr int MostAtOnce = 200;  // Datagrams, before the matches have their turn again.

UdpAddress AddressOf(const RoomServerSettings& settings) {
    const auto address = UdpAddress::Parse(settings.address + ':' + std::to_string(settings.port));
    if (!address) throw std::runtime_error("the room server needs a numeric IPv4 address, not " + settings.address);
    return *address;
}

}  // namespace

struct RoomServer::Parts {
    explicit Parts(const RoomServerSettings& settings)
        : settings(settings), socket(AddressOf(settings), BufferSize), thread([this] { Run(); }) {}
    ~Parts() {
        ends = true;
        socket.Wake();
        thread.join();
    }

    int64_t Now() const { return int64_t(1000 * (settings.time ? *settings.time : machineTime).Seconds()); }

    // One member's nonsense must not end the matches of all.
    void Run() {
        while (!ends) {
            Guarded("The room server", [this] { Turn(); });
        }
    }

    void Turn() {
        TakeUpBegun();
        const bool isBusy = ReceiveSome() == MostAtOnce;
        const int64_t next = sessions.Step(Now());
        if (!isBusy) socket.Wait(WaitUntil(next));
    }

    // In real milliseconds: a clock that was given may run faster.
    int WaitUntil(int64_t next) const { return settings.time ? 1 : int(std::max<int64_t>(0, next - Now())); }

    void TakeUpBegun() {
        std::vector<std::shared_ptr<RoomMatch>> taken;
        {
            const std::lock_guard lock(mutex);
            taken.swap(begun);
        }
        for (auto& match : taken) sessions.Begin(std::move(match));
    }

    int ReceiveSome() {
        std::array<uint8_t, 2048> buffer;
        int count = 0;
        for (const int64_t now = Now(); count < MostAtOnce; ++count) {
            const auto received = socket.Receive(buffer);
            if (!received) break;
            sessions.Receive(received->from, received->datagram, now);
        }
        return count;
    }

    bool MayComeFrom(int64_t playerId, uint32_t host) {
        const std::lock_guard lock(mutex);
        const auto known = hosts.find(playerId);
        return known != hosts.end() && known->second == host;
    }

    const RoomServerSettings settings;
    const SteadyTime machineTime{};
    const UdpSocket socket;
    std::atomic<bool> ends = false;

    std::mutex mutex;  // Over the next two.
    std::vector<std::shared_ptr<RoomMatch>> begun;
    std::unordered_map<int64_t, uint32_t> hosts;

    RoomSessions sessions{settings, [this](UdpAddress to, auto datagram) { socket.Send(to, datagram); },
                          [this](int64_t playerId, uint32_t host) { return MayComeFrom(playerId, host); }};
    std::thread thread;
};

RoomServer::RoomServer(const RoomServerSettings& settings) : _parts(std::make_unique<Parts>(settings)) {}

RoomServer::~RoomServer() = default;

int RoomServer::Port() const { return _parts->socket.Port(); }

std::shared_ptr<RunningMatch> RoomServer::Begin(const RoomInfo& room) {
    auto match = std::make_shared<RoomMatch>(room, _parts->settings, _parts->Now());
    {
        const std::lock_guard lock(_parts->mutex);
        _parts->begun.push_back(match);
    }
    _parts->socket.Wake();
    return match;
}

void RoomServer::NoteHost(int64_t playerId, uint32_t host) {
    const std::lock_guard lock(_parts->mutex);
    _parts->hosts[playerId] = host;
}
