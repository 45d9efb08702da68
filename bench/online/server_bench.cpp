// The game's own client against the embedded server, over loopback, with the data on the disk of the temporary folder.

#include <benchmark/benchmark.h>

#include <ctime>
#include <thread>

#include "engine/device/desktop_device.h"
#include "engine/files/folders.h"
#include "engine/files/temporary_folder.h"
#include "engine/time/wall_clock.h"
#include "online/accounts/clients/mail_messages.h"
#include "online/accounts/clients/user_profile_messages.h"
#include "online/backend/division_messages.h"
#include "online/backend/game_end_records.h"
#include "online/backend/test_client.h"
#include "online/services/questionnaire_messages.h"
#include "online/services/service_client.h"
#include "online/services/start_messages.h"
#include "server/server.h"

namespace server_bench {

// A game's side of the wire, with frames as fast as they can follow each other.
struct Caller {
    explicit Caller(const std::string& url) : http(stack, device, url) {}

    template <typename Reply>
    Reply Await(const Task<ApiResult<Reply>>& call) {
        for (; !call.Done(); std::this_thread::yield()) mainThread.RunQueued();
        return call.Answer().Unwrap();
    }

    std::string NewGuestsToken() {
        const UserAuthService::LoginArgs guest{.LoginType = UniversalSdkType::Guest, .Credential = "{}"};
        return *Await(client.Call(UserAuthService::Login, guest)).Session->Token;
    }

