#pragma once

#include <filesystem>
#include <string>

#include "engine/draw/texture.h"

// Writes a picture as PNG. False, with a line in the log, when the file cannot be written.
bool SavePng(const Texture& picture, const std::filesystem::path& file);

// Returns the picture in PNG format. Throws if it has no pixels.
std::string EncodePng(const Texture& picture);
