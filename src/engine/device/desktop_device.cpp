/*
 * Describes a Linux desktop from environment variables, system calls and /proc, and leaves web
 * pages and reminders to helper programs. OpenPage and ShowNotification both go through
 * StartDetached, which looks for the program on the PATH and then runs it in a session of its own.
 * The device's id is made when its file cannot be read, and is otherwise taken from there.
 */
#include "engine/device/desktop_device.h"

#include <fmt/format.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <spawn.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <fstream>
#include <random>
#include <vector>

#include "engine/base/log.h"
#include "engine/files/files.h"
#include "engine/text/strings.h"

namespace {

// Returns the locale in the first variable that is set, such as "zh_CN" for "zh_CN.UTF-8".
// Returns "en_US" if none is set, or if the locale is "C" or "POSIX".
std::string LocaleOf(std::initializer_list<const char*> variables) {
    for (const char* variable : variables) {
        const char* value = std::getenv(variable);
        if (!value || !*value) continue;
        // LANGUAGE can list several locales, so a colon ends the first one: "de:en" gives "de".
        const std::string locale(value, std::strcspn(value, ".@:"));
        if (locale != "C" && locale != "POSIX") return locale;
        // "C" and "POSIX" end the search too: with LC_ALL=C, a LANG of "de_DE" does not count.
        break;
    }
    return "en_US";
}

bool IsInstalledProgram(const char* name) {
    const char* folders = std::getenv("PATH");
    return std::ranges::any_of(Miscs::Split(folders ? folders : "", ':'), [name](const std::filesystem::path& folder) {
        return access((folder / name).c_str(), X_OK) == 0;
    });
}

// Starts a program that may outlive the game.
bool StartDetached(std::vector<const char*> arguments) {
    // Checked here, because setsid does not report a missing program.
    if (!IsInstalledProgram(arguments[0])) return false;
    // setsid forks and then exits, so the waitpid below is short and leaves no finished child
    // process behind.
    arguments.insert(arguments.begin(), {"setsid", "--fork"});
    arguments.push_back(nullptr);
    pid_t process = 0;
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    // Keeps the program from holding on to the game's open files and sockets.
    posix_spawn_file_actions_addclosefrom_np(&actions, STDERR_FILENO + 1);
    const bool started =
        posix_spawnp(&process, arguments[0], &actions, nullptr, const_cast<char**>(arguments.data()), environ) == 0;
    posix_spawn_file_actions_destroy(&actions);
    if (started) waitpid(process, nullptr, 0);
    return started;
}

}  // namespace

std::string DesktopDevice::Id() {
    if (const auto id = ReadFile(_idFile)) return *id;
    std::random_device random;
    // Four 32-bit numbers, each padded to eight digits, make 32 hexadecimal digits.
    const std::string id = fmt::format("{:08x}{:08x}{:08x}{:08x}", random(), random(), random(), random());
    WriteFile(_idFile, id, FileAccess::OwnerOnly);  // A secret: it gives access to this device's new guest account.
    return id;
}

std::string DesktopDevice::Language() const {
    const std::string locale = LocaleOf({"LANGUAGE", "LC_ALL", "LC_MESSAGES", "LANG"});
    return locale.substr(0, locale.find_first_of("_-"));
}

std::string DesktopDevice::Region() const {
    // LANGUAGE is left out, because it ranks translations and does not tell the country.
    const std::string locale = LocaleOf({"LC_ALL", "LC_MESSAGES", "LANG"});
    const size_t separator = locale.find_first_of("_-");
    return separator == locale.npos ? "" : locale.substr(separator + 1);
}

std::string DesktopDevice::Name() const {
    char name[256] = {};
    // The last byte stays zero, so a name that is cut off still has an end.
    gethostname(name, sizeof name - 1);
    return name;
}

std::string DesktopDevice::ProcessorType() const {
    std::ifstream processors("/proc/cpuinfo");
    for (std::string line; std::getline(processors, line);) {
        // The line can repeat for each core, and the first one is enough.
        if (line.starts_with("model name")) return std::string(Miscs::Trim(line.substr(line.find(':') + 1)));
    }
    return "";
}

Reachability DesktopDevice::Network() const {
    ifaddrs* addresses = nullptr;
    getifaddrs(&addresses);
    bool connected = false;
    for (const ifaddrs* next = addresses; next; next = next->ifa_next) {
        // An interface can come without an address.
        const int family = next->ifa_addr ? next->ifa_addr->sa_family : AF_UNSPEC;
        // Masking both flags tests in one comparison that the interface is running and is not the
        // loopback.
        const bool leadsOut = (next->ifa_flags & (IFF_RUNNING | IFF_LOOPBACK)) == IFF_RUNNING;
        connected |= leadsOut && (family == AF_INET || family == AF_INET6);
    }
    freeifaddrs(addresses);
    return connected ? Reachability::LocalNetwork : Reachability::None;
}

bool DesktopDevice::OpenPage(const std::string& link) {
    const bool isOpened = StartDetached({"xdg-open", link.c_str()});
    if (!isOpened) LogWarning("There is no program to open web pages");
    return isOpened;
}

void DesktopDevice::ShowNotification(const Notification& notification) {
    // Runs on the thread of ReminderTimer. After "--", a title that begins with a dash is not
    // taken for an option.
    StartDetached({"notify-send", "--", notification.title.c_str(), notification.text.c_str()});
}
