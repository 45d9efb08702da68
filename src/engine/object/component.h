#pragma once

#include "engine/object/ref.h"
#include "engine/record/record.h"

class Object;
class Scope;

// Gives an object something to be or to do. Game classes derive from it, override the hooks that they need and describe
// with RECORD what templates may set. A hook that throws is logged, and everything else goes on.
class Component : public RefTarget {
public:
    Object& GetObject() const { return *_object; }

    // The scene's scope, or the app's for what is kept across scenes.
    Scope& GetScope() const;

    // Switched off, it is no longer updated.
    void SetEnabled(bool enabled);
    bool IsEnabled() const { return _enabled; }

    // At the end of the frame, or `delay` seconds of scaled time later. Asking twice does no harm.
    void Destroy(float delay = 0);

    // Before it returns. The memory stays until the end of the frame, so a component may end itself.
    void DestroyNow();

private:
    // The hooks. They run in the order in which the components were attached, updates in that in which they started.
    virtual void Created() {}  // Once, when its object is active for the first time.
    virtual void Enabled() {}  // Each time that it begins to run: its object is active and it is switched on.
    virtual void Started() {}  // Once, before its first update.
    virtual void Updated() { _hasUpdated = false; }
    virtual void LateUpdated() { _hasLateUpdated = false; }
    virtual void Disabled() {}   // For each Enabled, at the latest before Destroyed.
    virtual void Destroyed() {}  // Only where Created ran.
    virtual void Suspended() {}  // The app goes to the background
    virtual void Resumed() {}    // and returns.

    // For those that keep track of the tree. They run at once, also before Created, and must not throw.
    virtual void ChildAdded(Object&) {}  // Before the child wakes.
    virtual void Rearranged() {}         // Children or components of its object came, went, moved or were switched.

    friend class LifeCycle;
    friend class Object;
    Object* _object = nullptr;
    uint64_t _number = 0;  // Counts all components in the order in which they were attached.
    bool _enabled = true;
    bool _created = false, _running = false, _started = false, _ended = false;

    // True until the empty hook of this class has run: then the derived class does not override it.
    bool _hasUpdated = true, _hasLateUpdated = true;
};

// HANDLERS(Type, OnConfirm, OnCancel), below the RECORD, names the operations that templates may connect to a button or
// call from an animation. What derives from the class has them, too. RegisterAll enters them.
// clang-format off: it does not know these macros.
#define HANDLERS(Type, ...)                                        \
    using HandlersOwner = Type;                                    \
    static constexpr auto NamedHandlers() {                        \
        using Self = Type;                                         \
        return FieldList{RECORD_REPEAT(RECORD_EACH(__VA_ARGS__))}; \
    }
