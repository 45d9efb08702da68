#pragma once

#include <atomic>
#include <cstdint>

// Small numbers for types, counted for each `Family` apart, to index arrays by type.
// They depend on the order of first use: for look-ups only, never for an order or a file.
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
