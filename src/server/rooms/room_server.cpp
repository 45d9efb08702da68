#include "server/rooms/room_server.h"

#include <algorithm>
#include <array>
#include <atomic>
#include <map>
#include <mutex>
#include <thread>
#include <unordered_map>

#include "engine/base/guarded.h"
#include "engine/base/log.h"
#include "engine/time/frame_clock.h"
#include "server/rooms/room_sessions.h"

namespace {

constexpr int BufferSize = 4 << 20;
constexpr int MostAtOnce = 200;  // The number of datagrams received before the matches get their turn again.

UdpAddress AddressOf(const RoomServerSettings& settings) {
    const auto address = UdpAddress::Parse(settings.address + ':' + std::to_string(settings.port));
    if (!address) throw std::runtime_error("the room server needs a numeric IPv4 address, not " + settings.address);
    return *address;
}

// The name begins with the match's start time, for sorting. If the clock is set back, a room can have two matches with
// the same start, so the name also has the match's seed.
std::filesystem::path JournalOf(const RoomInfo& room, const std::filesystem::path& folder) {
    if (folder.empty()) return {};
    return folder / fmt::format("{:012}-{}-{}", StartOf(room), room.RandomSeed, room.RoomId);
}

std::vector<std::filesystem::path> JournalsIn(const std::filesystem::path& folder) {
    std::vector<std::filesystem::path> journals;
    if (folder.empty() || !exists(folder)) return journals;
    for (const auto& entry : std::filesystem::directory_iterator(folder)) journals.push_back(entry.path());
    std::ranges::sort(journals);
    return journals;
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

    // Guarded, so that an error caused by one member does not end the matches of all.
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

    // How long to sleep, in milliseconds. Only 1 if a clock was given, because it may run faster than real time.
    int WaitUntil(int64_t next) const { return settings.time ? 1 : int(std::max<int64_t>(0, next - Now())); }

    void TakeUpBegun() {
        std::vector<std::shared_ptr<RoomMatch>> taken;
        {
            const std::lock_guard lock(mutex);
            taken.swap(begun);
        }
        for (auto& match : taken) sessions.Begin(std::move(match));
    }

    void Begin(std::shared_ptr<RoomMatch> match) {
        {
            const std::lock_guard lock(mutex);
            begun.push_back(std::move(match));
        }
        socket.Wake();
    }

    KeptMatch TakeUp(const std::filesystem::path& journal) {
        std::shared_ptr<RoomMatch> match;
        std::vector<MatchEvent> events;
        std::map<int64_t, MatchEvent> latestVisits;  // By player.
        MatchJournal::Read(journal, [&](MatchEvent event) {
            if (event.began) match = std::make_shared<RoomMatch>(*event.began, settings, Now(), journal);
            if (!match) throw std::runtime_error("its beginning is missing");
            match->Restore(event);
            if (event.visit) {
                const int64_t player = event.visit->playerId;
                latestVisits[player] = std::move(event);
            } else if (event.began || event.places) {
                events.push_back(std::move(event));
            }
        });
        if (!match) throw std::runtime_error("it is empty");
        match->Keep({.machineRun = MatchJournal::CurrentMachineRun()});
        match->GoOn(Now());
        for (auto& [player, visit] : latestVisits) events.push_back(std::move(visit));
        Begin(match);
        return {std::move(match), std::move(events)};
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

    uint32_t HostOf(int64_t playerId) {
        const std::lock_guard lock(mutex);
        const auto known = hosts.find(playerId);
        return known == hosts.end() ? 0 : known->second;
    }

    const RoomServerSettings settings;
    const SteadyTime machineTime{};
    const UdpSocket socket;
    std::atomic<bool> ends = false;

    std::mutex mutex;  // Guards `begun` and `hosts`.
    std::vector<std::shared_ptr<RoomMatch>> begun;
    std::unordered_map<int64_t, uint32_t> hosts;

    RoomSessions sessions{settings, [this](UdpAddress to, auto datagram) { socket.Send(to, datagram); },
                          [this](int64_t playerId, uint32_t host) { return host && HostOf(playerId) == host; }};
    std::thread thread;
};

RoomServer::RoomServer(const RoomServerSettings& settings) : _parts(std::make_unique<Parts>(settings)) {}

RoomServer::~RoomServer() = default;

int RoomServer::Port() const { return _parts->socket.Port(); }

std::shared_ptr<RunningMatch> RoomServer::Begin(const MatchBeginning& beginning) {
    const auto journal = JournalOf(beginning.room, _parts->settings.journals);
    auto match = std::make_shared<RoomMatch>(beginning, _parts->settings, _parts->Now(), journal);
    match->Keep({.began = beginning, .machineRun = MatchJournal::CurrentMachineRun()});
    _parts->Begin(match);
    return match;
}

std::vector<KeptMatch> RoomServer::TakeUpKept() {
    std::vector<KeptMatch> kept;
    const std::vector<std::filesystem::path> journals = JournalsIn(_parts->settings.journals);
    if (!journals.empty()) LogInfo("Running matches to take up: {}", journals.size());
    for (const std::filesystem::path& journal : journals) {
        try {
            kept.push_back(_parts->TakeUp(journal));
        } catch (const std::filesystem::filesystem_error& error) {  // Keeps the journal for the next start.
            LogWarning("A match cannot go on now: {}", error.what());
        } catch (const std::exception& error) {
            LogWarning("The match {} is lost: {}", journal.filename().native(), error.what());
            std::error_code ignored;
            std::filesystem::remove(journal, ignored);
        }
    }
    return kept;
}

void RoomServer::NoteHost(int64_t playerId, uint32_t host) {
    const std::lock_guard lock(_parts->mutex);
    _parts->hosts[playerId] = host;
}

uint32_t RoomServer::HostOf(int64_t playerId) const { return _parts->HostOf(playerId); }
