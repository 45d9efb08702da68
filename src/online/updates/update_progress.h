#pragma once

#include <cstdint>
#include <functional>
#include <optional>

// The progress of an update, in bytes. Only reported if there is something to download.
struct UpdateProgress {
    int64_t done = 0, total = 0;
    bool isUnpacking = false;              // Whether the downloaded files are being unpacked.
    std::optional<double> bytesPerSecond;  // Only set while the game's installer is downloaded.
};
using ShowUpdate = std::function<void(const UpdateProgress&)>;
