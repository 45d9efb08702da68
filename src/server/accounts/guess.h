#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "server/calls/server_call.h"

// One try at something that can be guessed: a password, a code. It counts from its beginning, or many at once would all
// be the first, but only a wrong one goes on counting after its end.
//
// Each caller's address has tries of its own, so nobody can lock another out. Those from which the player has not
// signed in lately also share some, so that many of them gain no more than a few.
class Guess {
public:
    // `secret` tells what is guessed, and `player` whose it is, if he has an account. Refuses when no try is left.
    Guess(ServerCall& call, GuessQuotas& quotas, const std::string& secret, std::optional<int64_t> player);
    ~Guess();
    Guess(const Guess&) = delete;
    Guess& operator=(const Guess&) = delete;

    void WasWrong() { _counts = true; }

private:
    GuessQuotas& _quotas;
    const std::string _secret, _secretAndCaller;
    const bool _isStranger;
    bool _counts = false;
};
