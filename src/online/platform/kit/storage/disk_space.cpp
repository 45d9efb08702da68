#include "online/platform/kit/storage/disk_space.h"

#include <cstdint>
#include <filesystem>
#include <system_error>

#include "engine/files/folders.h"

bool IsDiskFull(const Folders& folders) {
    constexpr uintmax_t LeastSpace = 1 << 20;
    std::error_code unknown;
    return std::filesystem::space(folders.persistent, unknown).available < LeastSpace && !unknown;
}
