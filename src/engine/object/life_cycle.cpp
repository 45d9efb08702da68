/*
 * Decides when hooks run and when destroyed things leave memory. Settle derives each object's
 * `_awake` from its parent and then brings the components' `_running` into line, which calls
 * Enabled or Disabled. Start moves new components into the two update lists. End runs the last
 * hooks, makes Refs null and hands what it takes from the tree to `_buried`. The lists hold plain
 * pointers, so ended components stay in memory until Bury has removed them from the lists.
 */
#include "engine/object/life_cycle.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "engine/base/guarded.h"
#include "engine/base/type_name.h"
#include "engine/object/object.h"

void LifeCycle::Admit(RefTarget& newcomer) {
    // A deque does not move its elements when it grows at the end, so pointers to places stay
    // valid.
    if (_freePlaces.empty()) _freePlaces.push_back(&_places.emplace_back());
    newcomer._place = _freePlaces.back();
    newcomer._place->target = &newcomer;
    _freePlaces.pop_back();
}

void LifeCycle::Forget(Object& object) {
    for (size_t next = 0; next < object._components.size(); ++next) {  // Callbacks may add components.
        Forget(static_cast<RefTarget&>(*object._components[next]));
    }
    Forget(static_cast<RefTarget&>(object));
}

void LifeCycle::Forget(RefTarget& leaver) {
    if (!leaver._place) return;
    leaver.EndOwned();
    leaver._place->target = nullptr;
    ++leaver._place->generation;
    _freePlaces.push_back(std::exchange(leaver._place, nullptr));
}

void LifeCycle::Attach(Component& component) {
    Admit(component);
    component._number = ++_attached;
    Component* one = &component;
    Settle({&one, 1});
}

void LifeCycle::Settle(Object& top) {
    const auto wakes = [](const Object& object) {
        const bool awakeAbove = object._parent ? object._parent->_awake : object._scope != nullptr;
        return awakeAbove && object._active && !object._ended;
    };
    if (top._awake == wakes(top)) return;
    // Parents come before their children in the list, so each object reads a parent flag that is
    // already up to date.
    for (Object* object : ObjectsWithin(top)) object->_awake = wakes(*object);
    Settle(ComponentsWithin(top));
}

void LifeCycle::Settle(std::span<Component* const> components) {
    for (Component* component : components) {
        if (component->_created || component->_ended || !component->_object->_awake) continue;
        component->_created = true;
        Run(*component, &Component::Created, "Created");
    }
    for (Component* component : components) SettleRunning(*component);
}

void LifeCycle::SettleRunning(Component& component) {
    const bool runs = component._created && component._enabled && !component._ended && component._object->_awake;
    if (runs == component._running) return;
    // Set before the hook, so that nested calls see the new state: a component that disables
    // itself in Enabled gets Disabled at once, inside that call.
    component._running = runs;
    if (!runs) return Run(component, &Component::Disabled, "Disabled");
    if (!component._started) _starting.push_back(&component);
    Run(component, &Component::Enabled, "Enabled");
}

void LifeCycle::End(Object& object) {
    if (object._ended) return;
    for (Object* one : ObjectsWithin(object)) {
        one->_ended = true;
        one->_awake = false;
    }
    std::vector<Component*> components = ComponentsWithin(object);
    // These are inside an End further up the call stack and get their last hooks there.
    std::erase_if(components, [](Component* component) { return component->_ended; });
    std::ranges::reverse(components);
    End(components);
    // The tree is listed afresh, because the hooks above may have added objects. Refs to these
    // objects stay usable until here, so Destroyed can still follow them.
    for (Object* one : ObjectsWithin(object)) Forget(*one);
    if (object._parent) _buried.push_back(object.TakeFromParent());
}

void LifeCycle::End(Component& component) {
    if (component._ended) return;
    Component* one = &component;
    End({&one, 1});
    Forget(component);
    _buried.push_back(component._object->Take(component));
}

