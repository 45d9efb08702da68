#pragma once

#include <filesystem>

// The top folder of the checkout, for tests that read sources or content. Tests may be started anywhere.
std::filesystem::path SourceFolder();
