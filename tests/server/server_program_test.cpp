/*
 * Runs the real server program as a child process and checks what only a whole process can show:
 * that answered calls outlive SIGKILL, and that signals and broken log streams are handled.
 * ServerProcess starts the program, reads its port from its standard output and ends it. Tests
 * about lost data start a second process on the same data folder and compare its answers with
 * those the first one gave. Moments of killing are random, so runs differ.
 */
#include <fcntl.h>
#include <gmock/gmock.h>
#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>

#include <atomic>
#include <future>
#include <random>
#include <thread>

#include "engine/files/folders.h"
#include "engine/files/temporary_folder.h"
#include "online/accounts/clients/mail_messages.h"
#include "online/backend/profile_messages.h"
#include "online/backend/store_messages.h"
#include "online/payments/payment_messages.h"
#include "online/services/gift_code_messages.h"
#include "server/raw_client.h"

namespace server_program_test {

// The program `server`, on a free port.
class ServerProcess {
public:
    // `log` is the file descriptor for the server's log. -1 closes the stream.
    explicit ServerProcess(const std::filesystem::path& data, int log = STDERR_FILENO) {
        int ends[2];
        // O_CLOEXEC keeps both pipe ends out of the child. Only the copy made by adddup2 below
        // stays open there, as its standard output.
        if (pipe2(ends, O_CLOEXEC) != 0) throw std::runtime_error("no pipe");
        _output = fdopen(ends[0], "r");
        posix_spawn_file_actions_t actions;
        posix_spawn_file_actions_init(&actions);
        posix_spawn_file_actions_adddup2(&actions, ends[1], STDOUT_FILENO);
        if (log >= 0) posix_spawn_file_actions_adddup2(&actions, log, STDERR_FILENO);
        if (log < 0) posix_spawn_file_actions_addclose(&actions, STDERR_FILENO);
        const std::string program = PackedDataFolder().parent_path() / "bin/server";
        // With port 0 the system picks a free port, which the server then prints for AwaitPort.
        const char* words[] = {program.c_str(), "--data", data.c_str(), "--port", "0", nullptr};
        const int error = posix_spawn(&_process, words[0], &actions, nullptr, const_cast<char**>(words), environ);
        posix_spawn_file_actions_destroy(&actions);
        // Without this, the pipe would keep a writer after the server's death, and AwaitPort would
        // wait forever instead of reaching the end of the stream.
        close(ends[1]);
        if (error) throw std::runtime_error("cannot start " + program);
    }

    ~ServerProcess() {
        // After End, `_process` is 0 and must not be signalled again: kill with 0 would hit the
        // test's own process group.
        if (_process) End(SIGKILL);
        std::fclose(_output);
    }

    int AwaitPort() {
        int port = 0;
        // Blocks until the server has printed its line. If it ends before that, the stream ends
        // too and this throws.
        if (std::fscanf(_output, "listening on http://127.0.0.1:%d", &port) != 1) throw std::runtime_error("no start");
        return port;
    }

    void Send(int signal) const { kill(_process, signal); }

