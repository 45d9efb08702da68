#pragma once

#include "engine/job/pass_output.h"

// Counters for parallel jobs. An index out of range counts nothing.
template <int Size>
class ParallelCounters : PassOutput<int> {
public:
    void Increment(int index) {
        if (index >= 0 && index < Size) Append(index);
    }

    int GetCount(int index) const { return index >= 0 && index < Size ? _counts[index] : 0; }
    void Reset() { _counts = {}; }

private:
    void Take(std::span<int> indexes) override {
        for (const int index : indexes) ++_counts[index];
    }

    std::array<int, Size> _counts = {};
};
