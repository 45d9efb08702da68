#include "engine/files/folders.h"

#include <cstdlib>
#include <stdexcept>

namespace {

using std::filesystem::path;

path FromEnvironment(const char* name) {
    const char* value = std::getenv(name);
    return value ? value : "";
}

path DataHome() {
    const path chosen = FromEnvironment("XDG_DATA_HOME");
    if (chosen.is_absolute()) return chosen;  // The convention ignores others.
    const path home = FromEnvironment("HOME");
    if (home.empty()) throw std::runtime_error("HOME is not set: nowhere to keep files");
    return home / ".local" / "share";
}

}  // namespace

path PackedDataFolder() { return std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path() / "data"; }

Folders DesktopFolders(std::string_view appName) { return {PackedDataFolder(), DataHome() / appName}; }
