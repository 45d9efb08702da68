#pragma once

#include <filesystem>
#include <optional>
#include <string>

#include "engine/draw/texture.h"

// Reads a PNG. Nullopt, with a line in the log, when the file cannot be read.
std::optional<Texture> LoadPng(const std::filesystem::path& file);

// Writes a picture as PNG. False, with a line in the log, when the file cannot be written.
bool SavePng(const Texture& picture, const std::filesystem::path& file);

// A picture as the bytes of a PNG file. Throws for one without pixels.
std::string EncodePng(const Texture& picture);