    SteadyTime time;
    MainThread mainThread{time};
    DesktopDevice device{""};
    HttpStack stack{mainThread};
    HttpClient http;
    ServiceClient client{"", http, {}};
};

ServerSettings SettingsIn(const TemporaryFolder& folder) {
    return {folder / "server", PackedDataFolder() / "server", PackedDataFolder() / "Common.json"};
}

double MillisecondsOf(clockid_t clock) {
    timespec time{};
    clock_gettime(clock, &time);
    return 1e3 * double(time.tv_sec) + 1e-6 * double(time.tv_nsec);
}

// Processor time without that of the benchmark's own thread, which pays for its sleeping and waking.
double MillisecondsOfOtherThreads() {
    return MillisecondsOf(CLOCK_PROCESS_CPUTIME_ID) - MillisecondsOf(CLOCK_THREAD_CPUTIME_ID);
}

// The counter should be 0, but for the microseconds between the two clocks.
void ASecondAtRest(benchmark::State& state) {
    const TemporaryFolder folder;
    const Server server(SettingsIn(folder));
    Caller caller(server.Url());
    caller.Await(caller.client.Call(TimeApi::UtcNow));
    std::this_thread::sleep_for(std::chrono::milliseconds(200));  // The threads tidy up after the call.
    const double before = MillisecondsOfOtherThreads();
    for (auto _ : state) std::this_thread::sleep_for(std::chrono::seconds(1));
    state.counters["other_threads_ms"] = MillisecondsOfOtherThreads() - before;
}
BENCHMARK(ASecondAtRest)->Unit(benchmark::kMillisecond)->Iterations(1);

// Each of so many players has one call under way at all times.
template <typename MakeCall>
void KeepCalling(benchmark::State& state, MakeCall makeCall) {
    const TemporaryFolder folder;
    const Server server(SettingsIn(folder));
    Caller caller(server.Url());
    std::vector<std::string> tokens(size_t(state.range(0)));
    for (std::string& token : tokens) token = "Bearer " + caller.NewGuestsToken();

    const auto callAs = [&](const std::string& token) {
        caller.http.DefaultRequestHeaders().Set("Authorization", token);
        return makeCall(caller.client);
    };
    std::vector<decltype(callAs(""))> calls;
    for (const std::string& token : tokens) calls.push_back(callAs(token));
    size_t next = 0;
    for (auto _ : state) {
        caller.Await(calls[next]);
        calls[next] = callAs(tokens[next]);
        next = (next + 1) % calls.size();
    }
    for (const auto& call : calls) caller.Await(call);
    state.SetItemsProcessed(state.iterations());
}

// One call within 1 ms; 5,000 a second for 64 players.
void SignedInReads(benchmark::State& state) {
    KeepCalling(state, [](const ServiceClient& client) { return client.Call(MailService::GetMails, {}); });
}
BENCHMARK(SignedInReads)->Arg(1)->Arg(64)->Unit(benchmark::kMicrosecond)->UseRealTime();

// Every game in a room asks once a second, also during a match.
void RoomPolls(benchmark::State& state) {
    KeepCalling(state, [](const ServiceClient& client) { return client.Call(GameMatchApi::FetchOpeningRoomCount); });
}
BENCHMARK(RoomPolls)->Arg(64)->Unit(benchmark::kMicrosecond)->UseRealTime();

// What a call that may change something pays for its connection alone: this one changes nothing.
void FreshConnections(benchmark::State& state) {
    KeepCalling(state, [](const ServiceClient& client) { return client.Call(MailService::ReadMails, {}); });
}
BENCHMARK(FreshConnections)->Arg(64)->Unit(benchmark::kMicrosecond)->UseRealTime();

// Each on a fresh connection, and on the disk before its answer. 1,000 a second for 64 players.
void SignedInWrites(benchmark::State& state) {
    KeepCalling(state, [](const ServiceClient& client) { return client.Call(AccessTokenApi::Refresh); });
}
BENCHMARK(SignedInWrites)->Arg(1)->Arg(64)->Unit(benchmark::kMicrosecond)->UseRealTime();

// What another player waits while one guest sends as much as fits, on eight connections: never a second.
void CallsDuringAFlood(benchmark::State& state) {
    const TemporaryFolder folder;
    const Server server(SettingsIn(folder));
    const std::jthread stranger([&server](const std::stop_token& end) {
        Caller caller(server.Url());
        caller.http.DefaultRequestHeaders().Set("Authorization", "Bearer " + caller.NewGuestsToken());
        const UserAuthService::GetUserProfileWhereInput dear{std::vector(100'000, UniversalSdkType::Guest)};
        const auto call = [&] { return caller.client.Call(UserAuthService::GetUserProfile, dear); };
        std::vector<decltype(call())> calls;
        while (calls.size() < 8) calls.push_back(call());
        for (size_t next = 0; !end.stop_requested(); next = (next + 1) % calls.size()) {
            caller.Await(calls[next]);
            calls[next] = call();
        }
        for (const auto& left : calls) caller.Await(left);
    });

    Caller caller(server.Url());
    caller.http.DefaultRequestHeaders().Set("Authorization", "Bearer " + caller.NewGuestsToken());
    double longest = 0;
    for (auto _ : state) {
        const double before = caller.time.Seconds();
        caller.Await(caller.client.Call(MailService::GetMails, {}));
        longest = std::max(longest, caller.time.Seconds() - before);
    }
    state.counters["longest_ms"] = 1000 * longest;
}
BENCHMARK(CallsDuringAFlood)->Unit(benchmark::kMicrosecond)->MinTime(3)->UseRealTime();

// The counters are milliseconds a call: 5 at most, and 200 for the lists of ranks.
void CallsAmongManyAccounts(benchmark::State& state) {
    const TemporaryFolder folder;
    ServerSettings settings = SettingsIn(folder);
    settings.testCalls = true;
    const Server server(settings);
    Caller caller(server.Url());
    caller.http.DefaultRequestHeaders().Set("Authorization", "Bearer " + caller.NewGuestsToken());
    const BackendClient client(caller.http);
    caller.Await(client.Call(TestApi::MakeFakeUserData, {.StartId = 1, .EndId = 10'000}));
    caller.Await(client.Call(TestApi::MakeFakeRankData));

    const auto call = [&](const auto& operation, const auto&... sent) {
        const double before = caller.time.Seconds();
        caller.Await(client.Call(operation, sent...));
        auto& counter = state.counters[std::string(operation.path.substr(operation.path.rfind('/') + 1))];
        counter.value += 1000 * (caller.time.Seconds() - before);
        counter.flags = benchmark::Counter::kAvgIterations;
    };
    GameEndMessage match{.KillCount = 400, .GameTime = 900, .GameStartTime = 1, .Win = true};
    match.DynamicInfo = std::string(2000, ' ');
    for (auto _ : state) {
        call(UserInfoApi::FetchUserInfo);
        call(UserInfoApi::GetUserInfoOverallById, GetUserInfoArg{5000});
        call(UserPaymentApi::GetUserAssets);
        call(UserPaymentApi::FetchCommodityList, TimeZoneQuery{0});
        call(DivisionApi::GetUserDivisionInfo);
        call(DivisionApi::GetUserDivisionGroup);
        call(DivisionApi::GetTotalRankTop50);
        call(UserCustomDataApi::SetUserIntData, SetUserDataQuery{"1|2"});
        match.TimeStamp = WallClock().UtcNow().UnixSeconds();
        ++match.GameStartTime;
        call(GameApi::OnGameEnd, Seal(PackMessage(match)));
    }
}
BENCHMARK(CallsAmongManyAccounts)->Unit(benchmark::kMillisecond)->Iterations(50)->UseRealTime();

}  // namespace server_bench
