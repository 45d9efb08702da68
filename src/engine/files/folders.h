#pragma once

#include <filesystem>
#include <string_view>

struct Folders {
    std::filesystem::path readOnly;    // The data that the app comes with.
    std::filesystem::path persistent;  // The data that the app keeps: saves, downloads, preferences.
};

// The folder "data" beside the program's own folder.
std::filesystem::path PackedDataFolder();

// The packed data, and the app's folder in $XDG_DATA_HOME or ~/.local/share.
Folders DesktopFolders(std::string_view appName);
