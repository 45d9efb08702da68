#pragma once

#include <filesystem>
#include <string>

#include "engine/draw/texture.h"

// Returns false and logs an error if the file cannot be written.
bool SavePng(const Texture& picture, const std::filesystem::path& file);

// Throws if the picture has no pixels.
std::string EncodePng(const Texture& picture);
