#pragma once

#include <atomic>
#include <cstdint>

// Numbers types from 0, separately for each `Family`.
// The numbers depend on the order of first use: never store them, and let no result depend on them.
template <typename Family>
class TypeIndexes {
public:
    template <typename T>
    static uint32_t Of() {
        static const uint32_t index = _next++;
        return index;
    }

private:
    static inline std::atomic<uint32_t> _next = 0;
};
