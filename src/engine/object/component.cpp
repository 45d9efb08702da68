/*
 * Passes a component's requests on to the life cycle of its object, which runs the hooks and
 * removes the component.
 */
#include "engine/object/component.h"

#include "engine/object/life_cycle.h"
#include "engine/object/object.h"

Scope& Component::GetScope() const { return _object->GetScope(); }

void Component::SetEnabled(bool enabled) {
    if (enabled == _enabled) return;
    _enabled = enabled;
    if (!_object) return;  // A constructor may disable its component.
    _object->TellRearranged();
    Component* one = this;
    // Runs Enabled or Disabled, but only if the object is awake.
    _object->_lifeCycle.Settle({&one, 1});
}

void Component::Destroy(float delay) { _object->_lifeCycle.EndLater(*this, delay); }

void Component::DestroyNow() { _object->_lifeCycle.End(*this); }
