#include "support/source_folder.h"

#include "engine/files/folders.h"

// A relative path, because a full one would keep checkouts from sharing the compiler's cache.
std::filesystem::path SourceFolder() { return PackedDataFolder().parent_path() / SOURCES_FROM_BUILD; }
