#pragma once

#include <cstdint>
#include <filesystem>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/scope.h"
#include "engine/task/task.h"

// For towns that do not open: the files of a kept run go to the developers' server, as they lie on the disk.

using SaveFileText = std::pair<std::string, std::string>;  // Name and content.

// The files of a run, without those that cannot be read. Waits for the disk.
std::vector<SaveFileText> ReadSaveFiles(const std::filesystem::path& run);

// Sends a file to the server that ServiceSettings::saveUpload names. False as soon as it has not taken a piece.
Task<bool> UploadSaveFile(Scope& app, int64_t playerId, SaveFileText file);

// As much of the text, from `start` on, as is 2000 UTF-16 units at most. No character is cut.
std::string_view UploadPiece(std::string_view text, size_t start);
