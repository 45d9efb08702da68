#include <fmt/format.h>
#include <signal.h>
#include <sys/resource.h>

#include <algorithm>
#include <cstdio>

#include "engine/files/folders.h"
#include "engine/program/program.h"
#include "server/http/socket_hosts.h"
#include "server/server.h"
#include "sim/core/consts.h"

namespace {

constexpr std::string_view Usage = R"(server: the game's server, for several players
  --data DIR        the folder for the accounts; by default ardentide-server in the user's data folder
  --listen ADDRESS  127.0.0.1 (default) serves only this machine. 0.0.0.0 serves all networks, over TLS
  --port N          the TCP port; 17380 by default. 0 takes any free port
  --room-port N     the UDP port for matches of several players; by default the same number
  --name HOST       the name or address at which players reach this machine, if it does not know that itself
  --test-calls      only for tests: allows the calls below "/Test/", with which anybody can make up players and cheat
Runs until it gets a signal, then exits with 0. See docs/server.md.)";

constexpr int UsualPort = 17380;

// Blocks the signals that end the server, in this thread and all that start later.
sigset_t HoldEndingSignals() {
    sigset_t signals;
    sigemptyset(&signals);
    for (const int signal : {SIGINT, SIGTERM}) sigaddset(&signals, signal);
    struct sigaction hangup = {};
    sigaction(SIGHUP, nullptr, &hangup);
    // After nohup, SIGHUP stays ignored.
    if (hangup.sa_handler != SIG_IGN) sigaddset(&signals, SIGHUP);
    pthread_sigmask(SIG_BLOCK, &signals, nullptr);
    return signals;
}

// Sets the limit of open files, and returns how many HTTP connections the server takes: at least the usual number.
size_t AllowConnections() {
    constexpr size_t Wanted = 4000, OtherFiles = 224;
    const size_t usual = ServerSettings().mostConnections;
    rlimit files{};
    getrlimit(RLIMIT_NOFILE, &files);
    files.rlim_cur = std::min<rlim_t>(2 * Wanted + OtherFiles, files.rlim_max);
    if (setrlimit(RLIMIT_NOFILE, &files) != 0 || files.rlim_cur < OtherFiles) return usual;
    return std::max(usual, (size_t(files.rlim_cur) - OtherFiles) / 2);
}

void TellFriends(const Options& options, const Server& server) {
    const std::string listen = options.Text("--listen"), name = options.Text("--name");
    const bool isOnAll = listen == "0.0.0.0" || listen == "::";
    std::string host = !name.empty() ? name : isOnAll ? AddressOfThisMachine() : listen;
    if (host.empty()) {
        fmt::print("this machine has no IPv4 address yet: replace ADDRESS once it has one\n");
        host = "ADDRESS";
    }
    if (host.find(':') != host.npos) host = '[' + host + ']';
    fmt::print("friends start: ./play --server https://{}:{} --pin {}\n", host, server.Port(), server.Pin());
    fmt::print("a firewall on this machine has to let in TCP {} and UDP {}\n", server.Port(), server.RoomPort());
    fmt::print("from beyond a router they need its address there, and it has to forward both to this machine\n");
}

int Run(const Options& options) {
    const sigset_t endingSignals = HoldEndingSignals();
    const int port = options.Number("--port", UsualPort, 0, 65535);
    const Folders folders = DesktopFolders("ardentide-server");
    const Server server({.data = options.Text("--data", folders.persistent),
                         .content = folders.readOnly / "server",
                         .tables = folders.readOnly / Consts::CommonConfigName,
                         .address = options.Text("--listen", ServerSettings().address),
                         .port = port,
                         .roomPort = options.Number("--room-port", port, 0, 65535),
                         .mostConnections = AllowConnections(),
                         .name = options.Text("--name"),
                         .isForFriends = true,
                         .testCalls = options.Has("--test-calls")});

    fmt::print("listening on {}\n", server.Url());
    if (server.Pin().empty())
        fmt::print("on this machine start: ./play --server {}\n", server.Url());
    else
        TellFriends(options, server);
    fmt::print("codes and links go to {}\n", server.Outbox().string());
    std::fflush(stdout);

    int signal = 0;
    sigwait(&endingSignals, &signal);
    return 0;
}

}  // namespace

int main(int count, char** arguments) {
    return RunProgram(Usage, count, arguments, Run, LogLevel::Info, LoggedErrors::AreOnlyLogged);
}
