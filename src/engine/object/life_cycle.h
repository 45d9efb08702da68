#pragma once

#include <deque>
#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "engine/object/ref.h"

class Component;
class Object;

// Calls most hooks of components, and removes destroyed objects and components.
class LifeCycle {
public:
    void Admit(RefTarget& newcomer);
    void Attach(Component& component);

    // Makes all Refs to the object and its components null, and ends their tweens, timers and listeners.
    void Forget(Object& object);

    // Runs the hooks that are due after a change of activity: first Created, then Enabled or Disabled.
    void Settle(Object& top);
    void Settle(std::span<Component* const> components);

    void End(Object& object);
    void End(Component& component);
    void EndLater(const RefTarget& target, float delay);

    // Frees the memory of destroyed objects and components. No hook may be running.
    void Bury();

    void Start();
    void Update();
    void LateUpdate();
    void EndDue(double time);

    void Suspend(Object& top);
    void Resume(Object& top);

private:
    using Hook = void (Component::*)();
    struct Ending {
        AnyRef target;
        float delay;
        std::optional<double> time;  // When to destroy the target. Set at the end of the frame that calls Destroy.
    };

    static void Run(Component& component, Hook hook, const char* name);
    static void RunAll(std::span<Component* const> components, Hook hook, const char* name);
    void Forget(RefTarget& leaver);
    void SettleRunning(Component& component);
    void End(std::span<Component* const> components);

    // All objects from `top` downwards, or all their components.
    static std::vector<Object*> ObjectsWithin(Object& top);
    static std::vector<Component*> ComponentsWithin(Object& top);  // In the order in which they were attached.

    std::deque<RefPlace> _places;
    std::vector<RefPlace*> _freePlaces;
    uint64_t _attached = 0;

    std::vector<Component*> _starting, _updating, _lateUpdating;
    std::vector<Ending> _endings;
    std::vector<std::unique_ptr<RefTarget>> _buried;  // Destroyed, but kept in memory until Bury.
};
