/*
 * Keeps the tree of objects. An object owns its children and components, and points back to its
 * parent without owning it. Additions alter the lists first, then call Rearranged, and let the
 * life cycle run the due hooks last. Destroying is done by the life cycle, which comes back to
 * TakeFromParent or Take for the ownership. Children given up by DestroyChildren wait in
 * `_leaving`, where Child and Children no longer find them, until the life cycle ends them.
 */
#include "engine/object/object.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/absent_error.h"
#include "engine/object/life_cycle.h"

namespace {

// Removes a thing from the list and returns it. Returns null if the list does not contain it.
template <typename T>
std::unique_ptr<T> TakeFrom(std::vector<std::unique_ptr<T>>& owners, const T& thing) {
    const auto found = std::ranges::find(owners, &thing, &std::unique_ptr<T>::get);
    if (found == owners.end()) return nullptr;
    std::unique_ptr<T> taken = std::move(*found);
    owners.erase(found);
    return taken;
}

}  // namespace

Object::Object(LifeCycle& lifeCycle, std::string name) : name(std::move(name)), _lifeCycle(lifeCycle) {
    _lifeCycle.Admit(*this);
}

Object::~Object() { _lifeCycle.Forget(*this); }

Component& Object::Add(std::unique_ptr<Component> component) {
    Component* added = _components.emplace_back(std::move(component)).get();
    // Needed before the next two calls, whose hooks may already use the object.
    added->_object = this;
    TellRearranged();
    _lifeCycle.Attach(*added);
    return *added;
}

Ref<Object> Object::Parent() const { return _parent ? Ref<Object>(*_parent) : Ref<Object>(); }

Ref<Object> Object::Child(int index) const {
    return index >= 0 && index < ChildCount() ? Ref<Object>(*_children[index]) : Ref<Object>();
}

Ref<Object> Object::Child(std::string_view path) const {
    const size_t slash = path.find('/');
    for (const auto& child : _children) {
        // For "Panel/Title", `slash` is 5: this looks for a child Panel, which then looks for its
        // own child Title.
        if (child->name != path.substr(0, slash)) continue;
        if (slash == path.npos) return *child;
        // A failed search goes on to the next sibling, since several children may have the same
        // name.
        if (Ref<Object> found = child->Child(path.substr(slash + 1))) return found;
    }
    return {};
}

Ref<Object> Object::FindWithin(std::string_view path) const {
    // Prefers a match directly below this object to a deeper one; the loop then goes depth first.
    if (Ref<Object> child = Child(path)) return child;
    for (const auto& child : _children) {
        if (Ref<Object> found = child->FindWithin(path)) return found;
    }
    return {};
}

std::vector<Ref<Object>> Object::Children() const {
    std::vector<Ref<Object>> children;
    for (const auto& child : _children) children.emplace_back(*child);
    return children;
}

Ref<Object> Object::AddChild(std::string childName) {
    return AddChild(std::make_unique<Object>(_lifeCycle, std::move(childName)));
}

Ref<Object> Object::AddChild(std::unique_ptr<Object> child) {
    Object& added = *_children.emplace_back(std::move(child));
    added._parent = this;
    added.HangFrom(this);
    TellRearranged();
    for (const auto& component : _components) component->ChildAdded(added);
    _lifeCycle.Settle(added);
    return added;
}

void Object::SetParent(Object& parent) {
    // Starts at `parent` itself, so this also catches an object hung from itself. A cycle would
    // make the walk up in GetScope endless.
    for (const Object* above = &parent; above; above = above->_parent) {
        if (above == this) throw std::logic_error(name + " cannot hang from itself");
    }
    // The object must have a parent. With the same parent as before, it moves to the end of the
    // children.
    if (!_ended && !parent._ended) parent.AddChild(TakeFromParent());
}

int Object::SiblingIndex() const {
    const auto& siblings = _parent->_children;
    return int(std::ranges::find(siblings, this, &std::unique_ptr<Object>::get) - siblings.begin());
}

void Object::SetSiblingIndex(int index) {
    auto& siblings = _parent->_children;
    std::unique_ptr<Object> self = TakeFrom(siblings, *this);
    // The size is read after the removal: with three children it is 2, so an index of 5 gives 2,
    // the last place. An object in `_leaving` is not found, and nothing moves.
    if (self) siblings.insert(siblings.begin() + std::clamp(index, 0, int(siblings.size())), std::move(self));
    _parent->TellRearranged();
}

void Object::SetActive(bool active) {
    if (active == _active) return;
    _active = active;
    if (_parent) _parent->TellRearranged();
    _lifeCycle.Settle(*this);
}

Scope& Object::GetScope() const {
    const Object* top = this;
    while (top->_parent) top = top->_parent;
    if (!top->_scope) throw AbsentError("the scene of " + name);
    return *top->_scope;
}

void Object::Destroy(float delay) { _lifeCycle.EndLater(*this, delay); }

void Object::DestroyNow() { _lifeCycle.End(*this); }

void Object::DestroyChildren() {
    for (auto& child : _children) {
        // Only queues the end, so no hook of the child runs during this loop.
        child->Destroy();
        _leaving.push_back(std::move(child));
    }
    _children.clear();
    TellRearranged();
}

void Object::TellRearranged() {
    for (const auto& component : _components) component->Rearranged();
}

std::unique_ptr<Object> Object::TakeFromParent() {
    std::unique_ptr<Object> counted = TakeFrom(_parent->_children, *this);
    // No Rearranged here, because DestroyChildren already told the parent.
    if (!counted) return TakeFrom(_parent->_leaving, *this);
    _parent->TellRearranged();
    return counted;
}

std::unique_ptr<Component> Object::Take(const Component& component) {
    std::unique_ptr<Component> taken = TakeFrom(_components, component);
    TellRearranged();
    return taken;
}
