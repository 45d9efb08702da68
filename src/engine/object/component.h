#pragma once

#include "engine/object/ref.h"
#include "engine/record/record.h"

class Object;
class Scope;

// Gives an object properties or behaviour. Templates may set the fields in its RECORD.
class Component : public RefTarget {
public:
    Object& GetObject() const { return *_object; }

    // The scene's scope, or the app's for an object that is kept across scenes.
    Scope& GetScope() const;

    void SetEnabled(bool enabled);
    bool IsEnabled() const { return _enabled; }

    // Destroys the component at the end of the frame, or `delay` seconds of scaled time later.
    void Destroy(float delay = 0);

    // Destroys the component immediately. A component may call this on itself.
    void DestroyNow();

private:
    // Most hooks run in the order of attaching, but in reverse order when an object is destroyed.
    virtual void Created() {}  // Once, when its object is active for the first time.
    virtual void Enabled() {}  // Each time it begins to run: it is enabled and its object is active.
    virtual void Started() {}  // Once, before its first update.
    virtual void Updated() { _hasUpdated = false; }  // In the order in which the components started.
    virtual void LateUpdated() { _hasLateUpdated = false; }
    virtual void Disabled() {}   // Each time it stops running, even if it is being destroyed.
    virtual void Destroyed() {}  // Only if Created has run.
    virtual void Suspended() {}  // The app goes to the background.
    virtual void Resumed() {}    // The app returns from the background.

    // ChildAdded and Rearranged run at once when the object tree changes, even before Created. They must not throw.
    virtual void ChildAdded(Object&) {}  // The child may not be active yet.
    virtual void Rearranged() {}         // Its object's children or components changed in number, order or state.

    friend class LifeCycle;
    friend class Object;
    Object* _object = nullptr;
    uint64_t _number = 0;  // Components that are attached later have higher numbers.
    bool _enabled = true;
    bool _created = false, _running = false, _started = false, _ended = false;

    // Whether Updated and LateUpdated are overridden. Their empty versions clear these flags.
    bool _hasUpdated = true, _hasLateUpdated = true;
};

// HANDLERS(Type, OnConfirm, OnCancel) lists member functions that templates may connect to events.
// clang-format off: it does not know these macros.
#define HANDLERS(Type, ...)                                        \
    using HandlersOwner = Type;                                    \
    static constexpr auto NamedHandlers() {                        \
        using Self = Type;                                         \
        return FieldList{RECORD_REPEAT(RECORD_EACH(__VA_ARGS__))}; \
    }
