#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "engine/base/owner.h"

class Scope;

// Runs each action once, when the player comes back from another window, such as a browser.
class FocusActions : private Owner {
public:
    explicit FocusActions(Scope& app);

    void Add(std::function<void()> action) { _waiting.push_back(std::move(action)); }

private:
    void Run();

    std::vector<std::function<void()>> _waiting;
};
