#pragma once

#include <memory>
#include <type_traits>
#include <typeinfo>
#include <utility>
#include <vector>

#include "engine/base/absent_error.h"
#include "engine/base/owner.h"
#include "engine/base/type_index.h"

// Holds the objects of the app, an account, a scene or a match: at most one of each type.
// The newest object is destroyed first.
class Scope : public Owner {
public:
    explicit Scope(Scope* parent = nullptr) : _parent(parent) {}
    ~Scope();
    Scope(const Scope&) = delete;
    Scope& operator=(const Scope&) = delete;

    // Returns this scope's own T, made on first use. Throws if only an outer scope has a T.
    template <typename T>
    T& Get();

    // Makes the scope's own T from arguments. Throws if the scope already has one.
    template <typename T, typename... Arguments>
    T& Make(Arguments&&... arguments);

    // Registers an existing object without taking ownership of it. T may be a base class of `thing`.
    template <typename T>
    void Lend(T& thing);

    // Looks for a T in this scope, then in the scopes around it. Null when there is none.
    template <typename T>
    T* Find() {
        return static_cast<T*>(Nearest(TypeIndexes<Scope>::Of<T>()));
    }

    // Like Find, but throws AbsentError instead of returning null.
    template <typename T>
    T& Need() {
        return const_cast<T&>(std::as_const(*this).Need<T>());
    }

    Scope* Parent() { return _parent; }

    template <typename T>
    const T* Find() const {
        return static_cast<const T*>(Nearest(TypeIndexes<Scope>::Of<T>()));
    }
    template <typename T>
    const T& Need() const {
        if (const T* thing = Find<T>()) return *thing;
        throw AbsentError(typeid(T).name());
    }
    const Scope* Parent() const { return _parent; }

private:
    void* Nearest(uint32_t type) const;
    void* Known(uint32_t type) const { return type < _things.size() ? _things[type] : nullptr; }
    void Remember(uint32_t type, void* thing);
    [[noreturn]] static void ThrowParentHas(const std::type_info& type);

    Scope* _parent;
    std::vector<void*> _things;                 // By type index.
    std::vector<std::shared_ptr<void>> _owned;  // Oldest first.
};

template <typename T>
T& Scope::Get() {
    if (void* known = Known(TypeIndexes<Scope>::Of<T>())) return *static_cast<T*>(known);
    if (Find<T>()) ThrowParentHas(typeid(T));
    if constexpr (std::is_constructible_v<T, Scope&>) {
        return Make<T>(*this);
    } else {
        return Make<T>();
    }
}

template <typename T, typename... Arguments>
T& Scope::Make(Arguments&&... arguments) {
    auto thing = std::make_shared<T>(std::forward<Arguments>(arguments)...);
    Remember(TypeIndexes<Scope>::Of<T>(), thing.get());
    _owned.push_back(thing);
    return *thing;
}

template <typename T>
void Scope::Lend(T& thing) {
    Remember(TypeIndexes<Scope>::Of<T>(), &thing);
}

inline void* Scope::Nearest(uint32_t type) const {
    for (const Scope* scope = this; scope; scope = scope->_parent) {
        if (void* known = scope->Known(type)) return known;
    }
    return nullptr;
}
