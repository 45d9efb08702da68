#include "engine/device/desktop_device.h"

#include <fmt/format.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <spawn.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>
#include <random>

#include "engine/base/log.h"
#include "engine/files/files.h"

std::string DesktopDevice::Id() {
    if (const auto id = ReadFile(_idFile)) return *id;
    std::random_device random;
    const std::string id = fmt::format("{:08x}{:08x}{:08x}{:08x}", random(), random(), random(), random());
    WriteFile(_idFile, id);
    return id;
}

// From a locale such as "zh_CN.UTF-8", or the first of a list such as "zh:en".
std::string DesktopDevice::Language() const {
    for (const char* variable : {"LANGUAGE", "LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char* value = std::getenv(variable);
        if (!value || !*value) continue;
        const std::string locale = value, language = locale.substr(0, locale.find_first_of("_-.@:"));
        return language == "C" || language == "POSIX" ? Device::Language() : language;
    }
    return Device::Language();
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
    // No shell reads the link, and setsid returns at once and leaves the browser to itself.
    const char* const arguments[] = {"setsid", "--fork", "xdg-open", link.c_str(), nullptr};
    pid_t process = 0;
    if (posix_spawnp(&process, arguments[0], nullptr, nullptr, const_cast<char**>(arguments), environ) != 0) {
        return LogWarning("There is no program to open web pages");
    }
    waitpid(process, nullptr, 0);
}
