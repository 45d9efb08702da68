#pragma once

#include <filesystem>
#include <string>

#include "engine/base/scope.h"
#include "engine/task/task.h"

// Not used by the game yet.
namespace HttpUpload {

// Uploads the file in a web form, under its own name. Returns the response's body. Throws on failure.
Task<std::string> Upload(Scope& app, std::string url, std::filesystem::path file);

}  // namespace HttpUpload
