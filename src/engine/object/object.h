#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/object/component.h"
#include "engine/object/layers.h"
#include "engine/object/transform.h"

class LifeCycle;

// A node in a tree of objects. Components give it its looks and its behaviour.
class Object final : public RefTarget, public Transform {
public:
    std::string name;
    std::string tag;
    LayerMask layer = DefaultLayer;

    // Don't call this: AddChild and Scenes::MakeObject make objects.
    Object(LifeCycle& lifeCycle, std::string name);
    ~Object();

    // The new component's Created runs before this returns, unless the object is inactive.
    template <std::derived_from<Component> T, typename... Arguments>
    Ref<T> Add(Arguments&&... arguments);
    Component& Add(std::unique_ptr<Component> component);

    // Finds the first component of class T, or of a derived class.
    template <typename T>
    Ref<T> Get() const;
    template <typename T>
    std::vector<Ref<T>> GetAll() const;

    // Like Get and GetAll, but also search everything below, even inactive objects.
    template <typename T>
    Ref<T> GetWithin() const;
    template <typename T>
    std::vector<Ref<T>> GetAllWithin() const;

    Ref<Object> Parent() const;
    int ChildCount() const { return int(_children.size()); }
    Ref<Object> Child(int index) const;
    Ref<Object> Child(std::string_view path) const;  // By names, as in "buttons/confirm".
    std::vector<Ref<Object>> Children() const;

    // The first match of a path, relative to this object or to any object below it.
    Ref<Object> FindWithin(std::string_view path) const;

    Ref<Object> AddChild(std::string childName);
    Ref<Object> AddChild(std::unique_ptr<Object> child);

    // Makes this the last child of `parent`, with the same local position. Does nothing if either is being destroyed.
    void SetParent(Object& parent);
    int SiblingIndex() const;
    void SetSiblingIndex(int index);  // Clamped to the valid range.

    // An object runs only if it and all objects above it are active.
    void SetActive(bool active);
    bool IsActive() const { return _awake; }
    bool IsActiveItself() const { return _active; }

    Scope& GetScope() const;

    // Destroys the object at the end of the frame, or `delay` seconds of scaled time later.
    void Destroy(float delay = 0);

    void DestroyNow();

    // Destroys the children at the end of the frame. From now on, they no longer count as children.
    void DestroyChildren();

private:
    friend class Component;
    friend class LifeCycle;
    friend class Scenes;

    void TellRearranged();
    std::unique_ptr<Object> TakeFromParent();
    std::unique_ptr<Component> Take(const Component& component);

    LifeCycle& _lifeCycle;
    Scope* _scope = nullptr;    // Only set for a root object.
    Object* _parent = nullptr;  // Still set while the object is being destroyed.
    std::vector<std::unique_ptr<Object>> _children;
    std::vector<std::unique_ptr<Object>> _leaving;  // Destroyed at the end of the frame.
    std::vector<std::unique_ptr<Component>> _components;
    bool _active = true;
    bool _awake = false;  // False if this object or one above it is inactive.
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
