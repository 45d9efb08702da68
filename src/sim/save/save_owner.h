#pragma once

#include <filesystem>
#include <optional>
#include <string>

// The players of a device share one folder of saves. The owner's saves are directly in it, and the other players' saves
// in subfolders. These calls block until the disk has finished.

// The owner's name. Null if there is no owner yet, or if the file with the name is damaged. The next owner then gets
// all saves that are directly in the folder.
std::optional<std::string> OwnerOfSaves(const std::filesystem::path& saves);

// Makes `player` the owner. The name is a relative path, and unique on this device. If this throws or the app ends
// meanwhile, no save is lost, and the next call completes the work.
void GiveSavesTo(const std::string& player, const std::filesystem::path& saves);
