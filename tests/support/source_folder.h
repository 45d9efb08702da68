#pragma once

#include <filesystem>

// The top folder of the checkout, for tests that read sources or content.
std::filesystem::path SourceFolder();
