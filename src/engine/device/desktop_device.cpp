#include "engine/device/desktop_device.h"

#include <fmt/format.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <spawn.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>
#include <cstring>
#include <fstream>
#include <random>
#include <vector>

#include "engine/base/log.h"
#include "engine/files/files.h"
#include "engine/text/strings.h"

namespace {

// Of the first variable that is set: "zh_CN" of "zh_CN.UTF-8", "zh" of a list such as "zh:en".
std::string LocaleOf(std::initializer_list<const char*> variables) {
    for (const char* variable : variables) {
        const char* value = std::getenv(variable);
        if (!value || !*value) continue;
        const std::string locale(value, std::strcspn(value, ".@:"));
        if (locale != "C" && locale != "POSIX") return locale;
        break;
    }
    return "en_US";
}

// No shell reads the arguments, and setsid returns at once and leaves the program to itself.
bool StartDetached(std::vector<const char*> arguments) {
    arguments.insert(arguments.begin(), {"setsid", "--fork"});
    arguments.push_back(nullptr);
    pid_t process = 0;
    if (posix_spawnp(&process, arguments[0], nullptr, nullptr, const_cast<char**>(arguments.data()), environ) != 0)
        return false;
    waitpid(process, nullptr, 0);
    return true;
}

}  // namespace

std::string DesktopDevice::Id() {
    if (const auto id = ReadFile(_idFile)) return *id;
    std::random_device random;
    const std::string id = fmt::format("{:08x}{:08x}{:08x}{:08x}", random(), random(), random(), random());
    WriteFile(_idFile, id);
    return id;
}

std::string DesktopDevice::Language() const {
    const std::string locale = LocaleOf({"LANGUAGE", "LC_ALL", "LC_MESSAGES", "LANG"});
    return locale.substr(0, locale.find_first_of("_-"));
}

std::string DesktopDevice::Region() const {
    const std::string locale = LocaleOf({"LC_ALL", "LC_MESSAGES", "LANG"});
    const size_t separator = locale.find_first_of("_-");
    return separator == locale.npos ? "" : locale.substr(separator + 1);
}

std::string DesktopDevice::Name() const {
    char name[256] = {};
    gethostname(name, sizeof name - 1);
    return name;
}

std::string DesktopDevice::ProcessorType() const {
    std::ifstream processors("/proc/cpuinfo");
    for (std::string line; std::getline(processors, line);) {
        if (line.starts_with("model name")) return std::string(Miscs::Trim(line.substr(line.find(':') + 1)));
    }
    return "";
}

Reachability DesktopDevice::Network() const {
    ifaddrs* addresses = nullptr;
    getifaddrs(&addresses);
    bool connected = false;
    for (const ifaddrs* next = addresses; next; next = next->ifa_next) {
        const int family = next->ifa_addr ? next->ifa_addr->sa_family : AF_UNSPEC;
        const bool leadsOut = (next->ifa_flags & (IFF_RUNNING | IFF_LOOPBACK)) == IFF_RUNNING;
        connected |= leadsOut && (family == AF_INET || family == AF_INET6);
    }
    freeifaddrs(addresses);
    return connected ? Reachability::LocalNetwork : Reachability::None;
}

void DesktopDevice::OpenPage(const std::string& link) {
    if (!StartDetached({"xdg-open", link.c_str()})) LogWarning("There is no program to open web pages");
}

void DesktopDevice::ShowNotification(const Notification& notification) {
    StartDetached({"notify-send", "--", notification.title.c_str(), notification.text.c_str()});
}
