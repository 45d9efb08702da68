#include "engine/files/folders.h"

#include <pwd.h>
#include <unistd.h>

#include <cstdlib>
#include <stdexcept>

namespace {

using std::filesystem::path;

path FromEnvironment(const char* name) {
    const char* value = std::getenv(name);
    return value ? value : "";
}

// Returns HOME. If it is not set, asks the system for the user's home folder.
path UserHome() {
    const path named = FromEnvironment("HOME");
    const passwd* user = named.empty() ? getpwuid(getuid()) : nullptr;
    return user ? user->pw_dir : named;
}

path DataHome() {
    const path chosen = FromEnvironment("XDG_DATA_HOME");
    if (chosen.is_absolute()) return chosen;  // The XDG convention ignores relative paths.
    const path home = UserHome();
    if (home.empty()) throw std::runtime_error("HOME is not set: nowhere to keep files");
    return home / ".local" / "share";
}

}  // namespace

path PackedDataFolder() { return std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path() / "data"; }

Folders DesktopFolders(std::string_view appName) { return {PackedDataFolder(), DataHome() / appName}; }
