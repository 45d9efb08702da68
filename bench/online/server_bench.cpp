// Measures the embedded server with the game's own client, over loopback.

#include <benchmark/benchmark.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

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

// Calls the server as the game does, but Await does not wait for the next frame.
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

// The processor time of all threads except the benchmark's own.
double MillisecondsOfOtherThreads() {
    return MillisecondsOf(CLOCK_PROCESS_CPUTIME_ID) - MillisecondsOf(CLOCK_THREAD_CPUTIME_ID);
}

// Measures the processor time of the server and its client in a second without calls. It should be almost 0.
void ASecondAtRest(benchmark::State& state) {
    const TemporaryFolder folder;
    const Server server(SettingsIn(folder));
    Caller caller(server.Url());
    caller.Await(caller.client.Call(TimeApi::UtcNow));
    std::this_thread::sleep_for(std::chrono::milliseconds(200));  // Lets the threads finish what follows the call.
    const double before = MillisecondsOfOtherThreads();
    for (auto _ : state) std::this_thread::sleep_for(std::chrono::seconds(1));
    state.counters["other_threads_ms"] = MillisecondsOfOtherThreads() - before;
}
BENCHMARK(ASecondAtRest)->Unit(benchmark::kMillisecond)->Iterations(1);

// Measures calls of several players at once. Each player has at most one call under way.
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

// A call should take at most 1 ms for one player. For 64 players, the server should answer 5,000 calls a second.
void SignedInReads(benchmark::State& state) {
    KeepCalling(state, [](const ServiceClient& client) { return client.Call(MailService::GetMails, {}); });
}
BENCHMARK(SignedInReads)->Arg(1)->Arg(64)->Unit(benchmark::kMicrosecond)->UseRealTime();

// The page for joining a room makes this call every five seconds.
void RoomPolls(benchmark::State& state) {
    KeepCalling(state, [](const ServiceClient& client) { return client.Call(GameMatchApi::FetchOpeningRoomCount); });
}
BENCHMARK(RoomPolls)->Arg(64)->Unit(benchmark::kMicrosecond)->UseRealTime();

// Measures calls that each open a new connection.
void FreshConnections(benchmark::State& state) {
    KeepCalling(state, [](const ServiceClient& client) { return client.Call(MailService::ReadMails, {}); });
}
BENCHMARK(FreshConnections)->Arg(64)->Unit(benchmark::kMicrosecond)->UseRealTime();

// Measures calls that write to the disk. For 64 players, the server should answer 1,000 a second.
void SignedInWrites(benchmark::State& state) {
    KeepCalling(state, [](const ServiceClient& client) { return client.Call(AccessTokenApi::Refresh); });
}
BENCHMARK(SignedInWrites)->Arg(1)->Arg(64)->Unit(benchmark::kMicrosecond)->UseRealTime();

// Returns the token of a new guest who has sent a large text and 20 matches to the server.
std::string LargestGuestsToken(Caller& caller, const std::string& name) {
    const std::string token = caller.NewGuestsToken();
    caller.http.DefaultRequestHeaders().Set("Authorization", "Bearer " + token);
    const BackendClient client(caller.http);
    caller.Await(client.Call(UserInfoApi::AddUserInfo, {.Name = name}));
    caller.Await(client.Call(UserCustomDataApi::SetUserIntData, SetUserDataQuery{std::string(60'000, '1')}));
    GameEndMessage match{.KillCount = 400, .GameTime = 900, .Win = true, .DynamicInfo = std::string(30'000, '\x01')};
    while (++match.GameStartTime <= 20) {
        match.TimeStamp = WallClock().UtcNow().UnixSeconds();
        caller.Await(client.Call(GameApi::OnGameEnd, Seal(PackMessage(match))));
    }
    return token;
}

// Sends the requests again and again, from another address than the measured player.
void Flood(const std::stop_token& end, int port, const std::vector<std::string>& requests) {
    const auto addressOf = [](uint32_t host, int at) {
        return sockaddr_in{AF_INET, htons(uint16_t(at)), {htonl(host)}};
    };
    const sockaddr_in own = addressOf(INADDR_LOOPBACK + 1, 0), server = addressOf(INADDR_LOOPBACK, port);
    std::vector<char> answer(1 << 20);
    while (!end.stop_requested()) {
        const int connection = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
        bool isOpen = bind(connection, reinterpret_cast<const sockaddr*>(&own), sizeof own) == 0 &&
                      connect(connection, reinterpret_cast<const sockaddr*>(&server), sizeof server) == 0;
        for (size_t next = 0; isOpen && !end.stop_requested(); next = (next + 1) % requests.size()) {
            isOpen = send(connection, requests[next].data(), requests[next].size(), MSG_NOSIGNAL) > 0 &&
                     recv(connection, answer.data(), answer.size(), 0) > 0;
        }
        close(connection);
    }
}

// Measures a player's longest wait while a guest floods the server. It should be below 300 ms.
void CallsDuringAFlood(benchmark::State& state, const std::string& target, const std::string& body) {
    const TemporaryFolder folder;
    const Server server(SettingsIn(folder));
    Caller caller(server.Url());
    std::string token;
    for (int guest = 0; guest < 5; ++guest) token = LargestGuestsToken(caller, fmt::format("Eve {}", guest));
    std::vector<std::string> requests;
    for (const char lastOfTarget : {'1', '2'}) {
        requests.push_back(
            fmt::format("POST {}{} HTTP/1.1\r\nHost: a\r\nAuthorization: Bearer {}\r\nContent-Length: "
                        "{}\r\n\r\n{}",
                        target, lastOfTarget, token, body.size(), body));
    }

    caller.http.DefaultRequestHeaders().Set("Authorization", "Bearer " + caller.NewGuestsToken());
    std::vector<std::jthread> flood;
    while (flood.size() < 64) flood.emplace_back(Flood, server.Port(), std::cref(requests));
    double longest = 0;
    for (auto _ : state) {
        for (const double end = caller.time.Seconds() + 3; caller.time.Seconds() < end;
             ++state.counters["calls"].value) {
            const double before = caller.time.Seconds();
            caller.Await(caller.client.Call(MailService::GetMails, {}));
            longest = std::max(longest, caller.time.Seconds() - before);
        }
    }
    state.counters["longest_ms"] = 1000 * longest;
    // Stops all connections before the vector's destructor waits for the first one.
    for (std::jthread& connection : flood) connection.request_stop();
}
BENCHMARK_CAPTURE(CallsDuringAFlood, LargeProfile,
                  "/UserCustomData/SetUserStringData?userData=" + std::string(60'000, 'x'), "")
    ->Unit(benchmark::kMillisecond)
    ->Iterations(1)
    ->UseRealTime();
BENCHMARK_CAPTURE(CallsDuringAFlood, Ranks, "/Division/GetTotalRankTop50?", "")
    ->Unit(benchmark::kMillisecond)
    ->Iterations(1)
    ->UseRealTime();
BENCHMARK_CAPTURE(CallsDuringAFlood, LongList, "/UserProfile/GetUserProfile?",
                  WriteJson(UserAuthService::GetUserProfileWhereInput{std::vector(10'000, UniversalSdkType::Guest)},
                            WireJson))
    ->Unit(benchmark::kMillisecond)
    ->Iterations(1)
    ->UseRealTime();

// Measures each call in milliseconds. It should take at most 5, or 200 for the lists of ranks.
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
