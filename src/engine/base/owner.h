#pragma once

#include <cstddef>
#include <functional>
#include <memory>
#include <vector>

class OwnerRef;
class OwnerWatch;

// Listeners, timers, tweens and waits are started in the name of an owner, and end with it.
class Owner {
public:
    Owner() = default;
    // A copy does not share what the original owns.
    Owner(const Owner&) : Owner() {}
    Owner& operator=(const Owner&) { return *this; }
    ~Owner() { EndOwned(); }

    // Ends everything that was started in this owner's name. The owner can be used again afterwards.
    void EndOwned() {
        if (_life) EndLife();
    }

private:
    friend class OwnerRef;
    friend class OwnerWatch;
    struct Life {
        bool ended = false;
        std::vector<OwnerWatch*> watches;
    };

    const std::shared_ptr<Life>& CurrentLife() const {
        if (!_life) _life = std::make_shared<Life>();
        return _life;
    }
    void EndLife();

    mutable std::shared_ptr<Life> _life;  // Made on first use.
};

// A weak reference to an owner. Equal references name the same owner, even after its end.
class OwnerRef {
public:
    OwnerRef() = default;
    OwnerRef(const Owner& owner) : _life(owner.CurrentLife()) {}  // NOLINT: converts implicitly.

    bool Alive() const { return _life && !_life->ended; }
    bool operator==(const OwnerRef&) const = default;

private:
    friend struct std::hash<OwnerRef>;
    std::shared_ptr<const Owner::Life> _life;
};

// Base of objects that must react at once when an owner ends.
class OwnerWatch {
public:
    OwnerWatch() = default;
    OwnerWatch(const OwnerWatch&) = delete;
    OwnerWatch& operator=(const OwnerWatch&) = delete;
    virtual ~OwnerWatch();

    // Watches one owner at a time. That owner must have ended before the next call.
    void Watch(const Owner& owner);

protected:
    virtual void OwnerEnded() = 0;

private:
    friend class Owner;
    std::shared_ptr<Owner::Life> _life;
};

template <>
struct std::hash<OwnerRef> {
    size_t operator()(const OwnerRef& owner) const { return std::hash<const void*>()(owner._life.get()); }
};
