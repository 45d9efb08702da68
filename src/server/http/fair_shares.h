#pragma once

#include <cstddef>
#include <mutex>
#include <string>
#include <unordered_map>

// Shares a number of places among callers. The fewer places are free, the fewer a single caller can take.
class FairShares {
public:
    explicit FairShares(size_t places) : _free(places) {}

    bool Take(const std::string& caller);
    void GiveBack(const std::string& caller);

private:
    std::mutex _mutex;
    size_t _free;
    std::unordered_map<std::string, size_t> _held;  // Callers that hold no place have no entry.
};