void LifeCycle::End(std::span<Component* const> components) {
    for (Component* component : components) component->_ended = true;
    for (Component* component : components) SettleRunning(*component);
    for (Component* component : components) {
        if (component->_created) Run(*component, &Component::Destroyed, "Destroyed");
    }
}

void LifeCycle::EndLater(const RefTarget& target, float delay) { _endings.push_back({AnyRef(target), delay, {}}); }

void LifeCycle::Start() {
    for (size_t next = 0; next < _starting.size(); ++next) {  // Started may add components, which start too.
        Component& component = *_starting[next];
        // A component that was disabled and enabled again before its start is listed twice;
        // `_started` skips the second entry. One that is not running now is dropped here and
        // queued again when it next runs.
        if (!component._running || component._started) continue;
        component._started = true;
        _updating.push_back(&component);
        _lateUpdating.push_back(&component);
        Run(component, &Component::Started, "Started");
    }
    _starting.clear();
}

// Start alone adds to the update lists and Bury alone removes from them, so the walk is
// undisturbed as long as no hook calls either.
void LifeCycle::Update() { RunAll(_updating, &Component::Updated, "Updated"); }

void LifeCycle::LateUpdate() { RunAll(_lateUpdating, &Component::LateUpdated, "LateUpdated"); }

void LifeCycle::EndDue(double time) {
    for (size_t next = 0; next < _endings.size(); ++next) {  // Hooks that run here may add to the list.
        Ending& ending = _endings[next];
        // With a delay of 2, an ending first seen at time 10 is due in the first call at 12 or
        // later. A delay of 0 is due at once.
        if (!ending.time) ending.time = time + ending.delay;
        if (*ending.time > time) continue;
        // Taken out before End, whose hooks may call Destroy, grow `_endings` and leave `ending`
        // dangling. The emptied entry is erased below.
        RefTarget* target = std::exchange(ending.target, {}).Target();
        if (auto* object = dynamic_cast<Object*>(target)) End(*object);
        if (auto* component = dynamic_cast<Component*>(target)) End(*component);
    }
    std::erase_if(_endings, [](const Ending& ending) { return !ending.target; });
    Bury();
}

void LifeCycle::Suspend(Object& top) { RunAll(ComponentsWithin(top), &Component::Suspended, "Suspended"); }

void LifeCycle::Resume(Object& top) { RunAll(ComponentsWithin(top), &Component::Resumed, "Resumed"); }

void LifeCycle::Run(Component& component, Hook hook, const char* name) {
    const auto heading = [&] {
        return fmt::format("{} of {} on {}", name, TypeName(typeid(component)), component._object->name);
    };
    Guarded(heading, [&] { (component.*hook)(); });
}

void LifeCycle::RunAll(std::span<Component* const> components, Hook hook, const char* name) {
    for (Component* component : components) {
        // Checked just before each call, because an earlier hook may have stopped or ended the
        // component.
        if (component->_running) Run(*component, hook, name);
    }
}

void LifeCycle::Bury() {
    const auto ended = [](Component* component) { return component->_ended; };
    std::erase_if(_starting, ended);
    // A component without its own Updated runs the empty one once, which clears `_hasUpdated`, and
    // then leaves the list.
    std::erase_if(_updating, [](Component* component) { return component->_ended || !component->_hasUpdated; });
    std::erase_if(_lateUpdating, [](Component* component) { return component->_ended || !component->_hasLateUpdated; });
    std::exchange(_buried, {}).clear();
}

std::vector<Object*> LifeCycle::ObjectsWithin(Object& top) {
    std::vector<Object*> objects = {&top};
    for (size_t next = 0; next < objects.size(); ++next) {
        for (const auto& child : objects[next]->_children) objects.push_back(child.get());
        for (const auto& child : objects[next]->_leaving) objects.push_back(child.get());
    }
    return objects;
}

std::vector<Component*> LifeCycle::ComponentsWithin(Object& top) {
    std::vector<Component*> components;
    for (Object* object : ObjectsWithin(top)) {
        for (const auto& component : object->_components) components.push_back(component.get());
    }
    std::ranges::sort(components, {}, &Component::_number);
    return components;
}
