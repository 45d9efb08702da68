#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "server/calls/server_call.h"

// One try to guess a password or a code. The constructor counts the try, so that simultaneous tries can't exceed the
// limit. Unless WasWrong was called, the destructor takes the count back.
//
// Each caller's address has its own number of tries. The addresses from which the player has not signed in lately also
// share a total. A used-up total does not lock the player out at his usual address.
class Guess {
public:
    // `secret` names what is guessed, and `player` its owner, if there is an account. Refuses if no try is left.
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
