#pragma once

#include <cstdint>
#include <functional>
#include <optional>

// The progress of a download, in bytes. Only reported during a download.
struct UpdateProgress {
    int64_t done = 0, total = 0;
    bool isUnpacking = false;              // The download is complete.
    std::optional<double> bytesPerSecond;  // Set only for a long download.
};
using ShowUpdate = std::function<void(const UpdateProgress&)>;
