#pragma once

#include <cstdint>
#include <functional>
#include <optional>

// How far a download has come, in bytes. It is told only while there is one.
struct UpdateProgress {
    int64_t done = 0, total = 0;
    bool isUnpacking = false;              // All of it has arrived.
    std::optional<double> bytesPerSecond;  // Of a long one.
};
using ShowUpdate = std::function<void(const UpdateProgress&)>;
