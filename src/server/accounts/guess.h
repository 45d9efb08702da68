#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "server/calls/server_call.h"

// One try to guess a password or a code. The destructor gives the try back unless WasWrong was called.
//
// Each secret has its own limits: one for every network address, and one that is shared by all addresses from which the
// player has not signed in lately.
class Guess {
public:
    // `secret` identifies what is guessed, such as a password's hash. `player` is its owner, if there is an account.
    // Refuses if no try is left.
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
