#pragma once

#include <cstddef>
#include <mutex>
#include <string>
#include <unordered_map>

// Places that all callers share. Each may hold a third as many as are still free. So those who take all that they can
// get leave room for the next one, however many they are.
class FairShares {
public:
    explicit FairShares(size_t places) : _free(places) {}

    bool Take(const std::string& caller);
    void GiveBack(const std::string& caller);

private:
    std::mutex _mutex;
    size_t _free;
    std::unordered_map<std::string, size_t> _held;  // None is 0.
};
