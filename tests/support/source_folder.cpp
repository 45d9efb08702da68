#include "support/source_folder.h"

#include "engine/files/folders.h"

// SOURCES_FROM_BUILD is relative: with a full path, checkouts could not share the compiler's cache.
std::filesystem::path SourceFolder() { return PackedDataFolder().parent_path() / SOURCES_FROM_BUILD; }
