#pragma once

#include <typeindex>
#include <vector>

#include "view/ui/framework/screens/screen_base.h"

// Open screens in the order of their opening, each under a type. One that closes leaves by itself, wherever it stands.
// A package with windows of its own keeps a stack of its own.
class ScreenStack : private Owner {
public:
    void Push(ScreenBase& screen, std::type_index type);
    void Push(ScreenBase& screen) { Push(screen, typeid(screen)); }

    bool IsEmpty() const { return !Top(); }
    Ref<ScreenBase> Top() const;

    // The uppermost under exactly that type.
    Ref<ScreenBase> Find(std::type_index type) const;

    // The screens from the bottom up. A copy, so that they may close while it is walked.
    std::vector<Ref<ScreenBase>> All() const;

    void Close(std::type_index type) const;
    void CloseAll() const;

    // Both only forget screens, which stay open.
    void Remove(const Ref<ScreenBase>& screen);
    void Clear() { _entries.clear(); }

private:
    struct Entry {
        Ref<ScreenBase> screen;
        std::type_index type;
    };

    // One may be absent: a screen that is opened while its scene ends never wakes, and so goes without closing.
    std::vector<Entry> _entries;
};

// The screen as a T, or null.
template <std::derived_from<ScreenBase> T>
Ref<T> ScreenAs(const Ref<ScreenBase>& screen) {
    T* typed = dynamic_cast<T*>(screen.TryGet());
    return typed ? Ref<T>(*typed) : Ref<T>();
}

// The screen as a T, after its Init got the arguments of its opener; or null.
template <std::derived_from<ScreenBase> T, typename... Arguments>
Ref<T> FilledScreenAs(const Ref<ScreenBase>& screen, Arguments&&... arguments) {
    const Ref<T> typed = ScreenAs<T>(screen);
    if constexpr (sizeof...(Arguments) > 0) {
        if (typed) typed->Init(std::forward<Arguments>(arguments)...);
    }
    return typed;
}
