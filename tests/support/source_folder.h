#pragma once

#include <filesystem>

// The top folder of the checkout, for tests that read sources or content. It does not depend on the current folder.
std::filesystem::path SourceFolder();
