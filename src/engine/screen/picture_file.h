#pragma once

#include <filesystem>
#include <string>

#include "engine/draw/texture.h"

// Writes a picture as PNG. False, with a line in the log, when the file cannot be written.
bool SavePng(const Texture& picture, const std::filesystem::path& file);

// A picture as the bytes of a PNG file. Throws for one without pixels.
std::string EncodePng(const Texture& picture);
