#pragma once

#include <filesystem>
#include <optional>
#include <string>

// The players of a device share one folder of saves. What the owner has lies in it as if he were alone; what the others
// have waits below it, in a folder for each. These calls wait for the disk.

// Nullopt for a folder that has none yet, or whose note of it is damaged: whatever lies there goes to the next one.
std::optional<std::string> OwnerOfSaves(const std::filesystem::path& saves);

// `player` is a relative path that no other player of this device has. Should it throw, or the app end on its way, all
// is there, and the next call goes on for whichever player it is.
void GiveSavesTo(const std::string& player, const std::filesystem::path& saves);
