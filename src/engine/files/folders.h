#pragma once

#include <filesystem>
#include <string_view>

struct Folders {
    std::filesystem::path readOnly;    // What the app comes with.
    std::filesystem::path persistent;  // What it keeps: saves, downloads, preferences.
};

// "data" beside the folder of the running program, wherever that was started from.
std::filesystem::path PackedDataFolder();

// The packed data, and the app's folder in $XDG_DATA_HOME or ~/.local/share.
Folders DesktopFolders(std::string_view appName);
