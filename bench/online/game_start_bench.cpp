// Measures the sign-in at the game's start. It should take at most 150 ms and 20 MB.

#include <benchmark/benchmark.h>
#include <unistd.h>

#include <fstream>
#include <thread>

#include "engine/device/desktop_device.h"
#include "engine/files/folders.h"
#include "engine/files/preferences.h"
#include "engine/files/temporary_folder.h"
#include "online/backend/services_start.h"
#include "online/loading/loading_manager.h"
#include "online/player/player_account.h"
#include "online/player/players/player_profile.h"
#include "online/services/service_settings.h"
#include "server/server.h"
#include "sim/data/tables/configurator.h"

namespace game_start_bench {

// An app with only the parts that the sign-in needs. Await resumes tasks at once, not once a frame.
struct BareApp : Scope {
    BareApp(const std::filesystem::path& kept, const TimeSource& time) {
        Make<MainThread>(time);
        Make<Workers>(Need<MainThread>());
        Make<FrameClock>(time);
        Make<Folders>(Folders{PackedDataFolder(), kept});
        Make<Preferences>(kept / "Preferences.json", Need<MainThread>(), Need<Workers>());
        Lend<Device>(Make<DesktopDevice>(kept / "DeviceId"));
    }

    template <typename T>
    T Await(const Task<T>& task) {
        for (; !task.Done(); std::this_thread::yield()) Need<MainThread>().RunQueued();
        return task.Answer();
    }
};

double ResidentMegabytes() {
    double pages = 0, residentPages = 0;
    std::ifstream("/proc/self/statm") >> pages >> residentPages;
    return residentPages * double(getpagesize()) / (1 << 20);
}

struct StartCost {
    double seconds, megabytes;
};

void SignIn(BareApp& app) {
    const std::filesystem::path data = PackedDataFolder();
    const Server& server = app.Make<Server>(
        ServerSettings{app.Need<Folders>().persistent / "server", data / "server", data / "Common.json"});
    app.Make<ServiceSettings>(ServiceSettings::ForEmbeddedServer(server.Url()));
    app.Await(app.Await(StartServices(app))->Accounts->Login()).Unwrap();
}

StartCost StartIn(const TemporaryFolder& folder) {
    const LogTap quiet([](LogLevel, std::string_view) {});  // Failures throw, so the log is not needed.
    const SteadyTime time;
    BareApp app(folder / "player", time);
    const StartCost before{time.Seconds(), ResidentMegabytes()};
    SignIn(app);
    return {time.Seconds() - before.seconds, ResidentMegabytes() - before.megabytes};
}

// Measures a start that creates the account. Must run before all others, because its counters describe a cold start.
void FirstStart(benchmark::State& state) {
    static const StartCost cold = StartIn(TemporaryFolder());
    for (auto _ : state) state.SetIterationTime(StartIn(TemporaryFolder()).seconds);
    state.counters["cold_ms"] = 1000 * cold.seconds;
    state.counters["cold_MB"] = cold.megabytes;
}
BENCHMARK(FirstStart)->Unit(benchmark::kMillisecond)->UseManualTime();

// Measures a start with an existing account. Its sign-in only renews the session.
void LaterStart(benchmark::State& state) {
    const TemporaryFolder folder;
    StartIn(folder);
    for (auto _ : state) state.SetIterationTime(StartIn(folder).seconds);
}
BENCHMARK(LaterStart)->Unit(benchmark::kMillisecond)->UseManualTime();

// Fetches a player's account, as the game does before the menu opens. This should take at most 100 ms.
void AccountFetch(benchmark::State& state) {
    const LogTap quiet([](LogLevel, std::string_view) {});
    const TemporaryFolder folder;
    const SteadyTime time;
    BareApp app(folder / "player", time);
    SignIn(app);
    app.Make<Configurator>().Load(PackedDataFolder() / "Common.json");
    app.Make<LoadingManager>(app);
    app.Await(Scope(&app).Get<PlayerProfile>().AddUserInfo("Ann"));
    for (auto _ : state) {
        Scope account(&app);
        if (app.Await(account.Get<PlayerAccount>().Fetch()) != ErrorKind::SUCCESS) state.SkipWithError("not fetched");
    }
}
BENCHMARK(AccountFetch)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace game_start_bench
