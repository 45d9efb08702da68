/*
 * Keeps open screens in order and drops each when it raises its closing event. Lookups skip
 * entries whose screen is gone, so a destroyed screen is never returned.
 */
#include "view/ui/framework/screens/screen_stack.h"

void ScreenStack::Push(ScreenBase& screen, std::type_index type) {
    // A closed screen has already raised its closing event and would not leave by itself.
    if (screen.IsClosed()) return;
    _entries.push_back({screen, type});
    screen.closing.Listen(*this, [this, leaver = Ref(screen)] { Remove(leaver); });
}

Ref<ScreenBase> ScreenStack::Top() const {
    for (auto entry = _entries.rbegin(); entry != _entries.rend(); ++entry) {
        if (entry->screen) return entry->screen;
    }
    return {};
}

Ref<ScreenBase> ScreenStack::Find(std::type_index type) const {
    for (auto entry = _entries.rbegin(); entry != _entries.rend(); ++entry) {
        if (entry->type == type && entry->screen) return entry->screen;
    }
    return {};
}

std::vector<Ref<ScreenBase>> ScreenStack::All() const {
    std::vector<Ref<ScreenBase>> screens;
    for (const Entry& entry : _entries) {
        if (entry.screen) screens.push_back(entry.screen);
    }
    return screens;
}

void ScreenStack::Close(std::type_index type) const {
    if (const Ref<ScreenBase> screen = Find(type)) screen->Close();
}

void ScreenStack::CloseAll() const {
    for (const Ref<ScreenBase>& screen : All()) {
        // Closing one screen can destroy another in the copied list, so the reference is tested
        // again.
        if (screen) screen->Close();
    }
}

void ScreenStack::Remove(const Ref<ScreenBase>& screen) {
    // Entries of destroyed screens are cleared out on the same occasion.
    std::erase_if(_entries, [&](const Entry& entry) { return !entry.screen || entry.screen == screen; });
}
