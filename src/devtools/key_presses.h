#pragma once

#include <bitset>

#include "engine/screen/input.h"

// Which keys go down, for tools that are driven by them.
class KeyPresses {
public:
    explicit KeyPresses(const Input& input) : _input(input) {}

    // Whether it has gone down since the last call. Ask in every frame.
    bool Take(char letter) {
        const bool wasHeld = _held[size_t(letter)];
        _held[size_t(letter)] = _input.IsHeld(letter);
        return _held[size_t(letter)] && !wasHeld;
    }

private:
    const Input& _input;
    std::bitset<128> _held;
};
