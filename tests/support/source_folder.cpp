#include "support/source_folder.h"

#include "engine/files/folders.h"

// The way there is relative: a full path would keep checkouts from sharing the compiler's cache.
std::filesystem::path SourceFolder() { return PackedDataFolder().parent_path() / SOURCES_FROM_BUILD; }
