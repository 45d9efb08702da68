#pragma once

#include <cstddef>
#include <functional>
#include <memory>

class OwnerRef;

// Base of everything whose end others must notice: listeners, timers, tweens and waits are started in the name of an
// owner and end with it. Components, controllers and scopes are owners.
class Owner {
public:
    Owner() = default;
    Owner(const Owner&) : Owner() {}  // A copy is an owner of its own.
    Owner& operator=(const Owner&) { return *this; }
    ~Owner() { EndOwned(); }

    // Ends all that was started in this owner's name. What is started afterwards belongs to it again.
    void EndOwned() {
        if (_alive) *_alive = false;
        _alive.reset();
    }

private:
    friend class OwnerRef;
    mutable std::shared_ptr<bool> _alive;  // Made for the first who asks.
};

// Remembers an owner without keeping it. Equal references name the same owner, also after its end.
class OwnerRef {
public:
    OwnerRef() = default;
    OwnerRef(const Owner& owner) {  // NOLINT: an owner stands for its reference.
        if (!owner._alive) owner._alive = std::make_shared<bool>(true);
        _alive = owner._alive;
    }

    bool Alive() const { return _alive && *_alive; }
    bool operator==(const OwnerRef&) const = default;

private:
    friend struct std::hash<OwnerRef>;
    std::shared_ptr<const bool> _alive;
};

template <>
struct std::hash<OwnerRef> {
    size_t operator()(const OwnerRef& owner) const { return std::hash<std::shared_ptr<const bool>>()(owner._alive); }
};
