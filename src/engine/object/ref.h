#pragma once

#include <concepts>
#include <cstdint>
#include <functional>
#include <typeinfo>

#include "engine/base/owner.h"

class RefTarget;

// Refs find their target through a RefPlace. A later target can reuse the place, with the next generation.
struct RefPlace {
    RefTarget* target = nullptr;
    uint32_t generation = 1;
};

// What a Ref can hold: objects and components.
class RefTarget : public Owner {
public:
    RefTarget() = default;
    RefTarget(const RefTarget&) = delete;
    RefTarget& operator=(const RefTarget&) = delete;
    virtual ~RefTarget() = default;

private:
    friend class AnyRef;
    friend class LifeCycle;
    RefPlace* _place = nullptr;
};

// A Ref to an object or component of any class.
class AnyRef {
public:
    AnyRef() = default;
    explicit AnyRef(const RefTarget& target)
        : _place(target._place), _generation(target._place ? target._place->generation : 0) {}

    explicit operator bool() const { return Target(); }
    bool operator==(const AnyRef&) const = default;
    RefTarget* Target() const { return _place && _place->generation == _generation ? _place->target : nullptr; }

protected:
    [[noreturn]] static void ThrowAbsent(const std::type_info& type);

private:
    friend struct std::hash<AnyRef>;
    RefPlace* _place = nullptr;
    uint32_t _generation = 0;
};

// A weak reference to an object or a component. It is absent once its target is destroyed.
// Never use a Ref after the end of the app.
template <typename T>
class Ref : public AnyRef {
public:
    Ref() = default;
    Ref(T& target) : AnyRef(target) {}  // NOLINT: converts implicitly.
    template <std::derived_from<T> Derived>
    Ref(const Ref<Derived>& other) : AnyRef(other) {}  // NOLINT

    T* TryGet() const { return static_cast<T*>(Target()); }

    // These throw AbsentError if the target is absent.
    T& operator*() const {
        if (T* target = TryGet()) return *target;
        ThrowAbsent(typeid(T));
    }
    T* operator->() const { return &**this; }
};

template <>
struct std::hash<AnyRef> {
    size_t operator()(const AnyRef& ref) const { return std::hash<const void*>()(ref._place) + ref._generation; }
};
template <typename T>
struct std::hash<Ref<T>> : std::hash<AnyRef> {};
