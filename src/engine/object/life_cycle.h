#pragma once

#include <deque>
#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "engine/object/ref.h"

class Component;
class Object;

// Keeps the table behind all Refs, calls the hooks of components and ends what is destroyed. Objects and
// components report to it; Scenes drives it.
class LifeCycle {
public:
    // From now on there can be Refs to it.
    void Admit(RefTarget& newcomer);
    void Attach(Component& component);

    // Refs to the object and its components read as absent, and what was started in their name ends.
    void Forget(Object& object);

    // Runs the hooks that a change of activity asks for: first every Created, then every Enabled or Disabled.
    void Settle(Object& top);
    void Settle(std::span<Component* const> components);

    void End(Object& object);
    void End(Component& component);
    void EndLater(const RefTarget& target, float delay);

    // Frees the memory of what has ended. No hook may be running.
    void Bury();

    // The steps of a frame.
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
        std::optional<double> time;  // Known from the end of the frame in which it was asked for.
    };

    static void Run(Component& component, Hook hook, const char* name);
    static void RunAll(std::span<Component* const> components, Hook hook, const char* name);
    void Forget(RefTarget& leaver);
    void SettleRunning(Component& component);
    void End(std::span<Component* const> components);

    // Both list the object itself and all that hangs from it.
    static std::vector<Object*> ObjectsWithin(Object& top);
    static std::vector<Component*> ComponentsWithin(Object& top);  // In the order in which they were attached.

    std::deque<RefPlace> _places;
    std::vector<RefPlace*> _freePlaces;
    uint64_t _attached = 0;

    std::vector<Component*> _starting, _updating, _lateUpdating;
    std::vector<Ending> _endings;
    std::vector<std::unique_ptr<RefTarget>> _buried;  // Ended, but one of their own calls may still be running.
};
