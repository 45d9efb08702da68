#pragma once

#include <cstdint>
#include <filesystem>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/scope.h"
#include "engine/task/task.h"

// Lets the player send a saved town, such as one that does not open, to the developers' server.

using SaveFileText = std::pair<std::string, std::string>;  // Name and content.

// Reads the files of a run and skips unreadable ones. Blocks while it reads the disk.
std::vector<SaveFileText> ReadSaveFiles(const std::filesystem::path& run);

// Sends a file to ServiceSettings::saveUpload. False if the server does not accept it.
Task<bool> UploadSaveFile(Scope& app, int64_t playerId, SaveFileText file);

// The text from `start` on, up to 2000 UTF-16 units. Never cuts a character.
std::string_view UploadPiece(std::string_view text, size_t start);