    // Sends the signal and waits for the end. Returns 0 for a clean end.
    int End(int signal) {
        // This is the raw status from waitpid, so 0 means that the program exited by itself with
        // code 0. Death by a signal gives another value, for example 9 after SIGKILL.
        int status = -1;
        kill(_process, signal);
        waitpid(std::exchange(_process, 0), &status, 0);
        return status;
    }

private:
    pid_t _process = 0;
    FILE* _output;
};

// What a guest was told before the server died. If `redeemed` is false, the code may still have
// been redeemed, as the answer may have been lost.
struct Answered {
    std::string token;
    bool redeemed = false;
};

// Signs in one guest after another and redeems a gift code for each, until the server is gone.
std::vector<Answered> MakeGuestsAndRedeem(int port, std::atomic<int>& calls) {
    std::vector<Answered> answered;
    for (RawClient client{port};; ++calls) {
        const auto login = client.CallAsGuest("");
        // An answer cut off by the kill can have status 200 but lack its end, so the body must be
        // complete to count.
        if (login.status != 200 || !login.body.ends_with("true}")) return answered;
        client.Keep(login);
        answered.push_back({client.token, client.Call(GiftCodeApi::Exchange, {"FIRSTSTONE"}).status == 200});
    }
}

TEST(ServerProgram, KilledAtAnyMomentItStartsAgainWithEveryAnsweredCall) {
    const TemporaryFolder folder;
    std::mt19937 random(std::random_device{}());
    std::vector<Answered> answered;
    for (int round = 0; round < 8; ++round) {
        {
            // Killed by its destructor after 0 to 30 ms, often in the middle of starting. The next
            // server must cope with the data folder it leaves.
            const ServerProcess stillStarting(folder / "data");
            std::this_thread::sleep_for(std::chrono::microseconds(random() % 30'000));
        }
        ServerProcess server(folder / "data");
        const int port = server.AwaitPort();
        std::atomic<int> calls = 0;
        std::vector<std::future<std::vector<Answered>>> players;
        for (int i = 0; i < 4; ++i)
            players.push_back(std::async(std::launch::async, MakeGuestsAndRedeem, port, std::ref(calls)));
        const int enough = 1 + int(random() % 20);
        // Waits until the players have finished 1 to 20 rounds together. The pause comes from
        // wait_for, which also ends the loop if the first player has given up, as `calls` might
        // then never get there.
        while (calls < enough && players[0].wait_for(std::chrono::microseconds(300)) != std::future_status::ready) {
        }
        server.End(SIGKILL);
        // The players return only because their calls fail once the server is dead, so the kill
        // must come before get().
        for (auto& player : players) std::ranges::copy(player.get(), std::back_inserter(answered));
    }

    ServerProcess server(folder / "data");
    const int port = server.AwaitPort();
    // Each of the 8 rounds waits for at least one finished call, so fewer guests would mean that a
    // round went wrong.
    EXPECT_GE(answered.size(), 8u);
    for (const Answered& player : answered) {
        const RawClient client{port, player.token};
        // Holds for every guest, whether or not the gift code was answered.
        EXPECT_EQ(client.Call(MailService::GetMails).Value().Mails->size(), 1u);
        if (player.redeemed) {
            // A refused second attempt proves that the first redemption was kept.
            EXPECT_EQ(client.Call(GiftCodeApi::Exchange, {"FIRSTSTONE"}).Error(), 20000);
        }
    }
}

TEST(ServerProgram, KilledAmongClaimsItDeliversAPaidOrderOnce) {
    using namespace PaymentService;
    const TemporaryFolder folder;
    std::mt19937 random(std::random_device{}());
    RawClient client;
    // Each process gets a new port, while the token stays, so the same guest goes on after the
    // restart.
    const auto start = [&](ServerProcess& server) { client.port = server.AwaitPort(); };
    const auto diamonds = [&] {
        UserAssets assets;
        ReadJson(client.Request("POST", UserPaymentApi::GetUserAssets.path).body, assets, BackendJson);
        return assets.DiamondCount;
    };
    for (int round = 0; round < 4; ++round) {
        int before = 0, succeeded = 0;
        {
            ServerProcess server(folder / "data");
            start(server);
            // Each round needs a new guest, so the token of the last one must go first.
            client.token.clear();
            client.Keep(client.CallAsGuest(""));
            client.Request("POST", UserInfoApi::AddUserInfo.path, fmt::format(R"({{"name":"Ann{}"}})", round));
            before = diamonds();
            const Order order =
                client.Call(Purchase, {client.Call(ListSKU).Value().Skus.at(0).Id, 1}).Value().Order.value();
            // `Extra` holds the address of the payment page inside quotes: the text from "http" up
            // to the next quote is what gets posted to.
            const std::string page = order.Extra->substr(order.Extra->find("http"));
            EXPECT_EQ(client.Post(page.substr(0, page.find('"')), "").status, 200);

            std::vector<std::future<int>> claims;
            // Twenty claims for one order race each other and the kill, which falls somewhere in
            // the first 10 ms.
            for (int i = 0; i < 20; ++i)
                claims.push_back(std::async(std::launch::async, [&] { return client.Call(Claim, {order.Id}).status; }));
            std::this_thread::sleep_for(std::chrono::microseconds(random() % 10'000));
            server.End(SIGKILL);
            // Waits for all claims, which share `client`, before its port changes below.
            for (std::future<int>& claim : claims) succeeded += claim.get() == 200;
        }
        ServerProcess server(folder / "data");
        start(server);
        // Picks up the order if no claim had been stored before the kill. Together with the claims
        // answered earlier, it may be delivered once at most.
        succeeded += int(client.Call(ClaimUnshippedOrders).Value().Orders.size());
        EXPECT_LE(succeeded, 1);  // The answer of a successful claim may be lost.
        // The exact check: if a claim was stored but its answer lost, `succeeded` is 0 and yet the
        // 30 diamonds must be there, once.
        EXPECT_EQ(diamonds(), before + 30);
    }
}

// The server cannot write its log if its terminal was closed, if the disk is full, or while nobody reads it.
TEST(ServerProgram, AnswersAndEndsCleanlyWhereItCanWriteNoLog) {
    int pipeWithoutReader[2];
    ASSERT_EQ(pipe2(pipeWithoutReader, O_CLOEXEC), 0);
    // Writing to a pipe without a reader fails and raises SIGPIPE, which by default ends a
    // process.
    close(pipeWithoutReader[0]);
    int unreadPipe[2];
    ASSERT_EQ(pipe2(unreadPipe, O_CLOEXEC), 0);
    // Fills the pipe to its capacity, so that any further write would have to wait for a reader.
    const std::string unread(size_t(fcntl(unreadPipe[1], F_GETPIPE_SZ)), '.');
    ASSERT_EQ(write(unreadPipe[1], unread.data(), unread.size()), ssize_t(unread.size()));
    const int full = open("/dev/full", O_WRONLY | O_CLOEXEC);
    const UserAuthService::SendVerificationCodeArgs code{UserAuthService::VerificationKind::Phone, "13800138000"};
    for (const int log : {full, pipeWithoutReader[1], unreadPipe[1], -1}) {
        const TemporaryFolder folder;
        ServerProcess server(folder / "data", log);
        const RawClient client{server.AwaitPort()};
        // Several calls, so that trouble with an earlier log line would show in a later answer.
        for (int logged = 0; logged < 3; ++logged) {
            EXPECT_EQ(client.Call(UserAuthService::SendVerificationCode, code).status, 200) << log;
        }
        EXPECT_EQ(server.End(SIGTERM), 0) << log;
    }
    // The reading end of the unread pipe has to stay open until here, or writes to it would fail
    // instead of getting stuck.
    for (const int opened : {full, pipeWithoutReader[1], unreadPipe[0], unreadPipe[1]}) close(opened);
}

// A server started with `nohup` must survive the end of its terminal.
TEST(ServerProgram, GoesOnAfterAHangupThatItShallIgnore) {
    const TemporaryFolder folder;
    // An ignored signal stays ignored in a spawned program, which is how `nohup` works. The test's
    // own handling is restored right after the start, and the child keeps what it inherited.
    const auto usual = signal(SIGHUP, SIG_IGN);
    ServerProcess server(folder / "data");
    signal(SIGHUP, usual);
    const RawClient client{server.AwaitPort()};
    server.Send(SIGHUP);
    // kill does not wait for an effect, so the server gets time to die if it is going to.
    std::this_thread::sleep_for(std::chrono::milliseconds(300));
    EXPECT_EQ(client.CallAsGuest("").status, 200);
}

TEST(ServerProgram, EndsCleanlyOnASignalThoughSomebodyIsConnected) {
    const TemporaryFolder folder;
    for (const int signal : {SIGTERM, SIGINT}) {
        ServerProcess server(folder / "data");
        RawClient client{server.AwaitPort()};
        // Stays open and sends nothing while the server ends, so a server that waited for its
        // clients would hang here.
        const RawConnection silent(client.port);
        EXPECT_EQ(client.Call(UserAuthService::RegisterByEmail, {"ann@example.org", "at4fullcost"}).status, 200);
        EXPECT_EQ(server.End(signal), 0);
        // SQLite removes this file when the last connection closes properly, so a leftover would
        // mean that the database was not closed.
        EXPECT_FALSE(exists(folder / "data/server.db-wal"));
    }
}

// The exit status must not tell of an old error: a service manager would show the server as failed.
TEST(ServerProgram, EndsCleanlyAfterAnErrorThatItHasLogged) {
    const TemporaryFolder folder;
    create_directories(folder / "data/outbox.txt");  // A folder, so that writing the file fails.
    ServerProcess server(folder / "data");
    const RawClient client{server.AwaitPort()};
    const UserAuthService::SendVerificationCodeArgs code{UserAuthService::VerificationKind::Phone, "13800138000"};
    // Makes sure that the error really happened; otherwise the clean end below would prove
    // nothing.
    EXPECT_EQ(client.Call(UserAuthService::SendVerificationCode, code).status, 500);
    EXPECT_EQ(server.End(SIGTERM), 0);
}

}  // namespace server_program_test
