#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/object/component.h"
#include "engine/object/layers.h"
#include "engine/object/transform.h"

class LifeCycle;

// A thing in a scene: it has a name and a place, hangs from another, and is what its components make of it.
class Object final : public RefTarget, public Transform {
public:
    std::string name;
    std::string tag;
    LayerMask layer = DefaultLayer;

    // For Scenes: others hang a new child from an object that they have.
    Object(LifeCycle& lifeCycle, std::string name);
    ~Object();

    // The new component's Created runs before this returns, unless the object is inactive.
    template <std::derived_from<Component> T, typename... Arguments>
    Ref<T> Add(Arguments&&... arguments);
    Component& Add(std::unique_ptr<Component> component);

    // The first component of the class T or of one derived from it, or all of them.
    template <typename T>
    Ref<T> Get() const;
    template <typename T>
    std::vector<Ref<T>> GetAll() const;

    // As Get, for this and all that hangs from it: itself first, then each child with its own. Inactive ones too.
    template <typename T>
    Ref<T> GetWithin() const;
    template <typename T>
    std::vector<Ref<T>> GetAllWithin() const;

    Ref<Object> Parent() const;
    int ChildCount() const { return int(_children.size()); }
    Ref<Object> Child(int index) const;
    Ref<Object> Child(std::string_view path) const;  // By names, as in "buttons/confirm".
    std::vector<Ref<Object>> Children() const;

    // The first object below this one to which the path leads from anywhere.
    Ref<Object> FindWithin(std::string_view path) const;

    Ref<Object> AddChild(std::string childName);
    Ref<Object> AddChild(std::unique_ptr<Object> child);

    // It becomes the last child and keeps its place relative to the parent. What is being destroyed stays where it is.
    void SetParent(Object& parent);
    int SiblingIndex() const;
    void SetSiblingIndex(int index);  // Beyond the last means last.

    // An object runs when it and all above it are active.
    void SetActive(bool active);
    bool IsActive() const { return _awake; }
    bool IsActiveItself() const { return _active; }

    // The scene's scope, or the app's for what is kept across scenes.
    Scope& GetScope() const;

    // At the end of the frame, or `delay` seconds of scaled time later. Asking twice does no harm.
    void Destroy(float delay = 0);

    // Before it returns; for the few that cannot wait.
    void DestroyNow();

    // They are destroyed at the end of the frame, and no longer counted from now on.
    void DestroyChildren();

private:
    friend class Component;
    friend class LifeCycle;
    friend class Scenes;

    void TellRearranged();
    std::unique_ptr<Object> TakeFromParent();
    std::unique_ptr<Component> Take(const Component& component);

    LifeCycle& _lifeCycle;
    Scope* _scope = nullptr;    // Of the objects from which all others of a scene hang.
    Object* _parent = nullptr;  // Kept to the very end, for the last hooks.
    std::vector<std::unique_ptr<Object>> _children;
    std::vector<std::unique_ptr<Object>> _leaving;  // Children until the end of the frame, but no longer counted.
    std::vector<std::unique_ptr<Component>> _components;
    bool _active = true;
    bool _awake = false;  // Active, and so is all above.
    bool _ended = false;
};

template <std::derived_from<Component> T, typename... Arguments>
Ref<T> Object::Add(Arguments&&... arguments) {
    return static_cast<T&>(Add(std::make_unique<T>(std::forward<Arguments>(arguments)...)));
}

template <typename T>
Ref<T> Object::Get() const {
    for (const auto& component : _components) {
        if (T* found = dynamic_cast<T*>(component.get())) return *found;
    }
    return {};
}

template <typename T>
std::vector<Ref<T>> Object::GetAll() const {
    std::vector<Ref<T>> found;
    for (const auto& component : _components) {
        if (T* one = dynamic_cast<T*>(component.get())) found.emplace_back(*one);
    }
    return found;
}

template <typename T>
Ref<T> Object::GetWithin() const {
    if (Ref<T> own = Get<T>()) return own;
    for (const auto& child : _children) {
        if (Ref<T> found = child->GetWithin<T>()) return found;
    }
    return {};
}

template <typename T>
std::vector<Ref<T>> Object::GetAllWithin() const {
    std::vector<Ref<T>> found = GetAll<T>();
    for (const auto& child : _children) {
        const std::vector<Ref<T>> below = child->GetAllWithin<T>();
        found.insert(found.end(), below.begin(), below.end());
    }
    return found;
}
