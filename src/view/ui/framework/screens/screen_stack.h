#pragma once

#include <typeindex>
#include <vector>

#include "view/ui/framework/screens/screen_base.h"

// Open screens in the order of their opening. A screen that closes leaves by itself.
class ScreenStack : private Owner {
public:
    void Push(ScreenBase& screen, std::type_index type);
    void Push(ScreenBase& screen) { Push(screen, typeid(screen)); }

    bool IsEmpty() const { return !Top(); }
    Ref<ScreenBase> Top() const;

    // The topmost screen that was pushed with exactly this type, or null.
    Ref<ScreenBase> Find(std::type_index type) const;

    // The screens from the bottom up. A copy, so that screens may close during a loop.
    std::vector<Ref<ScreenBase>> All() const;

    void Close(std::type_index type) const;
    void CloseAll() const;

    // These remove screens from the stack, but do not close them.
    void Remove(const Ref<ScreenBase>& screen);
    void Clear() { _entries.clear(); }

private:
    struct Entry {
        Ref<ScreenBase> screen;
        std::type_index type;
    };

    // A screen can be destroyed without being closed. The `screen` of its entry is then null.
    std::vector<Entry> _entries;
};

// The screen as a T, or null.
template <std::derived_from<ScreenBase> T>
Ref<T> ScreenAs(const Ref<ScreenBase>& screen) {
    T* typed = dynamic_cast<T*>(screen.TryGet());
    return typed ? Ref<T>(*typed) : Ref<T>();
}

// Passes the arguments to the screen's Init. Returns the screen as a T, or null.
template <std::derived_from<ScreenBase> T, typename... Arguments>
Ref<T> FilledScreenAs(const Ref<ScreenBase>& screen, Arguments&&... arguments) {
    const Ref<T> typed = ScreenAs<T>(screen);
    if constexpr (sizeof...(Arguments) > 0) {
        if (typed) typed->Init(std::forward<Arguments>(arguments)...);
    }
    return typed;
}
