#include "server/http/fair_shares.h"

bool FairShares::Take(const std::string& caller) {
    const std::lock_guard lock(_mutex);
    const auto known = _held.find(caller);
    const size_t held = known == _held.end() ? 0 : known->second;
    if (3 * held >= _free) return false;
    ++_held[caller];
    --_free;
    return true;
}

void FairShares::GiveBack(const std::string& caller) {
    const std::lock_guard lock(_mutex);
    const auto held = _held.find(caller);
    if (--held->second == 0) _held.erase(held);
    ++_free;
}
