#pragma once

#include "engine/object/ref.h"
#include "engine/record/record.h"

class Object;
class Scope;

// Gives an object properties or behaviour. Derived classes override hooks, and list in a RECORD the fields that
// templates may set. A hook that throws is logged.
class Component : public RefTarget {
public:
    Object& GetObject() const { return *_object; }

    // The scene's scope, or the app's for an object that is kept across scenes.
    Scope& GetScope() const;

    void SetEnabled(bool enabled);
    bool IsEnabled() const { return _enabled; }

    // Destroys the component at the end of the frame, or `delay` seconds of scaled time later.
    void Destroy(float delay = 0);

    // Destroys the component immediately. It may do this to itself.
    void DestroyNow();

private:
    // Hooks run in the order in which the components were attached, but in reverse order when an object is destroyed.
    // Updates run in the order in which the components started.
    virtual void Created() {}  // Once, when its object is active for the first time.
    virtual void Enabled() {}  // Each time it begins to run: it is enabled and its object is active.
    virtual void Started() {}  // Once, before its first update.
    virtual void Updated() { _hasUpdated = false; }
    virtual void LateUpdated() { _hasLateUpdated = false; }
    virtual void Disabled() {}   // Once after each Enabled, at the latest before Destroyed.
    virtual void Destroyed() {}  // Only if Created has run.
    virtual void Suspended() {}  // The app goes to the background.
    virtual void Resumed() {}    // The app returns from the background.

    // These report changes of the object tree. They run immediately, even before Created, and must not throw.
    virtual void ChildAdded(Object&) {}  // Before the child becomes active.
    virtual void Rearranged() {}         // Its object's children or components changed in number, order or state.

    friend class LifeCycle;
    friend class Object;
    Object* _object = nullptr;
    uint64_t _number = 0;  // Counts all components in the order in which they were attached.
    bool _enabled = true;
    bool _created = false, _running = false, _started = false, _ended = false;

    // False if the derived class does not override the hook. The empty hooks of this class find that out when they run.
    bool _hasUpdated = true, _hasLateUpdated = true;
};

// HANDLERS(Type, OnConfirm, OnCancel) lists member functions that templates may connect to events or call from an
// animation. RegisterAll registers them.
// clang-format off: it does not know these macros.
#define HANDLERS(Type, ...)                                        \
    using HandlersOwner = Type;                                    \
    static constexpr auto NamedHandlers() {                        \
        using Self = Type;                                         \
        return FieldList{RECORD_REPEAT(RECORD_EACH(__VA_ARGS__))}; \
    }
