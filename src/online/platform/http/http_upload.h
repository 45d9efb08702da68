#pragma once

#include <filesystem>
#include <string>

#include "engine/base/scope.h"
#include "engine/task/task.h"

// Not used by the game yet.
namespace HttpUpload {

// Posts a file as a form, under the last part of its path, and gives the response's body. Throws whatever goes wrong.
Task<std::string> Upload(Scope& app, std::string url, std::filesystem::path file);

}  // namespace HttpUpload
