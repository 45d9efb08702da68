#pragma once

#include <filesystem>
#include <optional>
#include <string>

// The players of a device share one folder of saves. The last player who signed in is its owner: his saves are directly
// in the folder. Each other player has a subfolder.

// The owner's name. Null if there is no owner yet, or if the file with the name is damaged.
std::optional<std::string> OwnerOfSaves(const std::filesystem::path& saves);

// Makes `player` the owner. The name must be a valid relative path. If this throws, no save is lost.
void GiveSavesTo(const std::string& player, const std::filesystem::path& saves);
